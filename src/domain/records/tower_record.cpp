/*
 * Records the climb through the tower's worlds and floors. Entries are created when first asked
 * for, and passing a floor or world updates them before OnPassed tells the listeners.
 */
#include "domain/records/tower_record.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/modes/tower_table.h"

REGISTER_TYPE(TowerRoammingData)

TowerWorldUserData& TowerUserData::GetCurrentWorld() {
  const auto count = std::ssize(ConfigUtils::GetDatabase<TowerScriptableObject>()->TowerWorlds);
  for (int world = 0; world < count; ++world) {
    // A world without an entry is added uncleared, so a fresh climb gives world 0.
    if (!GetWorld(world).IsCleared) return GetWorld(world);
  }
  return Worlds.back();
}

void TowerUserData::PassFloor(int world, int floor) {
  GetTowerFloorData(world, floor).IsPassed = true;
  CurrentFloorPass = floor;
  OnPassed(world, floor);
}

void TowerUserData::PassWorld(int world) {
  GetWorld(world).IsCleared = true;
  TotalFloorPass += TOTAL_FLOOR_PER_WORLD;
  OnPassed(world, TOTAL_FLOOR_PER_WORLD);
}

bool TowerUserData::FinishAllWorld() const {
  // The check for an empty list matters because all_of is true for one.
  return IsPassWorldLimit || (!Worlds.empty() && std::ranges::all_of(Worlds, &TowerWorldUserData::IsCleared));
}

void TowerUserData::Refesh() {
  Worlds.clear();
  TotalFloorPass = 0;
}
