#pragma once

#include <string>
#include <vector>

#include "config/campaign/room_records.h"

/// What releases a spawn entry: its delay alone, or sooner the deaths of the entries that it names.
ENUM(ESpawnType, Auto, Kill)

/// One enemy of a wave.
struct RemoteRoomEnemyLayoutConfig {
  /// The identities in `param`. Throws on a part that is no whole number.
  std::vector<int> AwaitedIdentities() const;

  std::string enemyPoolId;
  int identity = 0;  // how the other entries of the wave name it
  int spawnId = 0;   // the map's spawn point, within the layout and the wave
  float delay = 0;
  bool isPatrol = false;
  ESpawnType spawnType = ESpawnType::Auto;
  std::string param;       // for Kill: identities separated by ';'
  bool loopPoint = false;  // the campaign's survival room repeats the wave from here
  FIELDS(RemoteRoomEnemyLayoutConfig, enemyPoolId, identity, spawnId, delay, isPatrol, spawnType, param, loopPoint)
};

struct RemoteRoomWaveEnemyLayoutConfig {
  int waveId = 0;
  std::vector<RemoteRoomEnemyLayoutConfig> enemies;
  FIELDS(RemoteRoomWaveEnemyLayoutConfig, waveId, enemies)
};

/// A room's waves, in the order in which they are fought.
struct RemoteRoomLayoutProfileConfig {
  RemoteRoomLayoutProfileConfig() = default;
  explicit RemoteRoomLayoutProfileConfig(int roomLayout) : roomLayout(roomLayout) {}

  int roomLayout = 0;  // which of the map's sets of spawn points they use
  std::vector<RemoteRoomWaveEnemyLayoutConfig> waves;
  FIELDS(RemoteRoomLayoutProfileConfig, roomLayout, waves)
};

/// A room whose enemies come from a table; its map only supplies the places.
struct RemoteRoomConfig {
  const RemoteRoomLayoutProfileConfig& GetRoomLayout() const { return roomLayouts; }

  std::string roomName;  // the key of the map's template
  int roomId = 0;
  int layoutId = 0;  // the designer's note
  RoomType roomType = RoomType::A;
  RemoteRoomLayoutProfileConfig roomLayouts;
  FIELDS(RemoteRoomConfig, roomName, roomId, layoutId, roomType, roomLayouts)
};

/// A slot that always plays the same RemoteRoomConfig.
struct RemoteRoomLayoutConfigIdentify : CampaignData {
  int room_id = 0;
  FIELDS(RemoteRoomLayoutConfigIdentify, room_id)
};

struct TowerRoomLayoutConfigIdentify : RemoteRoomLayoutConfigIdentify {
  int floor_id = 0;
  FIELDS(TowerRoomLayoutConfigIdentify, floor_id)
};

/// A world of slots that always play the same rooms.
struct DefaultRemoteMapConfig : BaseWorldData {
  RoomSlots Rooms() const override { return SlotsOf(rooms); }

  std::vector<RemoteRoomLayoutConfigIdentify> rooms;
  FIELDS(DefaultRemoteMapConfig, rooms)
};

/// The enemies that may stand at one spawn entry.
struct EnemyPoolConfig {
  /// Throws when the pool is empty.
  const std::string& GetRandomEnemy() const;

  std::string enemyPoolId;
  std::vector<std::string> enemies;
  FIELDS(EnemyPoolConfig, enemyPoolId, enemies)
};

/// The pools whose enemies a tower world's screen shows.
struct EnemyShowConfig {
  int worldId = 0;
  std::vector<std::string> enemyPoolIds;
  FIELDS(EnemyShowConfig, worldId, enemyPoolIds)
};

/// An enemy's size in one mode.
struct EnemyPostureConfigs {
  int enemyId = 0;
  float enemyScale = 0;
  FIELDS(EnemyPostureConfigs, enemyId, enemyScale)
};

/// One spawn entry as a spreadsheet row.
struct WaveCSV {
  int waveId = 0;
  int identity = 0;
  int spawnId = 0;
  std::string enemy_pool_id;
  float delay = 0;
  bool isPatrol = false;
  ESpawnType spawnType = ESpawnType::Auto;
  std::string param;
  bool loopPoint = false;
  FIELDS(WaveCSV, waveId, identity, spawnId, enemy_pool_id, delay, isPatrol, spawnType, param, loopPoint)
};

struct LayoutCSV {
  std::vector<WaveCSV> waveData;
  FIELDS(LayoutCSV, waveData)
};

struct RoomCSV {
  int roomId = 0;
  int layoutId = 0;
  std::string roomName;
  RoomType roomType = RoomType::A;
  std::vector<WaveCSV> waveData;
  FIELDS(RoomCSV, roomId, layoutId, roomName, roomType, waveData)
};
