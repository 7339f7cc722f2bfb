/*
 * Picks the levels that belong to a season and the quest unlocks that belong to a day. Both unlock
 * lookups walk one list from front to back and depend on its order by day, which the rule check
 * demands.
 */
#include "config/passes/battle_pass_table.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(BattlePassScriptableObject)

const std::vector<BattlePassLevelConfig>& BattlePassScriptableObject::GetBattlePassConfig(int season) const {
  if (season == 1) return battlePassLevelConfig1;
  return season == 2 ? battlePassLevelConfig2 : battlePassLevelConfig0;
}

const UnlockQuestBattlePassConfig* BattlePassScriptableObject::GetUnlockQuest(int day) const {
  const UnlockQuestBattlePassConfig* latest = nullptr;
  for (const UnlockQuestBattlePassConfig& step : unlockQuestBattlePassConfig) {
    // The walk goes on after a match, so a later step replaces an earlier one: with steps at days
    // 1, 8 and 15, day 10 ends on the step of day 8.
    if (day >= step.day) latest = &step;
  }
  return latest;
}

const UnlockQuestBattlePassConfig* BattlePassScriptableObject::GetNextUnlockQuest(int currenDay) const {
  for (const UnlockQuestBattlePassConfig& step : unlockQuestBattlePassConfig) {
    // Strictly later, so on the very day of a step this gives the one after it.
    if (step.day > currenDay) return &step;
  }
  return nullptr;
}

void BattlePassScriptableObject::CheckRules(TableRules& rules) const {
  for (const int set : {0, 1, 2}) {
    const std::string name = fmt::format("set {}", set);
    rules.Covers(name, GetBattlePassConfig(set), ConfigConstants::LevelMaxBattlePass + 1);
    rules.Numbered(name, GetBattlePassConfig(set), &BattlePassLevelConfig::level);
    for (const BattlePassLevelConfig& row : GetBattlePassConfig(set)) {
      // Level 0 and the last level carry a single reward, the levels between them two.
      const bool isRegular = row.level > 0 && row.level < ConfigConstants::LevelMaxBattlePass;
      rules.Require(row.rewards.size() == (isRegular ? 2 : 1), "{}: level {} has the wrong number of rewards", name,
                    row.level);
    }
  }
  rules.Require(std::ranges::is_sorted(unlockQuestBattlePassConfig, {}, &UnlockQuestBattlePassConfig::day),
                "the quest unlocks are out of order");
}
