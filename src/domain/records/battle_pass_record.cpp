/*
 * Tracks levels, claims and purchases of the seasonal pass. RaiseLevel turns experience into
 * levels, and the claim checks then walk the levels from 1 up to LastRegularLevel. Whether a
 * premium reward is open depends on the season's table, whose rows each belong to one of two paid
 * lanes. Lane gathers what a purchase of one lane needs, and Buy goes through it.
 */
#include "domain/records/battle_pass_record.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/passes/battle_pass_table.h"
#include "config/shop/iap_product_ids.h"
#include "foundation/helpers/list_extensions.h"

REGISTER_TYPE(BattlePassRoammingData)

bool BattlePassRoammingData::RaiseLevel(const std::vector<BattlePassLevelConfig>& levels, int64_t& experience) {
  const int before = Level;
  // The table may be shorter than the constant, and this bound keeps levels[Level] within it.
  const int last = std::min<int>(ConfigConstants::LevelMaxBattlePass, std::ssize(levels) - 1);
  // Each level costs its own row's exp. With costs of 100 and 150, 260 experience lifts level 0 to
  // 2 and leaves 10.
  for (; Level >= 0 && Level < last && experience >= levels[Level].exp; ++Level) experience -= levels[Level].exp;
  return Level != before;
}

int BattlePassRoammingData::LastRegularLevel() const {
  return std::min(Level, ConfigConstants::LevelMaxBattlePass - 1);
}

bool BattlePassRoammingData::CanClaimFree() {
  for (int level = 1; level <= LastRegularLevel(); ++level) {
    if (CanClaimFree(level)) return true;
  }
  return false;
}

bool BattlePassRoammingData::CanClaimPremium(int seasonId) {
  for (int level = 1; level <= LastRegularLevel(); ++level) {
    if (CanClaimPremium(level, seasonId)) return true;
  }
  return false;
}

bool BattlePassRoammingData::CanClaimPremium(int level, int seasonId) {
  const auto& levels = ConfigUtils::GetDatabase<BattlePassScriptableObject>()->GetBattlePassConfig(seasonId);
  // The row is read only if the reward is claimable, and at() throws for a level that the table
  // lacks.
  return GetPremiumClaimed(level).CanClaim() && IsActivePremium(levels.at(level).isPremiumSuper);
}

PassLane BattlePassRoammingData::Lane(bool plus) {
  const auto& rows = ConfigUtils::GetDatabase<BattlePassScriptableObject>()->GetBattlePassConfig(SeasonId);
  const size_t levels = std::ranges::count(rows, plus, &BattlePassLevelConfig::isPremiumSuper);
  if (plus) return {IAPProductIds::BattlePassPremiumPlus, IsPremiumPlus, timePremiumPlus, SeasonId, timeEnd, levels};
  return {IAPProductIds::BattlePassPremium, IsPremium, timePremium, SeasonId, timeEnd, levels};
}

void BattlePassRoammingData::Buy(bool plus) {
  Lane(false).Buy();
  if (plus) Lane(true).Buy();
}

bool BattlePassRoammingData::CheckNewQuest(int questId) { return ListExtensions::RemoveFirst(newQuest, questId); }

// The new value is built in full before it is assigned, so the four named fields survive and all
// others return to their defaults.
void BattlePassRoammingData::Reset() {
  *this = {.SeasonId = SeasonId, .IsNewSeason = IsNewSeason, .newQuest = newQuest, .seasonIdData = seasonIdData};
}
