#pragma once

#include <memory>
#include <vector>

#include "config/enums/item_types.h"

class ItemState;
class RuneState;
enum class EquipmentType;
enum class ERune;

struct EquipmentTypeFusable {
  EquipmentType Type{};
  ItemRarity Rarity{};
};

struct RuneTypeFusable {
  ERune Type{};
  ItemRarity Rarity{};
};

/// Whether the player owns what some active recipe takes to fuse an item. They only read, but walk the whole inventory.
namespace Utils {

bool HasFuseItem(const ItemState& item);
bool HasFuseItemRune(const RuneState& rune);

std::vector<std::shared_ptr<ItemState>> GetFusableItems();

/// Of any item.
bool HasFuse();
bool HasFuseRune();
/// Also lists each item that can be fused, in the inventory's order.
bool HasFuse(std::vector<EquipmentTypeFusable>& rarity);
bool HasFuseRune(std::vector<RuneTypeFusable>& rarity);

}  // namespace Utils
