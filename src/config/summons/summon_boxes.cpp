/*
 * Holds the weighted draws of the summon menus: each method hands the rows and a weight to DrawRow
 * and returns the row drawn. Bonuses and exclusions change only the weights of that draw, not the
 * stored rates.
 */
#include "config/summons/summon_boxes.h"

#include "config/core/row_queries.h"
#include "foundation/logging/debug.h"
#include "platform/text/format.h"

// The upper end of the range is excluded, hence the 1: amounts of 2 to 4 can give 2, 3 or 4.
int64_t GachaTypeConfig::RandomQuantity() const { return Random::Range(minAmount, maxAmount + 1); }

const GachaTypeConfig& GachaBoxMenuConfig::GetRandom() const { return DrawRow(gachaTypes, &GachaTypeConfig::rate); }

const GachaTypeConfig& GachaBoxMenuConfig::GetRandom(int indexExclude) const {
  return DrawRow(gachaTypes, [&](const GachaTypeConfig& drop) {
    // The row's address gives its position. An index outside the list, such as -1, excludes
    // nothing.
    return &drop - gachaTypes.data() == indexExclude ? 0 : drop.rate;
  });
}

const GachaTypeConfig& GachaBoxMenuConfig::GetRandomHeroNormal(float bonus5, float bonus10, bool isShowLog) const {
  const auto weightOf = [&](const GachaTypeConfig& drop) {
    // The bonus is added, not multiplied: a rate of 3 with a bonus of 2 weighs 5.
    if (drop.minAmount == 10) return drop.rate + bonus10;
    return drop.minAmount == 5 ? drop.rate + bonus5 : drop.rate;
  };
  if (isShowLog) {
    std::string line = "GetRandomHeroNormal: ";
    for (const GachaTypeConfig& drop : gachaTypes) line += Format("{0}:{1} ", drop.minAmount, weightOf(drop));
    Debug::Log(line);
  }
  return DrawRow(gachaTypes, weightOf);
}

const EquipmentRarityConfig& BoxEquipmentRarityConfig::GetRandomRarity() const {
  return DrawRow(raritys, &EquipmentRarityConfig::rate);
}

const EquipmentRarityConfig& BoxEquipmentRarityConfig::GetRandomRarity(ItemRarity rarity) const {
  return DrawRow(raritys, [&](const EquipmentRarityConfig& row) { return row.itemRarity == rarity ? row.rate : 0; });
}

const GachaTierRarityConfig& GachaBoxPityRarityConfig::GetRandom() const {
  return DrawRow(configs, &GachaTierRarityConfig::Rate);
}
