#include "meta/workshop/equipment_fuse_extension.h"

#include <algorithm>

#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_fuse_table.h"
#include "config/equipment/equipment_recycle_table.h"
#include "config/runes/rune_table.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "ui/framework/utils/item_rules.h"

FusePiece::FusePiece(const BaseItem& item) : dbKey(item.DbKey) {
  const auto set = [this](Family what, int of, ItemRarity itemRarity, int itemStar) {
    family = what;
    kind = of;
    rarity = itemRarity;
    star = itemStar;
  };
  if (const auto* equipment = dynamic_cast<const ItemState*>(&item)) {
    if (const auto config = equipment->Config()) {
      set(Family::Equipment, static_cast<int>(config->equipmentType), equipment->rarity, equipment->star);
    }
  } else if (const auto* rune = dynamic_cast<const RuneState*>(&item)) {
    if (const RuneData* config = rune->Config()) {
      set(Family::Rune, static_cast<int>(config->RuneType), rune->rarity, rune->star);
    }
  } else if (item.ItemType == ItemType::Kit) {
    set(Family::Kit, item.DbKey, ItemRarity{item.BranchType}, item.Promote);
  }
}

namespace EquipmentFuseExtension {
namespace {

bool IsRelated(EquipemntFuseSlotType slot, const FusePiece& candidate, const FusePiece& main) {
  switch (slot) {
    case EquipemntFuseSlotType::Any:
      return true;
    case EquipemntFuseSlotType::Same:
      return candidate.kind == main.kind;
    case EquipemntFuseSlotType::Copy:
      return candidate.dbKey == main.dbKey;
  }
  return false;
}

}  // namespace

bool IsAllowInRule(const FusePiece& candidate, const EquipmentFuseRule& rule, const FusePiece& main, int filled) {
  const bool isKit = candidate.family == FusePiece::Family::Kit && main.family == FusePiece::Family::Equipment;
  if (candidate.family == FusePiece::Family::None || (candidate.family != main.family && !isKit)) return false;
  for (size_t slot = filled; slot < rule.rules.size(); ++slot) {
    const EquipmentFuseRulePart& part = rule.rules[slot];
    if (part.slotInclude != candidate.rarity || part.slot_star != candidate.star) continue;
    // The first slot of its grade decides for a kit, whatever that slot's type.
    if (isKit) {
      return std::ranges::count(Utils::ParseEquipmentCategoryToKitCategory(EquipmentType{main.kind}),
                                KitCategory{candidate.kind}) > 0;
    }
    if (IsRelated(part.slotType, candidate, main)) return true;
  }
  return false;
}

bool IsAllowInRule(const BaseItem& candidate, const EquipmentFuseRule& rule, const ItemList& slots) {
  const auto filled = std::ranges::count_if(slots, [](const ItemPtr& item) { return item != nullptr; });
  return !slots.empty() && slots[0] && IsAllowInRule(candidate, rule, *slots[0], static_cast<int>(filled));
}

}  // namespace EquipmentFuseExtension
