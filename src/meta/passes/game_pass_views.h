#pragma once

#include "meta/passes/game_pass.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"

class BaseButton;
class Label;
class ProgressBar;
class UIBaseItem;

/// A level of a pass: a reward in each lane, and the line that runs through the levels.
class UIGamePassLevel : public ListCell {
 public:
  virtual void SetData(const GamePassLevelController& level, std::function<void()> onClick);

  void OnStart() override;

 protected:
  void HandleOnButtonClaim() { onClick(); }
  /// Has a click claim the reward if it is due. Else it tells about it.
  void LetClaim(UIBaseItem& slot);
  /// A lane's reward with its marks.
  void ShowReward(UIBaseItem& slot, const ItemList& rewards, bool isClaimed, bool canClaim, bool isLocked,
                  bool isReached);

  Ref<Label> textLevel;
  Ref<UIBaseItem> rewardFree;
  Ref<UIBaseItem> rewardPremium;
  Ref<ProgressBar> process;
  Ref<SceneObject> isActive;
  FIELDS(UIGamePassLevel, textLevel, rewardFree, rewardPremium, process, isActive)

 private:
  std::function<void()> onClick;
};

/// The journey pass has a second premium lane.
class UIBattlePassNormalLevel : public UIGamePassLevel {
 public:
  void SetData(const GamePassLevelController& level, std::function<void()> onClick) override;
  void OnStart() override;

 private:
  Ref<UIBaseItem> rewardPremium2;
  FIELDS(UIBattlePassNormalLevel, rewardPremium2)
};

/// The levels of one group of a pass. A click on a reward that is due claims all that are.
class UIGamePassGroup : public BaseEnhancedScroller {
 public:
  void SetData(std::shared_ptr<GamePassGroupController> controller);
  void Refresh();
  void OnClaim();
  void ButtonPremium_1_Handler();
  void ButtonPremium_2_Handler();

  int CountData() const override { return group ? group->Count() : 0; }
  void SetDataItem(Ref<ListCell> item, int dataIndex) override;
  void OnStart() override;

 private:
  static constexpr float kClaimInterval = 0.2f;

  Ref<BaseButton> buttonIAP;   // optional
  Ref<BaseButton> buttonIAP2;  // optional
  FIELDS(UIGamePassGroup, buttonIAP, buttonIAP2)

  std::shared_ptr<GamePassGroupController> group;
  double timeCanClaim = -1;
};
