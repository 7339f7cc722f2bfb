/*
 * Finds weekly events and their rewards, works out an event's bonus and holds the shared price of
 * a run. An event has no rooms of its own: its world id points into the dungeon table, which
 * CheckRules reads to confirm the world and to learn which difficulties need a reward.
 */
#include "config/modes/weekly_event_table.h"

#include "config/core/table_rules.h"
#include "config/modes/dungeon_table.h"
#include "platform/core/global.h"

REGISTER_TYPE(WeeklyEventScriptableObject)

namespace {

struct WeeklyEventPrice {
  ItemPtr item = MakeItem(ItemType::Energy, 5);
};

}  // namespace

float WeeklyEventConfig::BonusFor(HeroElementalType heroElement, std::optional<int> weaponId) const {
  // The id is an element only in Hero events; otherwise it is a weapon's id and this value goes
  // unread.
  const auto favoured = static_cast<HeroElementalType>(bonusId);
  // An empty weaponId equals no id. In an Equipment event with bonusId 12 and bonusValue 30,
  // weapon 12 gives 30, while weapon 13 or none gives 0.
  const bool applies = dungeonType == DungeonType::Hero
                           ? favoured == heroElement || favoured == HeroElementalType::RainBow
                           : weaponId == bonusId;
  return applies ? bonusValue : 0;
}

const ItemPtr& WeeklyEventScriptableObject::BreadItem() { return Global<WeeklyEventPrice>().item; }

const WeeklyEventConfig* WeeklyEventScriptableObject::GetWeeklyEvent(int eventId) const {
  return FindRow(weeklyEvent, &WeeklyEventConfig::eventId, eventId);
}

const WeeklyEventAchievementReward* WeeklyEventScriptableObject::GetAchievementReward(
    int eventId, WorldDifficultyType difficulty) const {
  const auto keyOf = [](const WeeklyEventAchievementReward& row) {
    return std::pair(row.eventId, row.worldDifficultyType);
  };
  return FindRow(achievementReward, keyOf, std::pair(eventId, difficulty));
}

void WeeklyEventScriptableObject::CheckRules(TableRules& rules) const {
  rules.Unique("weeklyEvent", weeklyEvent, &WeeklyEventConfig::eventId);
  const DungeonScriptableObject& dungeon = *GetDatabase<DungeonScriptableObject>();
  for (const WeeklyEventConfig& event : weeklyEvent) {
    rules.Require(dungeon.GetCampaignData(event.worldId), "event {} plays the unknown dungeon world {}", event.eventId,
                  event.worldId);
    // A difficulty added to the dungeon table therefore needs a reward row for each event.
    for (const IncreaseStatEnemyDifficulty& level : dungeon.statEnemyDifficulty) {
      rules.Require(GetAchievementReward(event.eventId, level.difficulty), "event {} has no reward at {}",
                    event.eventId, level.difficulty);
    }
  }
}
