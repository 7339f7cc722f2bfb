#pragma once

#include <map>
#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/layouts/room_layout.h"

/// The base of the modes that build their rooms from rows: tower, gold mine, boss raid and both kinds of survival.
/// `Init` rejects a repeated room, world or pool, and the lookups throw on a miss.
class RoomLayoutTable : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  const RemoteRoomConfig& GetRoomConfig(int roomId) const { return roomsById.At(roomId); }
  const DefaultRemoteMapConfig& GetCampaignData(int worldId) const { return worldsById.At(worldId); }
  const RemoteRoomLayoutConfigIdentify& GetRemoteRoomLayoutConfig(int worldId, int roomIndex) const {
    return GetCampaignData(worldId).rooms.at(roomIndex);
  }
  const EnemyPoolConfig& GetEnemyPool(const std::string& id) const { return poolsById.At(id); }

  std::vector<RemoteRoomConfig> RoomConfigs;
  std::vector<EnemyPoolConfig> EnemyPool;
  FIELDS(RoomLayoutTable, RoomConfigs, EnemyPool)

 protected:
  /// Also names each slot after its room's map.
  void IndexWorlds(std::vector<DefaultRemoteMapConfig>& worlds);

  RowIndex<int, RemoteRoomConfig> roomsById{Duplicates::Reject};
  RowIndex<int, DefaultRemoteMapConfig> worldsById{Duplicates::Reject};  // filled by the tables that have worlds
  RowIndex<std::string, EnemyPoolConfig> poolsById{Duplicates::Reject};

 private:
  void CheckWave(int roomId, const RemoteRoomWaveEnemyLayoutConfig& wave, TableRules& rules) const;
};

/// What the tower and the gold mine share: worlds of floors, and enemies of their own size.
class FloorLayoutTable : public RoomLayoutTable {
 public:
  void Init() override;

  const RemoteRoomLayoutConfigIdentify& GetTowerConfigRoom(int worldId, int roomIndex) const {
    return GetRemoteRoomLayoutConfig(worldId, roomIndex);
  }
  /// Body scales by enemy id.
  const std::map<int, float>& GetEnemyScaleConfig() const { return enemyScales; }

  std::vector<DefaultRemoteMapConfig> TowerWorlds;
  std::vector<::EnemyPostureConfigs> EnemyPostureConfigs;
  FIELDS(FloorLayoutTable, TowerWorlds, EnemyPostureConfigs)

 private:
  std::map<int, float> enemyScales;
};
