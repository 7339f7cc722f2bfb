#pragma once

#include "config/layouts/layout_table.h"
#include "config/rewards/reward_lists.h"
#include "platform/data/stable_list.h"

/// One prize of one wheel, as a spreadsheet row.
struct GoldMineLuckyWheelItemCsv : BaseItemRate {
  int worldId = 0;
  int fromRoom = 0;
  int toRoom = 0;
  FIELDS(GoldMineLuckyWheelItemCsv, worldId, fromRoom, toRoom)
};

/// The wheel that stands in a range of a world's rooms.
struct GoldMineLuckyWheelItem : ListBaseItemRate {
  /// Adds the row's prize, and takes over those of its three numbers that are above 0.
  void ConvertItem(const GoldMineLuckyWheelItemCsv& row);

  int worldId = 0;
  int fromRoom = 0;
  int toRoom = 0;  // included
  FIELDS(GoldMineLuckyWheelItem, worldId, fromRoom, toRoom)
};

/// The gold mine: short runs whose rooms each hold a lucky wheel.
class GoldMineScriptableObject : public FloorLayoutTable {
 public:
  /// A sweep pays for rooms 1 to this.
  static constexpr int kLastSweptRoom = 5;

  void CheckRules(TableRules& rules) const override;

  /// The first wheel that serves the room, or null.
  const GoldMineLuckyWheelItem* GetGoldMineLuckyWheel(int worldId, int roomId) const;
  /// The wheel that the row belongs to, which is added when there is none.
  GoldMineLuckyWheelItem& GetGoldMineLuckyWheel(const GoldMineLuckyWheelItemCsv& row);

  StableList<GoldMineLuckyWheelItem> luckyWheels;
  FIELDS(GoldMineScriptableObject, luckyWheels)
};
