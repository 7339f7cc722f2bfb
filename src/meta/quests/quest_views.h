#pragma once

#include "config/quests/quest_config.h"
#include "meta/quests/quest_runtime.h"
#include "ui/framework/popups/popup_item_select_data.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class Button;
class Image;
class Label;
class ProgressBar;
class UIBaseItem;
class UIListBaseItem;

/// A quest in a list: how far it is, what it pays, and a button to claim that or to go where it is done.
class UIBaseQuestItem : public ListCell {
 public:
  virtual void SetData(QuestPtr data, std::function<void()> onClaimed, std::string source);
  void OnClickClaim();
  void OnClickGoNow();

  void OnStart() override;

 protected:
  Ref<Label> textDescription;
  FIELDS(UIBaseQuestItem, textDescription, icon, progression, textProgression, ListBaseItem, buttonClaim, buttonGoNow,
         goReady, goClaimed)
  QuestPtr _data;

 private:
  Ref<Image> icon;
  Ref<ProgressBar> progression;
  Ref<Label> textProgression;
  Ref<UIListBaseItem> ListBaseItem;
  Ref<BaseButton> buttonClaim;
  Ref<BaseButton> buttonGoNow;
  Ref<SceneObject> goReady;
  Ref<SceneObject> goClaimed;
  std::function<void()> _onClaimed;
  std::string _sourceClaimData;
  Subscription following;  // the quest, which a window above may move on
};

/// A quest of the dice event, which writes its progress into its description.
class UIEventDiceQuestItem : public UIBaseQuestItem {
 public:
  static constexpr const char* FormatDecription = "{0} ({1}/{2})";
  void SetData(QuestPtr data, std::function<void()> onClaimed, std::string source) override;

 private:
  Ref<SceneObject> cantClaim;
  FIELDS(UIEventDiceQuestItem, cantClaim)
};

/// A quest of the lottery.
class UIEventLotteryQuestItem : public UIEventDiceQuestItem {
 public:
  void SetData(QuestPtr data, std::function<void()> onClaimed, std::string source) override;

 private:
  Ref<SceneObject> goBackgroundCanClaim;
  FIELDS(UIEventLotteryQuestItem, goBackgroundCanClaim)
};

/// A list of quests: first what can be claimed, last what has been.
class UIBaseListQuest : public PageList {
 public:
  /// `refresh` is told after every refresh. `source` names the list to analytics.
  void SetData(std::vector<QuestPtr> quests, Ref<IRefresh> refresh, std::string source);
  void OnRefresh();
  /// Shows other quests, and keeps its place.
  void UpdateQuest(std::vector<QuestPtr> quests);
  void JumpToDataIndex(int index) { scrollRect->JumpToDataIndex(index); }

 private:
  Task<> ScrollToTopSoon();

  std::vector<QuestPtr> m_Datas;
  Ref<IRefresh> refresh;
  std::string m_Source;
  FIELDS(UIBaseListQuest)
};

/// A chest on a bar of points.
class UIBaseChestMilestoneItem : public Component {
 public:
  using ClickAction = std::function<void(const ChestMilestoneConfig&)>;
  void SetData(const ChestMilestoneConfig& config, bool canClaim, bool claimed, ClickAction onClick,
               const std::string& source);
  /// Makes the chest's item a choice, through whose window it is claimed.
  void LetChoose(PopupItemSelectData choice);
  void HandleClick();

  void OnStart() override;

 private:
  Ref<UIBaseItem> item;
  Ref<Label> textPoint;
  Ref<SceneObject> goCanClaim;
  Ref<SceneObject> goClaimed;
  Ref<Button> buttonClick;
  FIELDS(UIBaseChestMilestoneItem, item, textPoint, goCanClaim, goClaimed, buttonClick)

  ClickAction _onClick;
  const ChestMilestoneConfig* _config = nullptr;
  bool _canClaim = false;
  bool _claimed = false;
};

/// A bar of points with the chests that they open.
class UIBaseListChestMilestone : public Component {
 public:
  static constexpr const char* Source = "ListChestMilestone";
  /// `isClaimedChest` takes a chest's place in the row.
  void SetData(const std::vector<ChestMilestoneConfig>& configs, std::function<int()> ownPoint,
               std::function<bool(int)> isClaimedChest, UIBaseChestMilestoneItem::ClickAction onClaimedChest);
  void RefreshUI();

 private:
  std::vector<Ref<UIBaseChestMilestoneItem>> m_Milestone;
  Ref<ProgressBar> m_ProgressRect;
  Ref<Label> m_TotalPointTxt;
  FIELDS(UIBaseListChestMilestone, m_Milestone, m_ProgressRect, m_TotalPointTxt)

  const std::vector<ChestMilestoneConfig>* m_Configs = nullptr;
  std::function<int()> ownPoint;
  std::function<bool(int)> isClaimedChest;
  UIBaseChestMilestoneItem::ClickAction onClaimedChest;
};

/// A chest of the daily quests on its own.
class UIDailyQuestChest : public Component {
  FIELDS(UIDailyQuestChest)
};
