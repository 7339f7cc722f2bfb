#pragma once

#include "config/core/base_item.h"

class FuseKind;
class QuestManager;
enum class ItemFuseRule;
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
/// Whether the item may go into the next free one of these slots, with the main piece first. Empty slots do not count,
/// wherever they are.
bool IsAllowInRule(const BaseItem& candidate, const EquipmentFuseRule& rule, const ItemList& slots);

/// The recipe for such a main piece; null also at the top of the rarity ladder, whatever the recipes say.
const EquipmentFuseRule* GetRecipe(ItemFuseRule recipes, const FusePiece& main);
bool HasNextStep(const FusePiece& main);

/// Raises the item a step of the rarity ladder. Does nothing at the top.
void FuseItem(const FuseKind& kind, BaseItem& item);
/// Raises `main` as `FuseItem` does. It uses up the materials, and takes the place of any that was worn.
void Fuse(const FuseKind& kind, BaseItem& main, const ItemList& materials, QuestManager& questManager);

/// Fuses every group of copies that a quick recipe takes. Gives the raised items.
ItemList QuickFuse(const FuseKind& kind, QuestManager& questManager);
/// Whether there is such a group.
bool HasQuickFuse(const FuseKind& kind);

}  // namespace EquipmentFuseExtension
