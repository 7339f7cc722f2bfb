/*
 * Treats the rows as a ladder in which a step's neighbours in the list are its next and previous
 * steps. Lookups go through `IndexOf`, whose result for a missing step is the row count, and each
 * caller turns that into its own fallback. This works only while the rows are sorted and unique,
 * which `CheckRules` requires.
 */
#include "config/equipment/equipment_rarity_table.h"

#include <algorithm>

#include "config/core/table_rules.h"
#include "foundation/logging/debug.h"

REGISTER_TYPE(EquipmentRarityDataScriptableObject)

ItemRarity EquipmentRarityData::Rarity() const {
  // The text must match exactly, in case as well, and a number must be written without leading
  // zeros.
  for (const ItemRarity member : EnumValues<ItemRarity>()) {
    if (rarity == EnumName(member) || rarity == std::to_string(static_cast<int>(member))) return member;
  }
  throw std::invalid_argument(fmt::format("\"{}\" is no rarity", rarity));
}

EquipmentRarityData EquipmentRarityDataScriptableObject::Get(ItemRarity rarity, int star) const {
  if (rarityDatas.empty()) return {};
  // With 10 rows a missing step has index 10, which is cut to 9, the top.
  return rarityDatas[std::min(IndexOf(rarity, star), rarityDatas.size() - 1)];
}

const EquipmentRarityData* EquipmentRarityDataScriptableObject::GetNext(ItemRarity rarity, int star) const {
  const size_t next = IndexOf(rarity, star) + 1;
  if (next < rarityDatas.size()) return &rarityDatas[next];
  Debug::Log("Max Rarity");
  return nullptr;
}

EquipmentRarityData EquipmentRarityDataScriptableObject::GetPrevious(ItemRarity rarity, int star) const {
  const size_t index = IndexOf(rarity, star);
  // A missing step has the row count as its index, so this returns the last row. The empty row
  // returned at the bottom makes `Rarity()` throw.
  if (index > 0) return rarityDatas[index - 1];
  Debug::Log("Min Rarity");
  return {};
}

size_t EquipmentRarityDataScriptableObject::IndexOf(ItemRarity rarity, int star) const {
  // `Rarity()` throws on an unreadable row, so such a row breaks the search for any step behind
  // it.
  const auto isStep = [&](const EquipmentRarityData& step) { return step.Rarity() == rarity && step.star == star; };
  return std::ranges::find_if(rarityDatas, isStep) - rarityDatas.begin();
}

void EquipmentRarityDataScriptableObject::CheckRules(TableRules& rules) const {
  const auto stepOf = [](const EquipmentRarityData& step) { return std::pair(step.Rarity(), step.star); };
  rules.Unique("rarityDatas", rarityDatas, stepOf);
  // Pairs compare by rarity first, then by star. Equal neighbours pass as sorted, so uniqueness
  // needs its own check.
  rules.Require(std::ranges::is_sorted(rarityDatas, {}, stepOf), "the ladder is out of order");
  for (const ItemRarity rarity : EnumValues<ItemRarity>()) {
    rules.Require(Contains(rarity, 0), "the ladder lacks {}", rarity);
  }
}
