#pragma once

#include "meta/quests/quest_runtime.h"
#include "ui/framework/widgets/page_list.h"

class Button;
class GameData;
class Image;
class Label;
class ProgressBar;
class UITimeRemain;

/// A quest of the season's pass. A press claims it, or swaps a daily one for another.
class UIBattleQuestItem : public Component {
 public:
  using ClickAction = std::function<void(const QuestPtr&)>;
  void SetData(QuestPtr quest, bool isLock, bool isReroll, ClickAction onClick);

  void OnStart() override;

 private:
  void Refresh();
  void OnRefresh(QuestRuntime&) { Refresh(); }

  Ref<SceneObject> background;  // of the royal pass's quests
  Ref<Image> iconQuest;
  Ref<Label> textDescription;
  Ref<ProgressBar> progression;
  Ref<Label> textXP;
  std::vector<Ref<SceneObject>> complete;
  Ref<SceneObject> black;
  Ref<SceneObject> goReroll;
  Ref<SceneObject> goNew;
  Ref<SceneObject> goLock;
  Ref<SceneObject> goSuperBPLock;
  Ref<Button> buttonClick;
  FIELDS(UIBattleQuestItem, background, iconQuest, textDescription, progression, textXP, complete, black, goReroll,
         goNew, goLock, goSuperBPLock, buttonClick)

  QuestPtr data;
  ClickAction onClick;
  bool _isLock = false;
  bool _isReroll = false;
};

/// Two of the season's quests.
class UIBattlePassSeasonItem : public ListCell {
 public:
  void SetData(const std::vector<QuestPtr>& quests, const UIBattleQuestItem::ClickAction& onClick);

 private:
  std::vector<Ref<UIBattleQuestItem>> uiSeasonQuest;
  FIELDS(UIBattlePassSeasonItem, uiSeasonQuest)
};

/// The quests of the season's pass: two for the day, and those of the season.
class UIQuestBattlePass : public Component {
 public:
  void Refresh();

  void Inject(Scope& scope) override;
  void OnDisable() override;

 private:
  std::vector<QuestPtr> GetDailyQuest() const;
  /// What can be claimed comes first, and what was claimed last.
  std::vector<QuestPtr> GetSeasonQuest() const;
  void HandleOnClickDailyQuest(const QuestPtr& quest);
  void HandleOnClickSeasonQuest(const QuestPtr& quest);
  void Claim(QuestRuntime& quest, const char* source);
  void HandleShowAdsRerollComplete(int questId);

  Ref<UITimeRemain> TimeRemainDaily;
  Ref<UITimeRemain> TimeRemainSeason;
  std::vector<Ref<UIBattleQuestItem>> uiDailyQuest;
  Ref<PageList> season;
  FIELDS(UIQuestBattlePass, TimeRemainDaily, TimeRemainSeason, uiDailyQuest, season)

  Ref<GameData> gameData;
};
