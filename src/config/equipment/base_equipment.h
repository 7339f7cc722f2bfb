#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "config/attributes/attribute_presets.h"
#include "config/enums/equipment_types.h"
#include "config/equipment/perk.h"
#include "config/equipment/rarity_affix.h"
#include "foundation/inventory/item_definition.h"

/// The definition of a piece of equipment. Its main stat's amount comes from `EquipmentUpgradeConfig`.
class BaseEquipment : public ItemDefinition {
 public:
  /// One entry at level 1 for each of `perks`; an empty one stays empty.
  std::vector<std::optional<PerkRuntime>> GetPerks() const;

  int isActive = 1;  // 0 is retired: the inventory replaces such items
  WeaponType weaponType = WeaponType::None;
  std::shared_ptr<AttributeModifierPreset> MainAttribute;
  std::vector<std::shared_ptr<AttributeModifierPreset>> attributeModifierPresets;
  std::vector<EntityRef<Perk>> perks;
  std::vector<RarityAffixPreset> rarityAffixesPresets;
  bool is_localize_perk = false;
  FIELDS(BaseEquipment, isActive, weaponType, MainAttribute, attributeModifierPresets, perks, rarityAffixesPresets,
         is_localize_perk)
};
