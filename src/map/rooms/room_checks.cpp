/*
 * Checks the room templates and the tables that name them, and reports what does not fit through
 * `AssetCheck`, so that one run can list many faults. Templates are judged by their own plan and
 * its enemies. Tables are recognised by the keys they hold: catalogues must name existing rooms,
 * and layout tables must name places that the plans have.
 */
#include <set>

#include "config/campaign/room_records.h"
#include "config/layouts/layout_table.h"
#include "config/modes/boss_raid_table.h"
#include "map/rooms/room_plan.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"

namespace {

// Gives nothing both for a missing key and for a template without a plan. `CheckCatalogues`, which
// accepts a room without a plan, therefore asks `Assets::Exists` instead.
std::optional<RoomPlan> PlanOf(const std::string& key) {
  if (!Assets::Exists(key) || !Assets::LoadJson(key).Has("room")) return std::nullopt;
  return FromJson<RoomPlan>(Assets::LoadJson(key)["room"], JsonStyle::Asset);
}

void CheckEnemy(AssetCheck& check, const std::string& asset, const std::string& enemy) {
  if (!Assets::Exists(enemy)) check.Fail(asset, fmt::format("there is no enemy {}", enemy));
}

void CheckPlan(AssetCheck& check, const std::string& key, const RoomPlan& plan) {
  for (const std::string& fault : plan.Faults()) check.Fail(key, fault);
  for (const std::vector<RoomPlan::Spawn>& wave : plan.waves) {
    for (const RoomPlan::Spawn& spawn : wave) CheckEnemy(check, key, spawn.enemy);
  }
}

void CheckCatalogues(AssetCheck& check, const std::string& key, const std::vector<WorldRoomConfigData>& worlds) {
  for (const WorldRoomConfigData& world : worlds) {
    for (const RoomConfigData& room : world.rooms) {
      if (!Assets::Exists(room.worldName)) check.Fail(key, fmt::format("there is no room {}", room.worldName));
    }
  }
}

/// A run draws each room among those of its type and difficulty, and must not leave a stretch of the road by it.
void CheckStretches(AssetCheck& check, const std::string& key, const std::vector<WorldRoomConfigData>& worlds) {
  for (const WorldRoomConfigData& world : worlds) {
    std::map<std::pair<RoomType, RoomDifficulty>, std::string> sceneries;
    for (const RoomConfigData& room : world.rooms) {
      const std::optional<RoomPlan> plan = PlanOf(room.worldName);
      if (!plan) continue;
      // The first room of a type and difficulty sets the scenery for its world. If that is "cave"
      // and the next such room has "forest", the latter is reported. The map is new for each
      // world, so worlds may differ.
      const auto [known, isNew] = sceneries.try_emplace({room.roomType, room.roomDifficulty}, plan->scenery);
      if (isNew || known->second == plan->scenery) continue;
      check.Fail(key, fmt::format("{} may come in a stretch of {}", room.worldName, known->second));
    }
  }
}

/// Each world is known for an enemy that nobody has met before it, its boss aside.
void CheckNewcomers(AssetCheck& check, const std::string& key, const std::vector<WorldRoomConfigData>& worlds) {
  std::set<std::string> rooms, enemies;
  for (const WorldRoomConfigData& world : worlds) {
    bool hasOwnRooms = false, hasNewcomer = false;
    for (const RoomConfigData& room : world.rooms) {
      const std::optional<RoomPlan> plan = PlanOf(room.worldName);
      // The insertion comes last, so a room passed over here as a boss's is not yet taken and can
      // still count as another world's own.
      if (!plan || room.roomDifficulty == RoomDifficulty::Boss || !rooms.insert(room.worldName).second) continue;
      hasOwnRooms = true;
      for (const std::vector<RoomPlan::Spawn>& wave : plan->waves) {
        // Enemies are gathered across worlds, so the order of worlds matters: after a world with A
        // and B, one with A and C passes thanks to C, and a third with A and C fails. The `|=`
        // inserts each enemy even once a newcomer is found; `||` would skip the rest, and they
        // would pass for new later.
        for (const RoomPlan::Spawn& spawn : wave) hasNewcomer |= enemies.insert(spawn.enemy).second;
      }
    }
    if (hasOwnRooms && !hasNewcomer) check.Fail(key, fmt::format("world {} brings no new enemy", world.worldId));
  }
}

void CheckRows(AssetCheck& check, const std::string& key, const RoomLayoutTable& table) {
  for (const RemoteRoomConfig& room : table.RoomConfigs) {
    const std::optional<RoomPlan> plan = PlanOf(room.roomName);
    if (!plan) {
      check.Fail(key, fmt::format("there is no room {}", room.roomName));
      continue;
    }
    const size_t layout = room.roomLayouts.roomLayout;
    for (const RemoteRoomWaveEnemyLayoutConfig& wave : room.roomLayouts.waves) {
      const bool exists = layout < plan->layouts.size() && wave.waveId < std::ssize(plan->layouts[layout]);
      for (const RemoteRoomEnemyLayoutConfig& row : wave.enemies) {
        // `exists` is tested first because it guards the indexing. In a layout or wave that is
        // missing, each row gets its own report.
        if (exists && row.spawnId < std::ssize(plan->layouts[layout][wave.waveId])) continue;
        check.Fail(key, fmt::format("{} has no place {} in wave {}", room.roomName, row.spawnId, wave.waveId));
      }
    }
  }
}

void CheckEnemies(AssetCheck& check, const std::string& key, const RoomLayoutTable& table) {
  for (const EnemyPoolConfig& pool : table.EnemyPool) {
    for (const std::string& enemy : pool.enemies) CheckEnemy(check, key, enemy);
  }
  // Some tables name enemies outside their pools. For other kinds of table the casts give null,
  // which skips these parts.
  if (const auto* floors = dynamic_cast<const FloorLayoutTable*>(&table)) {
    for (const auto& posture : floors->EnemyPostureConfigs) CheckEnemy(check, key, std::to_string(posture.enemyId));
  }
  if (const auto* raid = dynamic_cast<const BossRaidScriptableObject*>(&table)) {
    for (const BossRaidSeasonConfig& season : raid->SeasonConfig) {
      for (const std::string& boss : season.enemy) CheckEnemy(check, key, boss);
    }
  }
}

}  // namespace

ASSET_CHECK(Rooms) {
  check.Each("templates/rooms", [&](const std::string& key) {
    if (const std::optional<RoomPlan> plan = PlanOf(key)) CheckPlan(check, key, *plan);
  });
  check.Each("tables", [&](const std::string& key) {
    // The tables of the modes, by what they have in common.
    const Json& json = Assets::LoadJson(key);
    for (const char* catalogue : {"roomConfigs", "roomConfig"}) {
      if (!json.Has(catalogue)) continue;
      CheckCatalogues(check, key, FromJson<std::vector<WorldRoomConfigData>>(json[catalogue], JsonStyle::Asset));
    }
    if (json.Has("WorldReward")) {
      const auto worlds = FromJson<std::vector<WorldRoomConfigData>>(json["roomConfigs"], JsonStyle::Asset);
      CheckStretches(check, key, worlds);
      CheckNewcomers(check, key, worlds);
    }
    // Keys differ by case: this one marks a table of layouts, not the catalogues above.
    if (json.Has("RoomConfigs")) {
      const auto& table = dynamic_cast<RoomLayoutTable&>(*Assets::Load<BaseDatabaseScriptableObject>(key));
      CheckRows(check, key, table);
      CheckEnemies(check, key, table);
    }
  });
}
