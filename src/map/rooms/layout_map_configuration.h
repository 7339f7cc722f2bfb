#pragma once

#include "config/layouts/room_layout.h"
#include "map/rooms/base_map_configuration.h"

class BaseMapLayoutEnemy;
class BaseSpawnPoint;
class RemoteWaveEnemy;
class RoomLayoutTable;

/// A room whose template only supplies places, which the rows of its mode's table fill with enemies. A row that cannot
/// be built is logged and left out.
class LayoutMapConfiguration : public BaseMapConfiguration {
 public:
  void InitMap(const RoomDefinitionConfig* roomConfig, int WorldId, int RoomId) override;
  /// Empty when the template has no such place.
  Ref<BaseSpawnPoint> FindSpawnPointInMap(int layoutId, int waveId, int spawnId) const;

  void SetReference() override;
  void OnDisable() override;

 protected:
  virtual const RoomLayoutTable& Table() const = 0;
  // These three throw on a miss.
  virtual const RemoteRoomLayoutConfigIdentify& GetMapConfigLoad(int worldId, int roomId) const;
  virtual const RemoteRoomConfig& GetRemoteRoomConfigLoad(int roomConfigId) const;
  virtual EnemyPoolConfig GetEnemyPool(const std::string& pool) const;
  /// In such a room a wave's index is its role, so empty waves are kept. Only timed rows are built, and one that names
  /// a place past the last takes the last.
  virtual bool ReusesWaves() const { return false; }

  void BuildWaves(const RemoteRoomLayoutProfileConfig& profile);

  std::vector<Ref<BaseMapLayoutEnemy>> m_LayoutEnemies;
  int m_SelectedLayoutId = 0;
  std::vector<std::shared_ptr<RemoteWaveEnemy>> m_WaveEnemies;

 private:
  std::shared_ptr<RemoteWaveEnemy> BuildWave(const RemoteRoomWaveEnemyLayoutConfig& waveRow) const;
};
