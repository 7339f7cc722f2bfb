/*
 * Hands out quests by category, slot, day or id, as pointers into the lists that the table owns.
 * Callers must not keep these pointers past a change to the lists. The rule checks go through the
 * same category lookup, then compare what the chests cost with the points that the quests pay.
 */
#include "config/quests/quest_table.h"

#include <algorithm>

#include "config/core/row_queries.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(QuestScriptableObject)
REGISTER_TYPE(SevenDayScriptableObject)

namespace {

using Quests = std::vector<const BaseQuestConfig*>;

// Binding to the base type lets one function serve lists of different quest types. The pointers
// lead to the elements themselves, so the list has to outlive the result; a temporary one would
// leave them dangling.
Quests AllOf(const auto& list) {
  Quests quests;
  for (const BaseQuestConfig& quest : list) quests.push_back(&quest);
  return quests;
}

/// Any other type is reported with the value 0, so a quest with another value would never count.
constexpr QuestType kNarrowedTypes[] = {QuestType::UseHeroElementId,        QuestType::GetHeroShardId,
                                        QuestType::LevelUpHeroId,           QuestType::PlayEventId,
                                        QuestType::EquipEquipmentRarity,    QuestType::EquipRuneRarity,
                                        QuestType::EquipEquipmentRarityPlus};

// `list` serves only to name the quests in the reports.
void CheckQuests(std::string_view list, const Quests& quests, TableRules& rules) {
  rules.Covers(list, quests, 1);
  rules.Unique(list, quests, &BaseQuestConfig::questId);
  for (const BaseQuestConfig* quest : quests) {
    const std::string name = fmt::format("quest {} of {}", quest->questId, list);
    rules.Require(quest->count > 0 && !quest->rewards.empty(), "{} needs a target and a reward", name);
    // A value of 0 passes for any type, while a 5 on PlayCampaign is reported.
    rules.Require(quest->value == 0 || std::ranges::count(kNarrowedTypes, quest->questType) > 0,
                  "{} has a value, but {} takes none", name, quest->questType);
    // Building the text also looks up what `value` names, such as the event of a PlayEventId
    // quest.
    rules.Require(!quest->GetDescription().empty(), "{} has no description", name);
    rules.Require(quest->questType != QuestType::OpenHeroBanerBox && quest->questType != QuestType::PlayEventOrTower,
                  "{} counts {}, which nothing reports", name, quest->questType);
  }
}

// Adds up the points that finishing each quest once would give, and holds every chest against that
// sum. With quests paying 20, 30 and 50, a chest at 100 passes and one at 120 is reported.
void CheckChests(std::string_view list, const std::vector<ChestMilestoneConfig>& chests, const Quests& quests,
                 ItemType pointType, TableRules& rules) {
  int64_t points = 0;
  for (const BaseQuestConfig* quest : quests) {
    // Rewards of other types may stand beside the points and add 0.
    for (const BaseItemConfig& reward : quest->rewards) points += reward.itemType == pointType ? reward.quantity : 0;
  }
  rules.Numbered(list, chests, &ChestMilestoneConfig::chestId);
  for (const ChestMilestoneConfig& chest : chests) {
    rules.Require(chest.point <= points, "chest {} of {} needs {} points, but the quests give only {}", chest.chestId,
                  list, chest.point, points);
  }
}

}  // namespace

Quests QuestScriptableObject::GetQuestConfig(QuestCategoryType categoryType, int value) const {
  switch (categoryType) {
    case QuestCategoryType::BattlePassDaily:
      return AllOf(dailyQuest);
    case QuestCategoryType::BattlePassSeason:
      return AllOf(seasonQuest);
    case QuestCategoryType::SevenDay:
      return AllOf(sevenDays);
    case QuestCategoryType::DailyQuest:
      return AllOf(dailyQuestNormal);
    case QuestCategoryType::WeeklyQuest:
      return AllOf(weeklyQuestNormal);
    case QuestCategoryType::EventDice:
      // Any value but 1 means `eventDiceQuest`, the default 0 included.
      return AllOf(value == 1 ? eventDiceQuest1 : eventDiceQuest);
    case QuestCategoryType::EventLottery:
      return AllOf(eventLottery);
    case QuestCategoryType::EventSummer:
      return AllOf(eventSummer);
    case QuestCategoryType::EventStarDaily: {
      // The signed size lets a negative value compare correctly. A bad position gives an empty
      // list instead of the exception that `at` would throw.
      if (value < 0 || value >= std::ssize(eventStar)) return {};
      // The list of a star event can mix categories, so its rows are filtered, where the other
      // categories return a whole list.
      const auto daily = SelectRows(eventStar.at(value).config, [&](const BaseEventStarQuestConfig& quest) {
        return quest.category == categoryType;
      });
      // Copied pointer by pointer, because a vector of derived pointers does not convert to a
      // vector of base pointers, though each pointer does.
      return {daily.begin(), daily.end()};
    }
  }
  return {};
}

