/*
 * Keeps an item's own copy of its definition's affix rows and sums those in force into a flat and
 * a percentage bonus, from which the item classes work out their main stats.
 */
#include "domain/items/affixed_item.h"

#include "config/attributes/attribute_presets.h"
#include "config/core/row_index.h"

const std::vector<RarityAffixPreset>& AffixedItem::RarityAffixes() const {
  static const std::vector<RarityAffixPreset> kNone;
  return _rarityAffixPreset ? *_rarityAffixPreset : kNone;
}

const RarityAffixPreset* AffixedItem::GetRarityAffix(ItemRarity rarity) const {
  return FindRow(RarityAffixes(), &RarityAffixPreset::rarity, rarity);
}

// An empty `rows` still sets the pointer, so `HasCache` holds for a definition without affixes.
// Rows once copied stay, even through a forced rebuild.
void AffixedItem::CopyAffixesIfMissing(const std::vector<RarityAffixPreset>& rows) {
  if (RarityAffixes().empty()) _rarityAffixPreset = std::make_shared<std::vector<RarityAffixPreset>>(DeepClone(rows));
}

// Affixes of lower rarities stay in force and add up: +10, 5 % and 15 % give a flat 10 and a
// percent of 0.2.
AffixedItem::StatBonus AffixedItem::SumAffixes(ItemRarity rarity, std::optional<AttributeType> target) const {
  StatBonus bonus;
  for (const RarityAffixPreset& affix : RarityAffixes()) {
    if (affix.rarity > rarity) continue;
    const auto modifier = affix.ModifierPresetClone();
    if (!modifier || modifier->changeBaseEquipment != 1 || (target && modifier->target != *target)) continue;
    if (modifier->operation == MathOperation::Add) bonus.flat += modifier->amount;
    if (modifier->operation == MathOperation::AddPercent) bonus.percent += modifier->amount / 100;
  }
  return bonus;
}
