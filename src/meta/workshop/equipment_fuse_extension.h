#pragma once

#include "config/core/base_item.h"

struct EquipmentFuseRule;

/// What the fuse recipes ask of an item.
struct FusePiece {
  enum class Family { None, Equipment, Rune, Kit };

  FusePiece(const BaseItem& item);

  Family family = Family::None;  // also for gear that the tables no longer have
  ItemRarity rarity{};
  int star = 0;
  int kind = 0;  // the equipment's type, the rune's shape or the kit's category
  int dbKey = 0;
};

/// The rules by which equipment and runes are fused.
namespace EquipmentFuseExtension {

/// Whether the item may go into the recipe's next free slot. `filled` counts the main piece and the materials so far.
/// Kits can stand in for equipment.
bool IsAllowInRule(const FusePiece& candidate, const EquipmentFuseRule& rule, const FusePiece& main, int filled);
/// The same for a list of slots, with the main piece first. Empty slots do not count, wherever they are.
bool IsAllowInRule(const BaseItem& candidate, const EquipmentFuseRule& rule, const ItemList& slots);

}  // namespace EquipmentFuseExtension