// An `ignoreQuestId` that no quest has leaves the slot complete.
QuestScriptableObject::PassQuests QuestScriptableObject::GetDailyQuest(int slot, int ignoreQuestId) const {
  return SelectRows(dailyQuest, [&](const BattlePassQuestConfig& quest) {
    return quest.slot == slot && quest.questId != ignoreQuestId;
  });
}

// Searches across the slots, unlike the overload for a single one. With no ids to ignore it gives
// the full daily list.
QuestScriptableObject::PassQuests QuestScriptableObject::GetDailyQuest(const std::vector<int>& ignoreQuestId) const {
  return SelectRows(
      dailyQuest, [&](const BaseQuestConfig& quest) { return std::ranges::count(ignoreQuestId, quest.questId) == 0; });
}

const BattlePassQuestConfig* QuestScriptableObject::GetSeasonQuest(int questId) const {
  return FindRow(seasonQuest, &BaseQuestConfig::questId, questId);
}

QuestScriptableObject::PassQuests QuestScriptableObject::GetSeasonQuestNormalUnlock(
    int day, const std::vector<int>& questIgnore) const {
  return UnlockedSeasonQuests(false, day, questIgnore);
}

QuestScriptableObject::PassQuests QuestScriptableObject::GetSeasonQuestPremiumUnlock(
    int day, const std::vector<int>& questIgnore) const {
  return UnlockedSeasonQuests(true, day, questIgnore);
}

// Unlocks pile up, since `slot` is the first day of a season quest: on day 3 the quests of slots
// 1, 2 and 3 qualify, less the ignored ones and those of the other lane.
QuestScriptableObject::PassQuests QuestScriptableObject::UnlockedSeasonQuests(bool premium, int day,
                                                                              const std::vector<int>& ignored) const {
  return SelectRows(seasonQuest, [&](const BattlePassQuestConfig& quest) {
    return quest.slot <= day && quest.isPremium == premium && std::ranges::count(ignored, quest.questId) == 0;
  });
}

void QuestScriptableObject::CheckRules(TableRules& rules) const {
  for (const QuestCategoryType category : EnumValues<QuestCategoryType>()) {
    // Star quests need the position of their event, so they are checked one event at a time
    // further down.
    if (category != QuestCategoryType::EventStarDaily) CheckQuests(EnumName(category), GetQuestConfig(category), rules);
  }
  // The loop above misses this list, which no category returns, and the next one, which takes a
  // `value` of 1.
  CheckQuests("dailyQuestNormalNew", AllOf(dailyQuestNormalNew), rules);
  CheckQuests("eventDiceQuest1", AllOf(eventDiceQuest1), rules);
  // The category lookup uses `value` as a position in `eventStar`, so its entries have to line up
  // with the enum.
  rules.Covers("eventStar", eventStar, EnumValues<EventStarType>().size());
  rules.Numbered("eventStar", eventStar, &BaseEventStarQuestCategory::event);
  for (const BaseEventStarQuestCategory& star : eventStar) CheckQuests(EnumName(star.event), AllOf(star.config), rules);

  // Both daily lists open the same chests, so each has to pay enough points without the other.
  for (const auto* quests : {&dailyQuestNormal, &dailyQuestNormalNew}) {
    CheckChests("the day", dailyQuestMilestoneNormal, AllOf(*quests), ItemType::DailyQuestPoint, rules);
  }
  CheckChests("the week", weeklyQuestMilestoneNormal, AllOf(weeklyQuestNormal), ItemType::WeeklyQuestPoint, rules);
}

void SevenDayScriptableObject::CheckRules(TableRules& rules) const {
  // The chests are in this table but their points come from `sevenDays` in the quest table, so an
  // edit to either can break the rule.
  CheckChests("the event", chest, AllOf(GetDatabase<QuestScriptableObject>()->sevenDays), ItemType::SevenDayPoint,
              rules);
}
