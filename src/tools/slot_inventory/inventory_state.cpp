/*
 * Turns an inventory's slots into plain entries that go to JSON and back, and lets loot join such
 * a saved list without a live inventory.
 */
#include "tools/slot_inventory/inventory_state.h"

#include <algorithm>

InventoryState::InventoryState(const Inventory& source, const std::vector<std::optional<ItemStack>>& content)
    : configDbKey(source.Configuration.key) {
  for (int index = 0; const auto& slot : content) {
    items.emplace_back(slot ? slot->item->GetItemDefinitionId() : -1, index++, slot ? slot->stackSize : 0);
  }
}

std::string InventoryState::ToJson() const { return ::ToJson(*this).Dump(2); }

InventoryState InventoryState::FromJson(std::string_view json) { return ::FromJson<InventoryState>(Json::Parse(json)); }

void InventoryState::Add(const LootTable& lootTable) {
  const ItemStack loot = lootTable.GetLoot();
  // Without an empty entry this is the list's size. If it is 4, a draw of 3 adds entries numbered
  // 4, 5 and 6.
  const int firstFree = static_cast<int>(std::ranges::find(items, -1, &ItemState::DbKey) - items.begin());
  for (int i = 0; i < std::max(loot.stackSize, 1); ++i) {
    items.emplace_back(loot.item->GetItemDefinitionId(), firstFree + i, std::min(loot.stackSize, 1));
  }
}
