/*
 * Tells whether a row of quest chests still has something to claim, by setting the claims kept in
 * the record against the points each chest asks for. Those points are read from the config tables
 * at each call, so they are not part of the saved record. The daily, weekly and seven-day records
 * differ here only in which table they read.
 */
#include "domain/records/quest_chest_records.h"

#include "config/core/config_utils.h"
#include "config/quests/quest_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"

REGISTER_TYPE(DailyQuestRoammingData)
REGISTER_TYPE(SevenDayRoammingData)
REGISTER_TYPE(WeeklyQuestRoammingData)

namespace {

std::vector<int64_t> PointsOf(const auto& chests) {
  std::vector<int64_t> points;
  for (const auto& chest : chests) points.push_back(chest.point);
  return points;
}

}  // namespace

// The player's points play no part: one unclaimed chest, reached or not, makes this false. An
// empty row gives true.
bool QuestChestsUserData::ClaimedAll() {
  const int count = static_cast<int>(Milestones().size());
  for (int index = 0; index < count; ++index) {
    if (GetChestClaimed(index).CanClaim()) return false;
  }
  return true;
}

bool QuestChestsUserData::CanClaimChest() {
  const int64_t points = PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(PointType());
  const std::vector<int64_t> milestones = Milestones();
  for (int index = 0; index < std::ssize(milestones); ++index) {
    // Reaching a milestone exactly is enough: with 40 points and milestones 20, 40 and 60, the
    // first two chests qualify.
    if (milestones[index] <= points && GetChestClaimed(index).CanClaim()) return true;
  }
  return false;
}

std::vector<int64_t> DailyQuestRoammingData::Milestones() const {
  return PointsOf(ConfigUtils::GetDatabase<QuestScriptableObject>()->dailyQuestMilestoneNormal);
}

std::vector<int64_t> WeeklyQuestRoammingData::Milestones() const {
  return PointsOf(ConfigUtils::GetDatabase<QuestScriptableObject>()->weeklyQuestMilestoneNormal);
}

std::vector<int64_t> SevenDayRoammingData::Milestones() const {
  return PointsOf(ConfigUtils::GetDatabase<SevenDayScriptableObject>()->chest);
}
