/*
 * Answers whether the player's equipment or runes can be fused, without changing anything. Each
 * question first grades the inventory into a Materials list, then tries candidate main pieces
 * against the recipes for their rarity and star. The list is built once per question and thrown
 * away afterwards, so it cannot go stale between calls.
 */
#include "meta/workshop/fuse_checks.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_fuse_table.h"
#include "config/runes/rune_table.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "meta/workshop/equipment_fuse_extension.h"

namespace {

/// What the player could put into a recipe, graded once for all the tests of one question.
class Materials {
 public:
  explicit Materials(const InventoryRoammingData& inventory) : type(ItemFuseRule::Accessory) {
    for (const auto& item : inventory.Items) Add(*item, 1);
    // A stack of kits is a single entry with its quantity as the count, while each piece of
    // equipment is an entry of its own.
    for (const auto& kit : inventory.EquipmentKit) Add(*kit, kit->Quantity);
  }
  explicit Materials(const RuneInventoryRoammingData& runes) : type(ItemFuseRule::Rune) {
    for (const auto& rune : runes.Items) Add(*rune, 1);
  }

  bool CanFuse(const BaseItem& item) const {
    const FusePiece main(item);
    return EquipmentFuseExtension::HasNextStep(main) &&
           std::ranges::any_of(
               ConfigUtils::GetDatabase<EquipmentFuseRuleScriptableObject>()->GetAllRule(type, main.rarity, main.star),
               [&](const EquipmentFuseRule* rule) { return CanFill(*rule, item, main); });
  }

 private:
  // The pointer is borrowed from the inventory and serves to recognise the main piece, so the
  // inventory must not change while the list is in use.
  struct Material {
    const BaseItem* item;
    FusePiece piece;
    int64_t count;
  };

  void Add(const BaseItem& item, int64_t count) { materials.push_back({&item, item, count}); }

  bool CanFill(const EquipmentFuseRule& rule, const BaseItem& item, const FusePiece& main) const {
    const int slots = static_cast<int>(rule.rules.size());
    // The main piece already takes the first slot. In a recipe of three parts, a fitting stack of
    // five kits raises this from 1 to 3, and two kits are enough.
    int filled = 1;
    for (const Material& material : materials) {
      // Compared by address: an item cannot be its own material, but another copy of it can.
      if (material.item == &item) continue;
      for (int64_t left = material.count; left > 0 && filled < slots; --left) {
        // A refusal leaves the filled count as it was, so further units of the same stack would be
        // refused too.
        if (!EquipmentFuseExtension::IsAllowInRule(material.piece, rule, main, filled)) break;
        ++filled;
      }
      if (filled >= slots) return true;
    }
    return false;
  }

  ItemFuseRule type;
  std::vector<Material> materials;
};

InventoryRoammingData& Equipment() { return *PlayerData::Manager().InventoryRoammingData; }
RuneInventoryRoammingData& Runes() { return *PlayerData::Manager().RuneInventoryRoammingData; }

bool CanFuseAny(const auto& inventory) {
  const Materials materials(inventory);
  return std::ranges::any_of(inventory.Items, [&](const auto& item) { return materials.CanFuse(*item); });
}

template <class Fusable>
bool ListFusable(const auto& inventory, std::vector<Fusable>& list, auto typeOf) {
  const Materials materials(inventory);
  list.clear();
  for (const auto& item : inventory.Items) {
    if (materials.CanFuse(*item)) list.push_back({typeOf(*item), item->rarity});
  }
  return !list.empty();
}

}  // namespace

// Grades the whole inventory for a single item. To test many, GetFusableItems does that work once.
bool Utils::HasFuseItem(const ItemState& item) { return Materials(Equipment()).CanFuse(item); }
bool Utils::HasFuseItemRune(const RuneState& rune) { return Materials(Runes()).CanFuse(rune); }

std::vector<std::shared_ptr<ItemState>> Utils::GetFusableItems() {
  const Materials materials(Equipment());
  std::vector<std::shared_ptr<ItemState>> found;
  std::ranges::copy_if(Equipment().Items, std::back_inserter(found),
                       [&](const auto& item) { return materials.CanFuse(*item); });
  return found;
}

bool Utils::HasFuse() { return CanFuseAny(Equipment()); }
bool Utils::HasFuseRune() { return CanFuseAny(Runes()); }

bool Utils::HasFuse(std::vector<EquipmentTypeFusable>& rarity) {
  return ListFusable(Equipment(), rarity, [](const ItemState& item) { return item.Definition().equipmentType; });
}

bool Utils::HasFuseRune(std::vector<RuneTypeFusable>& rarity) {
  return ListFusable(Runes(), rarity, [](const RuneState& rune) { return rune.Definition().RuneType; });
}
