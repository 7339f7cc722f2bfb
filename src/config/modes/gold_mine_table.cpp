/*
 * Finds the lucky wheel of a room and groups spreadsheet rows into wheels. The two lookups differ:
 * reading goes by room range, while building goes by the exact world and range of a row and adds a
 * wheel on a miss.
 */
#include "config/modes/gold_mine_table.h"

#include <tuple>

#include "config/core/table_rules.h"

REGISTER_TYPE(GoldMineScriptableObject)

void GoldMineLuckyWheelItem::ConvertItem(const GoldMineLuckyWheelItemCsv& row) {
  // A number of 0 or less keeps what the wheel has, so a row with three zeros adds its prize
  // without moving the wheel.
  if (row.worldId > 0) worldId = row.worldId;
  if (row.fromRoom > 0) fromRoom = row.fromRoom;
  if (row.toRoom > 0) toRoom = row.toRoom;
  itemRates.push_back(row);
}

const GoldMineLuckyWheelItem* GoldMineScriptableObject::GetGoldMineLuckyWheel(int worldId, int roomId) const {
  for (const GoldMineLuckyWheelItem& wheel : luckyWheels) {
    // Both ends count, so rooms 3 to 5 include 3 and 5. Where ranges overlap, the earlier wheel
    // wins.
    if (wheel.worldId == worldId && wheel.fromRoom <= roomId && roomId <= wheel.toRoom) return &wheel;
  }
  return nullptr;
}

GoldMineLuckyWheelItem& GoldMineScriptableObject::GetGoldMineLuckyWheel(const GoldMineLuckyWheelItemCsv& row) {
  const auto placeOf = [](auto& entry) { return std::tie(entry.worldId, entry.fromRoom, entry.toRoom); };
  if (GoldMineLuckyWheelItem* wheel = FindRow(luckyWheels, placeOf, placeOf(row))) return *wheel;
  GoldMineLuckyWheelItem& added = luckyWheels.emplace_back();
  // The tie holds references, so this assignment writes the row's numbers into the new wheel.
  placeOf(added) = placeOf(row);
  return added;
}

void GoldMineScriptableObject::CheckRules(TableRules& rules) const {
  FloorLayoutTable::CheckRules(rules);
  for (const GoldMineLuckyWheelItem& wheel : luckyWheels) {
    rules.Drawable(fmt::format("a wheel of world {}", wheel.worldId), wheel.itemRates, &BaseItemRate::rate);
  }
  for (const DefaultRemoteMapConfig& world : TowerWorlds) {
    // Rooms count from 1 but positions from 0, so sweeping to room 5 takes six entries.
    rules.Covers(fmt::format("world {}", world.worldId), world.rooms, kLastSweptRoom + 1);
    for (int room = 1; room < std::ssize(world.rooms); ++room) {
      rules.Require(GetGoldMineLuckyWheel(world.worldId, room), "room {} of world {} has no wheel", room,
                    world.worldId);
    }
  }
}
