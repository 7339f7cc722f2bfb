/*
 * Adds the boss raid's seasons, bosses, treasures and rank rewards to the room layouts, indexes
 * them in Init and checks that they fit together. A season names its bosses by id, each id leads
 * to a row of EnemyPower, and that row names the world of the fight.
 */
#include "config/modes/boss_raid_table.h"

#include <algorithm>

#include "config/core/table_rules.h"

REGISTER_TYPE(BossRaidScriptableObject)

const std::string& BossRaidSeasonConfig::GetEnemyIndex(int index) const {
  // With 3 bosses, index 5 gives the third. An empty list makes the index -1, and at throws.
  return enemy.at(std::min(index, static_cast<int>(enemy.size()) - 1));
}

void BossRaidScriptableObject::Init() {
  // This override replaces the base's Init, which therefore runs only because it is called here.
  RoomLayoutTable::Init();
  IndexWorlds(Worlds);
  seasons.Build(SeasonConfig, &BossRaidSeasonConfig::season);
  treasuresByPlays.Build(TreasurePlay, &BossRaidTreasurePlayConfig::playTimes);
  powers.Build(EnemyPower, &BossRaidEnemyPowerConfig::enemyId);
  brackets.Build(RankSeasonRewards);
}

void BossRaidScriptableObject::CheckRules(TableRules& rules) const {
  RoomLayoutTable::CheckRules(rules);
  rules.Require(poolsById.Contains(kHelperPool), "EnemyPool lacks {}", kHelperPool);
  rules.Ascending("SurvivalTreasures", SurvivalTreasures, &SurvivalTreasureConfig::time);
  rules.Unique("TreasurePlay", TreasurePlay, &BossRaidTreasurePlayConfig::idPlay);
  rules.Numbered("SeasonConfig", SeasonConfig, &BossRaidSeasonConfig::season);
  brackets.Check("RankSeasonRewards", rules);
  for (const RankSeasonRewardsConfig& tier : RankSeasonRewards) {
    // Each tier needs two texts: Silver takes rank_silver and rank_reward_silver.
    for (const char* prefix : {"rank_", "rank_reward_"}) rules.Text("common", prefix + EnumLowerName(tier.rank));
  }

  for (const BossRaidSeasonConfig& season : SeasonConfig) {
    // GetEnemyIndex has no last boss to fall back on when the list is empty.
    rules.Require(!season.enemy.empty(), "season {} has no boss", season.season);
    for (const std::string& boss : season.enemy) rules.Require(GetEnemyPower(boss), "EnemyPower lacks {}", boss);
  }
  for (const BossRaidEnemyPowerConfig& power : EnemyPower) {
    rules.Require(worldsById.Contains(power.mapId), "boss {} fights in the unknown world {}", power.enemyId,
                  power.mapId);
  }
}
