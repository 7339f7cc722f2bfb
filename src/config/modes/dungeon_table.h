#pragma once

#include <vector>

#include "config/campaign/room_records.h"
#include "config/campaign/world_rewards.h"
#include "config/core/table.h"

/// What a difficulty adds to the scaling of each room, in percent.
struct IncreaseStatEnemyDifficulty {
  WorldDifficultyType difficulty = WorldDifficultyType::Easy;
  float enemyHpIncreaseRate = 0;
  float enemyDamageIncreaseRate = 0;
  FIELDS(IncreaseStatEnemyDifficulty, difficulty, enemyHpIncreaseRate, enemyDamageIncreaseRate)
};

/// The worlds that the weekly events play. The lookups are those of CampaignTable.
class DungeonScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  const WorldRoomConfigData* GetWorldRoomConfigData(int worldId) const;
  const WorldCampaignData* GetCampaignData(int worldId) const;
  const CampaignData& GetCampaignData(int worldId, int roomIndex) const;
  const RoomConfigData* GetRandomRoomName(int worldId, int roomIndex, const PlayedRooms& roomIgnores) const;
  const GachaDungeonConfig* GetGachaWorldConfig(int worldId, WorldDifficultyType difficulty) const;

  std::vector<WorldRoomConfigData> roomConfig;
  std::vector<WorldCampaignData> dungeonDatas;
  std::vector<GachaDungeonConfig> GachaWorld;
  std::vector<IncreaseStatEnemyDifficulty> statEnemyDifficulty;  // in WorldDifficultyType order
  FIELDS(DungeonScriptableObject, roomConfig, dungeonDatas, GachaWorld, statEnemyDifficulty)
};
