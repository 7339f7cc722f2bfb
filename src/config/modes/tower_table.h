#pragma once

#include <string>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/layouts/layout_table.h"

/// A map modifier on one side of the fight: team 0 is the hero's, 1 the enemies'.
struct TeamBuffConfig {
  int teamId = 0;
  std::string mod_id;
  FIELDS(TeamBuffConfig, teamId, mod_id)
};

struct WorldRoomTeamBuffConfig {
  int roomIndex = 0;
  std::vector<TeamBuffConfig> mod_id;
  FIELDS(WorldRoomTeamBuffConfig, roomIndex, mod_id)
};

/// The modifiers of a tower world's floors.
struct WorldMapBuffConfig {
  /// Every modifier that the team meets in this world, once, in order of appearance.
  std::vector<std::string> GetTeam(int teamId) const;

  int worldId = 0;
  std::vector<WorldRoomTeamBuffConfig> rooms;
  FIELDS(WorldMapBuffConfig, worldId, rooms)
};

struct TowerRewardConfig {
  int worldId = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(TowerRewardConfig, worldId, rewards)
};

struct TowerChestRewardsConfig {
  int milestoneId = 0;  // the floor that opens the chest
  std::vector<BaseItemConfig> rewards;
  FIELDS(TowerChestRewardsConfig, milestoneId, rewards)
};

struct CostCurrencyData {
  int gameMode = 0;
  int cost = 0;  // tickets
  FIELDS(CostCurrencyData, gameMode, cost)
};

/// The seasonal climb: its floors, their modifiers and its chests.
class TowerScriptableObject : public FloorLayoutTable {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// Null for a world without modifiers.
  const WorldMapBuffConfig* GetBuffConfig(int worldId) const { return buffsByWorld.Find(worldId); }
  /// By position in the world's list. Throws on a miss.
  const WorldRoomTeamBuffConfig& GetBuffConfig(int world, int roomIndex) const {
    return buffsByWorld.At(world).rooms.at(roomIndex);
  }
  /// A new item, or null for a mode without a price.
  ItemPtr GetCostCurrency(int gameMode) const;
  /// Pool ids, or null.
  const std::vector<std::string>* GetEnemyShowConfig(int worldId) const;

  std::vector<WorldMapBuffConfig> BuffConfig;
  std::vector<TowerRewardConfig> RewardConfig;
  std::vector<TowerChestRewardsConfig> ChestRewardConfig;
  std::vector<CostCurrencyData> CostCurrencyDatas;
  std::vector<EnemyShowConfig> EnemyShowConfigs;
  FIELDS(TowerScriptableObject, BuffConfig, RewardConfig, ChestRewardConfig, CostCurrencyDatas, EnemyShowConfigs)

 private:
  RowIndex<int, WorldMapBuffConfig> buffsByWorld{Duplicates::Reject};
};
