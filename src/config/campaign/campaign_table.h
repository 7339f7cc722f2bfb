#pragma once

#include <vector>

#include "config/campaign/room_records.h"
#include "config/campaign/world_rewards.h"
#include "config/core/table.h"
#include "platform/data/stable_list.h"

struct CostEnergyData {
  int gameMode = 0;
  int costEnergy = 0;
  FIELDS(CostEnergyData, gameMode, costEnergy)
};

/// The rows and lookups of the campaign and of its stand-in for map testing. A lookup that gives a pointer gives null
/// on a miss; one that gives a reference throws.
class CampaignTable : public BaseDatabaseScriptableObject {
 public:
  static constexpr int kTutorialWorld = -1;

  void CheckRules(TableRules& rules) const override;

  const WorldRoomConfigData* GetWorldRoomConfigData(int worldId) const;
  const WorldCampaignData* GetCampaignDataById(int worldId) const;
  const CampaignData& GetCampaignData(int worldId, int roomIndex) const;
  /// The catalogue's map at that position; null past its end. The world must exist.
  const RoomConfigData* GetRoomConfigData(int worldId, int roomIndex) const;
  /// A map for the slot that the run has not played yet. The world and the slot must exist.
  const RoomConfigData* GetRandomRoomName(int worldId, int roomIndex, const PlayedRooms& roomIgnores) const;

  /// A new item.
  ItemPtr GetCostEnergy(int gameMode) const;
  const GachaWorldConfig* GetGachaWorldConfig(int worldId) const;
  const WorldFirstRewardStageConfig* GetFirstReward(int worldId, int roomId) const;
  const WorldRewardConfig* GetWorldRewardConfig(int worldId) const;

  /// The worlds on the map, which the tutorial is not one of.
  int WorldCount() const;

  std::vector<WorldRoomConfigData> roomConfigs;
  StableList<WorldCampaignData> campaignDatas;
  std::vector<CostEnergyData> costEnergyDatas;  // in GameMode order
  std::vector<GachaWorldConfig> GachaWorld;
  std::vector<WorldFirstRewardConfig> FirstReward;
  std::vector<WorldRewardConfig> WorldReward;
  FIELDS(CampaignTable, roomConfigs, campaignDatas, costEnergyDatas, GachaWorld, FirstReward, WorldReward)

 protected:
  /// The id under which the world's rows are stored.
  virtual int StoredId(int worldId) const { return worldId; }
};

/// Lets worlds change places without touching saved progress.
struct WorldOrder {
  int oldWorldId = 0;  // as callers and saves know it
  int worldId = 0;     // as the rows have it
  FIELDS(WorldOrder, oldWorldId, worldId)
};

/// The campaign: every world's rooms, maps and rewards.
class CampaignScriptableObject : public CampaignTable {
 public:
  void CheckRules(TableRules& rules) const override;

  /// One step only. The lookups do this themselves.
  void ConvertWorldIdFromWorldOrder(int& worldId) const { worldId = StoredId(worldId); }

  std::vector<WorldOrder> worldOrder;
  FIELDS(CampaignScriptableObject, worldOrder)

 private:
  int StoredId(int worldId) const override;
};

/// Supplies the maps while `GameSetup::IsTestMapConfig` is on. The boot does not load it.
class CampaignTestConfig : public CampaignTable {
 public:
  /// The stored table, which is loaded first if need be.
  static CampaignTestConfig& Load();

  using CampaignTable::GetCampaignData;
  /// Adds an empty world when there is none.
  WorldCampaignData& GetCampaignData(int worldId);

  FIELDS(CampaignTestConfig)
};
