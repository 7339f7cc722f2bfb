#pragma once

#include "meta/passes/milestone_pass.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"

class BaseButton;
class Label;
class UIBaseItem;

/// The milestone of a row.
class UIAccountPassAccountLevel : public Component {
 public:
  void SetData(std::string text, bool isCurrent);

 private:
  Ref<Label> levelText;
  Ref<SceneObject> bgLevelCurrent;
  Ref<SceneObject> bgLevelNone;
  FIELDS(UIAccountPassAccountLevel, levelText, bgLevelCurrent, bgLevelNone)
};

/// A milestone of a pass: a free reward and two that are bought. A click on one that is due claims all that are.
class UIBasePassRowItem : public ListCell {
 public:
  void SetData(BasePassType pass, int groupId, int row, std::function<void()> onClaim);

  void OnStart() override;

 private:
  /// `lane` 0 is free.
  void HandleOnClick(int lane);
  bool IsOpen(int lane) const;

  Ref<UIAccountPassAccountLevel> level;
  std::vector<Ref<UIBaseItem>> rewards;  // by lane
  Ref<SceneObject> level_Hl;
  Ref<SceneObject> blackObject;
  FIELDS(UIBasePassRowItem, level, rewards, level_Hl, blackObject)

  BasePassController pass{BasePassType::Account};
  int groupId = 0;
  int milestone = 0;
  std::function<void()> onClaim;
};

/// One group of a pass, with what its lanes cost.
class UIBasePassContent : public BaseEnhancedScroller {
 public:
  void SetData(BasePassType pass, int groupId);
  void ButtonPremium_1_Handler();
  void ButtonPremium_2_Handler();

  int CountData() const override;
  void SetDataItem(Ref<ListCell> item, int dataIndex) override;
  void OnStart() override;

 private:
  BasePassGroupController Group() const { return pass.GetGroupController(groupId); }
  void SetUI();
  void OnClaim();

  Ref<BaseButton> m_ButtonPremium_1;
  Ref<BaseButton> m_ButtonPremium_2;
  Ref<BaseButton> m_ButtonPremium_1_Big;  // opens both lanes
  FIELDS(UIBasePassContent, m_ButtonPremium_1, m_ButtonPremium_2, m_ButtonPremium_1_Big)

  BasePassController pass{BasePassType::Account};
  int groupId = 0;
};
