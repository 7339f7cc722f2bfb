/*
 * Answers what main stat a piece of equipment has at a rarity step, and what an item's old levels
 * are worth as a refund. Base stats and stats per level sit in two tables of the same shape, so
 * `FindStat` serves both. `CheckRules` runs every equipment definition against every step of the
 * rarity ladder through the public getters, so it sees the values that callers will get.
 */
#include "config/equipment/equipment_upgrade_table.h"

#include "config/core/config_constants.h"
#include "config/core/table_rules.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_rarity_table.h"

REGISTER_TYPE(EquipmentUpgradeConfig)

namespace {

// Levels start at 0, so the tables need a row for 0 as well as for the highest level.
constexpr size_t kLevelCount = ConfigConstants::MaxLevelEquipment + 1;

EquipmentStatRarity FindStat(const std::vector<EquipmentStatTier>& tiers, ItemTier tier, EquipmentType type,
                             ItemRarity rarity, int star) {
  for (const EquipmentStat& stat : RequireRow(tiers, &EquipmentStatTier::tier, tier).equipment) {
    // The search goes on after a type without the wanted step, so a type's rows may be split over
    // several entries.
    if (stat.equipmentType != type) continue;
    for (const EquipmentStatRarity& row : stat.value) {
      if (row.rarity == rarity && row.star == star) return row;
    }
  }
  return {};
}

}  // namespace

EquipmentStatRarity EquipmentUpgradeConfig::GetBaseStat(ItemTier tier, EquipmentType type, ItemRarity rarity,
                                                        int star) const {
  return FindStat(baseStatTier, tier, type, rarity, star);
}

EquipmentStatRarity EquipmentUpgradeConfig::GetStatPerLevel(ItemTier tier, EquipmentType type, ItemRarity rarity,
                                                            int star) const {
  return FindStat(statPerLevelTier, tier, type, rarity, star);
}

ItemList EquipmentUpgradeConfig::ConvertItem(int equipmentType, int level) const {
  // An item that was never raised gives an empty list, not stacks of zero.
  if (level <= 0) return {};
  EquipmentLevelUpItem total;
  // Row `step` is the price of going from `step` to `step + 1`, so level 3 adds up rows 0, 1 and
  // 2. A level beyond the table makes `at` throw.
  for (int step = 0; step < level; ++step) {
    total.gold += levelUpItemsOld.at(step).gold;
    total.shard += levelUpItemsOld.at(step).shard;
  }
  return total.GetItemSpent(equipmentType);
}

void EquipmentUpgradeConfig::CheckRules(TableRules& rules) const {
  rules.Covers("levelUpItems", levelUpItems, kLevelCount);
  rules.Covers("levelUpItemsOld", levelUpItemsOld, kLevelCount);
  for (const int key : ConfigConstants::DefaultEquipment) {
    rules.Require(DataLab::Get<BaseEquipment>(key) != nullptr, "equipment {} is missing", key);
  }

  for (const auto& item : DataLab::GetAll<BaseEquipment>()) {
    const std::string name = fmt::format("equipment {}", item->DbKey());
    rules.Require(item->MainAttribute != nullptr, "{} has no main stat", name);
    // Holds in both directions: a weapon needs a weapon type, and anything else must have `None`.
    rules.Require((item->equipmentType == EquipmentType::Weapon) == (item->weaponType != WeaponType::None),
                  "{} goes in the {} slot but has the weapon type {}", name, item->equipmentType, item->weaponType);
    CheckAffixes(name, item->rarityAffixesPresets, rules);
    for (const EquipmentRarityData& step : GetDatabase<EquipmentRarityDataScriptableObject>()->rarityDatas) {
      // A missing row reads as 0, so this one test catches both a gap in the table and a zero
      // entry.
      rules.Require(GetBaseStat(item->tier, item->equipmentType, step.Rarity(), step.star).value > 0 &&
                        GetStatPerLevel(item->tier, item->equipmentType, step.Rarity(), step.star).value > 0,
                    "{} has no stats at {} {}", name, step.rarity, step.star);
    }
  }
}
