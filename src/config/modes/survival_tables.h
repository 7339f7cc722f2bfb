#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "config/core/small_records.h"
#include "config/enums/enemy_type.h"
#include "config/layouts/layout_table.h"
#include "config/rewards/timed_treasures.h"
#include "config/tables/game_config_table.h"

/// How much of the room's budget one living enemy takes.
struct EnemyCrewpointConfig {
  EnemyType enemyType = EnemyType::Normal;
  int point = 0;
  FIELDS(EnemyCrewpointConfig, enemyType, point)
};

/// What both kinds of survival room share: schedules by fight time, each in ascending order, and the crew budget.
class SurvivalTable : public RoomLayoutTable {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// A miss is logged as an error.
  bool TryGetEnemyPool(const std::string& poolId, const EnemyPoolConfig*& pool) const;
  /// 0 on a miss.
  bool TryGetCrewPoint(EnemyType type, int& crewPoint) const;
  /// The band that starts at exactly this time; -1 for both on a miss.
  bool TryGetCrewPointThreshold(int time, int& min, int& max) const;

  std::vector<SurvivalTreasureConfig> SurvivalTreasures;
  std::vector<ValueTimeConfig> ExpTimes;     // granted once each
  std::vector<ValueTimeConfig> DamageTimes;  // the enemies' bonus in percent, from then on
  std::vector<ValueTimeConfig> HpTimes;
  std::vector<EnemyCrewpointConfig> CrewPoints;
  std::vector<ValueTimeWithMaxConfig> CapEnemies;
  FIELDS(SurvivalTable, SurvivalTreasures, ExpTimes, DamageTimes, HpTimes, CrewPoints, CapEnemies)

 private:
  RowIndex<EnemyType, EnemyCrewpointConfig> crewPoints{Duplicates::Reject};
  RowIndex<int, ValueTimeWithMaxConfig> bands{Duplicates::Reject};
};

/// Map modifiers from which the survival event draws each day's.
struct SurvivalBuffList {
  std::string type;  // a label
  std::vector<std::string> mods;
  FIELDS(SurvivalBuffList, type, mods)
};

/// The survival event, whose room never ends.
class SurvivalScriptableObject : public SurvivalTable {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  const ValueTimeConfig& GetValueExpTime(int time) const { return BinarySearch(time, ExpTimes); }
  const ValueTimeConfig& GetValueHpTime(int time) const { return BinarySearch(time, HpTimes); }
  const ValueTimeConfig& GetValueDamageTime(int time) const { return BinarySearch(time, DamageTimes); }
  /// The last chest that this time reaches, or null.
  const HighscoreTreasureConfig* GetHighscoreTreasure(int duration) const;

  std::vector<DefaultRemoteMapConfig> Worlds;
  std::vector<HighscoreTreasureConfig> HighscoreTreasures;
  std::vector<SurvivalBuffList> BuffConfig;  // first the debuffs, then the buffs
  FIELDS(SurvivalScriptableObject, Worlds, HighscoreTreasures, BuffConfig)

 private:
  /// The row in force at that time; the first before any is. Throws when there are none.
  static const ValueTimeConfig& BinarySearch(int time, const std::vector<ValueTimeConfig>& rows);

  RowIndex<int, HighscoreTreasureConfig> chestsByTime{Duplicates::Reject};
};

struct BanBoon {
  int boonId = 0;
  FIELDS(BanBoon, boonId)
};

/// The survival room that ends a campaign world. Its room id is the world's id, and its bosses are spread over the time
/// of the last treasure.
class SurvivalCampaignScriptableObject : public SurvivalTable {
 public:
  void CheckRules(TableRules& rules) const override;

  /// A setting of `ValueConfig`. Throws when it is missing or no number.
  float GetValue(std::string_view key) const;

  std::vector<GameConfigValueCSV> ValueConfig;
  std::vector<ValueTimeConfig> SpawnAngel;
  std::vector<BanBoon> BannedBoon;
  FIELDS(SurvivalCampaignScriptableObject, ValueConfig, SpawnAngel, BannedBoon)
};
