#pragma once

#include <string>
#include <vector>

#include "domain/items/item_state.h"
#include "tools/slot_inventory/inventory.h"

/// An inventory as it is saved: one entry per slot, with the key -1 for an empty one.
class InventoryState {
 public:
  InventoryState() = default;
  InventoryState(const Inventory& source, const std::vector<std::optional<ItemStack>>& content);

  std::string ToJson() const;
  static InventoryState FromJson(std::string_view json);
  /// Appends one draw, a stack of several as single items.
  void Add(const LootTable& lootTable);

  int configDbKey = -1;
  std::vector<ItemState> items;
  FIELDS(InventoryState, configDbKey, items)
};
