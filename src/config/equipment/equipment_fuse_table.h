#pragma once

#include <vector>

#include "config/core/table.h"
#include "config/enums/equipment_types.h"
#include "config/enums/item_types.h"

/// How a material relates to the main piece: not at all, by its slot or rune shape, or as the very same item.
ENUM(EquipemntFuseSlotType, Any, Same, Copy)

/// Whose recipes are meant: those of equipment or those of runes.
ENUM(ItemFuseRule, Accessory, Rune)

/// What one slot of a recipe must hold.
struct EquipmentFuseRulePart {
  EquipemntFuseSlotType slotType = EquipemntFuseSlotType::Any;
  ItemRarity slotInclude = ItemRarity::Common;
  int slot_star = 0;
  FIELDS(EquipmentFuseRulePart, slotType, slotInclude, slot_star)
};

/// A recipe that raises its main piece to `target` and `star`.
struct EquipmentFuseRule {
  int active = 0;
  ItemRarity target = ItemRarity::Common;
  int star = 0;
  std::vector<EquipmentFuseRulePart> rules;  // the main piece, then the materials
  FIELDS(EquipmentFuseRule, active, target, star, rules)
};

/// A step that quick fuse takes without asking.
struct EquipmentQuickFuseRule {
  ItemRarity fromTarget = ItemRarity::Common;
  int fromStar = 0;
  ItemRarity toTarget = ItemRarity::Common;
  int toStar = 0;
  FIELDS(EquipmentQuickFuseRule, fromTarget, fromStar, toTarget, toStar)
};

/// The fuse recipes of equipment and of runes.
class EquipmentFuseRuleScriptableObject : public BaseDatabaseScriptableObject {
 public:
  /// The first active recipe for such a main piece.
  const EquipmentFuseRule* GetRule(ItemFuseRule type, ItemRarity firstItem, int starItem) const;
  std::vector<const EquipmentFuseRule*> GetAllRule(ItemFuseRule type, ItemRarity rarity, int star) const;
  /// The recipes, active or not, that have no slot of those types.
  std::vector<const EquipmentFuseRule*> GetRulesExcept(ItemFuseRule type,
                                                       const std::vector<EquipemntFuseSlotType>& exceptType) const;
  void CheckRules(TableRules& check) const override;

  std::vector<EquipmentFuseRule> rules;
  std::vector<EquipmentQuickFuseRule> quickFuseRules;
  std::vector<EquipmentFuseRule> runeRules;
  std::vector<EquipmentQuickFuseRule> quickRuneFuseRules;
  FIELDS(EquipmentFuseRuleScriptableObject, rules, quickFuseRules, runeRules, quickRuneFuseRules)

 private:
  const std::vector<EquipmentFuseRule>& RecipesOf(ItemFuseRule type) const {
    return type == ItemFuseRule::Rune ? runeRules : rules;
  }
};

struct EquipmentFuseRarity {
  ItemRarity itemRarity = ItemRarity::Common;
  float value = 0;
  FIELDS(EquipmentFuseRarity, itemRarity, value)
};

struct EquipmentFuseItemConfig {
  EquipmentType equipmentType = EquipmentType::Weapon;
  std::vector<EquipmentFuseRarity> fuseRarity;
  FIELDS(EquipmentFuseItemConfig, equipmentType, fuseRarity)
};

/// A fuse value for each slot and rarity. The boot does not load it.
class EquipmentFuseConfig : public BaseDatabaseScriptableObject {
 public:
  std::vector<EquipmentFuseItemConfig> FuseItems;
  FIELDS(EquipmentFuseConfig, FuseItems)
};
