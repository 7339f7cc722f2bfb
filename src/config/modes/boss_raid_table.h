#pragma once

#include <string>
#include <vector>

#include "config/layouts/layout_table.h"
#include "config/rewards/rank_rewards.h"
#include "config/rewards/timed_treasures.h"

/// A season's bosses, in the order in which they come.
struct BossRaidSeasonConfig {
  /// The last boss for an index past the end.
  const std::string& GetEnemyIndex(int index) const;

  int season = 0;
  std::vector<std::string> enemy;
  FIELDS(BossRaidSeasonConfig, season, enemy)
};

struct BossRaidEnemyPowerConfig {
  std::string enemyId;
  int mapId = 0;         // the world in which the boss is fought
  float damageBase = 0;  // percent of its normal attack
  float damageIncrease = 0;
  float timeIncrease = 0;
  FIELDS(BossRaidEnemyPowerConfig, enemyId, mapId, damageBase, damageIncrease, timeIncrease)
};

/// A treasure for having fought so many times.
struct BossRaidTreasurePlayConfig {
  int idPlay = 0;  // saves note the claim under it
  int playTimes = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(BossRaidTreasurePlayConfig, idPlay, playTimes, rewards)
};

/// The boss raid: each season's bosses, their rooms, and what a fight and a rank pay.
class BossRaidScriptableObject : public RoomLayoutTable {
 public:
  /// The one pool that a fight takes from this table. Any other id in a wave stands for the current boss.
  static constexpr char kHelperPool[] = "1000";

  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// Throws on a miss.
  const BossRaidSeasonConfig& GetSeason(int season) const { return seasons.At(season); }
  const ::RankSeasonRewards& GetRankSeasonRewards(RankTier rank, int rankTop) const {
    return brackets.Bracket(rank, rankTop);
  }
  /// Null on a miss.
  const BossRaidEnemyPowerConfig* GetEnemyPower(const std::string& enemyId) const { return powers.Find(enemyId); }
  const RankSeasonRewardsConfig* GetRankSeasonRewards(RankTier rank) const { return brackets.Row(rank); }

  std::vector<DefaultRemoteMapConfig> Worlds;
  std::vector<SurvivalTreasureConfig> SurvivalTreasures;
  std::vector<BossRaidSeasonConfig> SeasonConfig;
  std::vector<BossRaidTreasurePlayConfig> TreasurePlay;
  std::vector<BossRaidEnemyPowerConfig> EnemyPower;
  std::vector<RankSeasonRewardsConfig> RankSeasonRewards;
  FIELDS(BossRaidScriptableObject, Worlds, SurvivalTreasures, SeasonConfig, TreasurePlay, EnemyPower, RankSeasonRewards)

 private:
  RowIndex<int, BossRaidSeasonConfig> seasons{Duplicates::Reject};
  RowIndex<int, BossRaidTreasurePlayConfig> treasuresByPlays{Duplicates::Reject};
  RowIndex<std::string, BossRaidEnemyPowerConfig> powers{Duplicates::Reject};
  RankBrackets brackets;
};
