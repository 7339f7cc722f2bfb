#pragma once

#include <string>
#include <vector>

#include "config/campaign/room_records.h"
#include "config/core/base_item_config.h"
#include "config/enums/game_mode.h"

/// What a room pays the first time that it is cleared.
struct WorldFirstRewardStageConfig {
  int room_number = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(WorldFirstRewardStageConfig, room_number, rewards)
};

struct WorldFirstRewardConfig {
  int world_id = 0;
  std::vector<WorldFirstRewardStageConfig> stage;
  FIELDS(WorldFirstRewardConfig, world_id, stage)
};

/// A chest on the world map, opened by reaching a room.
struct WorldIndexRewardConfig {
  WorldIndexRewardConfig() = default;
  WorldIndexRewardConfig(int indexReward, int indexRoom) : indexReward(indexReward), indexRoom(indexRoom) {}

  ItemList GetBaseItemReward() const { return GetBaseItems(rewards); }

  int indexReward = 0;
  int indexRoom = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(WorldIndexRewardConfig, indexReward, indexRoom, rewards)
};

/// One chest as a spreadsheet row.
struct WorldRewardConfigCsv {
  int worldId = 0;
  int indexReward = 0;
  int indexRoom = 0;
  std::string bossName;
  std::vector<BaseItemConfig> rewards;
  FIELDS(WorldRewardConfigCsv, worldId, indexReward, indexRoom, bossName, rewards)
};

/// A world's chests. Saves know a chest by its position.
struct WorldRewardConfig {
  static constexpr int kChestCount = 3;

  void AddIndexRewardConfig(const WorldRewardConfigCsv& row);

  int worldId = 0;
  std::string bossName;
  std::vector<WorldIndexRewardConfig> rewards;
  FIELDS(WorldRewardConfig, worldId, bossName, rewards)
};

/// How many summon boxes drop in one run of a world.
struct GachaWorldConfig {
  /// The rooms that drop a box, spread over the thirds of the run. A third with too few eligible rooms loses boxes.
  std::vector<int> GetRoomBox(const RoomSlots& rooms, bool showLog) const;
  /// The rooms that drop a box when every room is eligible. Throws when a part of the run has fewer rooms than boxes.
  std::vector<int> GetRoomBox(int totalRoom) const;

  void Check(TableRules& rules) const;

  int worldId = 0;
  int gachaWrapperId = 0;  // the in-run summon that fills the boxes
  int minCount = 0;
  int maxCount = 0;  // included
  FIELDS(GachaWorldConfig, worldId, gachaWrapperId, minCount, maxCount)
};

struct GachaDungeonConfig : GachaWorldConfig {
  WorldDifficultyType difficulty = WorldDifficultyType::Easy;
  FIELDS(GachaDungeonConfig, difficulty)
};
