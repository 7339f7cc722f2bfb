/*
 * Indexes rooms, enemy pools and worlds by id and checks that the ids they name in one another
 * exist. The base Init covers rooms and pools, and a table with worlds then passes them to
 * IndexWorlds, as FloorLayoutTable does. CheckRules reads the same indexes, so it needs Init
 * first.
 */
#include "config/layouts/layout_table.h"

#include "config/core/table_rules.h"

void RoomLayoutTable::Init() {
  roomsById.Build(RoomConfigs, &RemoteRoomConfig::roomId);
  poolsById.Build(EnemyPool, &EnemyPoolConfig::enemyPoolId);
}

void RoomLayoutTable::IndexWorlds(std::vector<DefaultRemoteMapConfig>& worlds) {
  for (DefaultRemoteMapConfig& world : worlds) {
    for (RemoteRoomLayoutConfigIdentify& slot : world.rooms) {
      // A slot with an unknown room keeps its old worldName here; CheckRules reports it.
      if (const RemoteRoomConfig* room = roomsById.Find(slot.room_id)) slot.worldName = room->roomName;
    }
  }
  worldsById.Build(worlds, &DefaultRemoteMapConfig::worldId);
}

void RoomLayoutTable::CheckRules(TableRules& rules) const {
  for (const EnemyPoolConfig& pool : EnemyPool)
    rules.Require(!pool.enemies.empty(), "pool {} is empty", pool.enemyPoolId);

  for (const RemoteRoomConfig& room : RoomConfigs) {
    for (const auto& wave : room.roomLayouts.waves) CheckWave(room.roomId, wave, rules);
  }

  for (const auto& [worldId, world] : worldsById) {
    world->CheckSlots(rules);
    for (const RemoteRoomLayoutConfigIdentify& slot : world->rooms) {
      rules.Require(roomsById.Contains(slot.room_id), "world {} plays the unknown room {}", worldId, slot.room_id);
    }
  }
}

void RoomLayoutTable::CheckWave(int roomId, const RemoteRoomWaveEnemyLayoutConfig& wave, TableRules& rules) const {
  const std::string name = fmt::format("wave {} of room {}", wave.waveId, roomId);
  rules.Require(!wave.enemies.empty(), "{} is empty", name);
  rules.Unique(name, wave.enemies, &RemoteRoomEnemyLayoutConfig::identity);
  for (const RemoteRoomEnemyLayoutConfig& entry : wave.enemies) {
    rules.Require(poolsById.Contains(entry.enemyPoolId), "{} draws from the unknown pool {}", name, entry.enemyPoolId);
    // Auto entries skip the parse of param, which throws on text that is no number.
    if (entry.spawnType != ESpawnType::Kill) continue;
    for (const int identity : entry.AwaitedIdentities()) {
      // Entry 3 with param "1;3" passes for 1 if the wave has it and fails for 3, its own
      // identity.
      rules.Require(
          identity != entry.identity && FindRow(wave.enemies, &RemoteRoomEnemyLayoutConfig::identity, identity),
          "entry {} of {} waits in vain for {}", entry.identity, name, identity);
    }
  }
}

void FloorLayoutTable::Init() {
  // Rooms must be indexed first, because IndexWorlds looks up each slot's room.
  RoomLayoutTable::Init();
  IndexWorlds(TowerWorlds);
  enemyScales.clear();
  // try_emplace keeps the first row of a repeated enemyId.
  for (const auto& posture : EnemyPostureConfigs) enemyScales.try_emplace(posture.enemyId, posture.enemyScale);
}
