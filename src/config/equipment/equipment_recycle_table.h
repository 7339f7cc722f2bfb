#pragma once

#include <vector>

#include "config/core/base_item.h"
#include "config/core/table.h"
#include "config/enums/equipment_types.h"

/// A stack of kits, which stand in for equipment as fuse material.
class EquipmentKitItem : public BaseItem {
 public:
  using BaseItem::BaseItem;

  KitCategory Kit() const { return static_cast<KitCategory>(DbKey); }
  ItemRarity Rarity() const { return static_cast<ItemRarity>(BranchType); }
  /// 0 for the same kind of kit, else -1. It is no ordering.
  int CompareTo(const BaseItem& other) const { return DbKey == other.DbKey && BranchType == other.BranchType ? 0 : -1; }
};

/// The kits that a recycled piece of rarity `target` gives back.
struct EquipmentRecycleRule {
  ItemRarity target = ItemRarity::Common;
  int star = 0;
  int branchType = 0;  // the kits' rarity
  int quantity = 0;
  FIELDS(EquipmentRecycleRule, target, star, branchType, quantity)
};

/// What recycling yields on each step of the rarity ladder.
class EquipmentRecycleRuleScriptableObject : public BaseDatabaseScriptableObject {
 public:
  const EquipmentRecycleRule* GetRule(ItemRarity rarity, int star) const;
  void CheckRules(TableRules& check) const override;

  std::vector<EquipmentRecycleRule> rules;
  FIELDS(EquipmentRecycleRuleScriptableObject, rules)
};
