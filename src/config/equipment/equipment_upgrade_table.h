#pragma once

#include <vector>

#include "config/core/base_item.h"
#include "config/core/table.h"
#include "config/enums/equipment_types.h"

/// The price of one level of an equipment slot.
struct EquipmentLevelUpItem {
  ItemPtr GetGold() const { return MakeItem(ItemType::Coin, gold); }
  ItemPtr GetEquipmentShard(int equipmentType) const {
    return MakeItem(ItemType::EquipmentShard, shard, equipmentType);
  }
  ItemList GetItemSpent(int equipmentType) const { return {GetGold(), GetEquipmentShard(equipmentType)}; }

  int gold = 0;
  int shard = 0;
  FIELDS(EquipmentLevelUpItem, gold, shard)
};

/// A stat's value on one step of the rarity ladder.
struct EquipmentStatRarity {
  ItemRarity rarity = ItemRarity::Common;
  int star = 0;
  int value = 0;
  FIELDS(EquipmentStatRarity, rarity, star, value)
};

struct EquipmentStat {
  EquipmentType equipmentType = EquipmentType::Weapon;
  std::vector<EquipmentStatRarity> value;
  FIELDS(EquipmentStat, equipmentType, value)
};

struct EquipmentStatTier {
  ItemTier tier = ItemTier::A;
  std::vector<EquipmentStat> equipment;
  FIELDS(EquipmentStatTier, tier, equipment)
};

/// The main stats of equipment, and what the levels of a slot cost.
class EquipmentUpgradeConfig : public BaseDatabaseScriptableObject {
 public:
  /// A step without stats gives zeros, and a tier without an entry throws. `GetStatPerLevel` does the same.
  EquipmentStatRarity GetBaseStat(ItemTier tier, EquipmentType type, ItemRarity rarity, int star) const;
  EquipmentStatRarity GetStatPerLevel(ItemTier tier, EquipmentType type, ItemRarity rarity, int star) const;
  /// The refund for an item that was raised to `level` when levels still belonged to items.
  ItemList ConvertItem(int equipmentType, int level) const;
  /// Also covers the equipment definitions, whose stats these rows are.
  void CheckRules(TableRules& rules) const override;

  std::vector<EquipmentLevelUpItem> levelUpItems;  // by the slot's current level
  std::vector<EquipmentLevelUpItem> levelUpItemsOld;
  std::vector<EquipmentStatTier> baseStatTier;
  std::vector<EquipmentStatTier> statPerLevelTier;
  FIELDS(EquipmentUpgradeConfig, levelUpItems, levelUpItemsOld, baseStatTier, statPerLevelTier)
};
