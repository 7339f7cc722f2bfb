#include "domain/records/battle_pass_record.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/passes/battle_pass_table.h"
#include "foundation/helpers/list_extensions.h"

REGISTER_TYPE(BattlePassRoammingData)

bool BattlePassRoammingData::CanClaimFree() {
  for (int level = 1; level <= Level; ++level) {
    if (CanClaimFree(level)) return true;
  }
  return false;
}

bool BattlePassRoammingData::CanClaimPremium(int seasonId) {
  for (int level = 1; level <= Level; ++level) {
    if (CanClaimPremium(level, seasonId)) return true;
  }
  return false;
}

bool BattlePassRoammingData::CanClaimPremium(int level, int seasonId) {
  const auto& levels = ConfigUtils::GetDatabase<BattlePassScriptableObject>()->GetBattlePassConfig(seasonId);
  return GetPremiumClaimed(level).CanClaim() && IsActivePremium(levels.at(level).isPremiumSuper);
}

bool BattlePassRoammingData::CheckNewQuest(int questId) { return ListExtensions::RemoveFirst(newQuest, questId); }

void BattlePassRoammingData::Reset() {
  *this = {.SeasonId = SeasonId, .IsNewSeason = IsNewSeason, .newQuest = newQuest, .seasonIdData = seasonIdData};
}
