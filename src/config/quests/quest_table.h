#pragma once

#include <vector>

#include "config/core/table.h"
#include "config/quests/quest_config.h"

/// Every list of quests, and the chests that the daily and weekly points open.
class QuestScriptableObject : public BaseDatabaseScriptableObject {
 public:
  using PassQuests = std::vector<const BattlePassQuestConfig*>;

  /// `value` picks the dice event's set or the star event. Empty for what is no category, or no star event.
  std::vector<const BaseQuestConfig*> GetQuestConfig(QuestCategoryType categoryType, int value = 0) const;
  PassQuests GetDailyQuest(int slot, int ignoreQuestId) const;
  PassQuests GetDailyQuest(const std::vector<int>& ignoreQuestId) const;
  const BattlePassQuestConfig* GetSeasonQuest(int questId) const;
  PassQuests GetSeasonQuestNormalUnlock(int day, const std::vector<int>& questIgnore) const;
  PassQuests GetSeasonQuestPremiumUnlock(int day, const std::vector<int>& questIgnore) const;
  void CheckRules(TableRules& rules) const override;

  std::vector<BattlePassQuestConfig> dailyQuest;
  std::vector<BattlePassQuestConfig> seasonQuest;
  std::vector<SevenDayQuestConfig> sevenDays;
  std::vector<GotoableQuestConfig> dailyQuestNormal;
  std::vector<GotoableQuestConfig> dailyQuestNormalNew;  // once the player's normal battle pass has started
  std::vector<ChestMilestoneConfig> dailyQuestMilestoneNormal;
  std::vector<GotoableQuestConfig> weeklyQuestNormal;
  std::vector<ChestMilestoneConfig> weeklyQuestMilestoneNormal;
  std::vector<GotoableQuestConfig> eventDiceQuest;
  std::vector<GotoableQuestConfig> eventDiceQuest1;
  std::vector<GotoableQuestConfig> eventLottery;
  std::vector<GotoableQuestConfig> eventSummer;
  std::vector<BaseEventStarQuestCategory> eventStar;  // by `EventStarType`
  FIELDS(QuestScriptableObject, dailyQuest, seasonQuest, sevenDays, dailyQuestNormal, dailyQuestNormalNew,
         dailyQuestMilestoneNormal, weeklyQuestNormal, weeklyQuestMilestoneNormal, eventDiceQuest, eventDiceQuest1,
         eventLottery, eventSummer, eventStar)

 private:
  PassQuests UnlockedSeasonQuests(bool premium, int day, const std::vector<int>& ignored) const;
};

/// The chests that the points of the seven-day event open.
class SevenDayScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  std::vector<ChestMilestoneConfig> chest;
  FIELDS(SevenDayScriptableObject, chest)
};
