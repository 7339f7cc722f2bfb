/*
 * Turns the ids of an affix into presets on first request and keeps each result in the affix's
 * mutable fields, so repeated calls give the same object. Modifiers and perks are cloned from
 * shared records, while a passive stays a pointer into its table. The check looks the same ids up
 * in the tables, and the order it demands is what lets a later affix replace an earlier one.
 */
#include "config/equipment/rarity_affix.h"

#include <algorithm>

#include "config/attributes/attribute_presets.h"
#include "config/core/config_utils.h"
#include "config/core/table_rules.h"
#include "config/equipment/passive_preset_table.h"
#include "config/equipment/perk.h"
#include "foundation/datalab/data_lab.h"

std::shared_ptr<AttributeModifierPreset> RarityAffixPreset::ModifierPresetClone() const {
  if (modifierPreset == -1) return nullptr;
  // Once made, the clone is shared by plain copies of this affix, since they copy the pointer.
  if (!modifier) modifier = DataLab::Require<AttributeModifierPreset>(modifierPreset)->Clone();
  return modifier;
}

const PassivePreset* RarityAffixPreset::PassivePresetClone() const {
  if (passivePreset == -1) return nullptr;
  // A failed lookup leaves the field null, so the next call searches again.
  if (!passive) passive = ConfigUtils::GetDatabase<PassivePresetScriptableObject>()->Get(passivePreset);
  return passive;
}

std::shared_ptr<Perk> RarityAffixPreset::PerkPresetClone() const {
  if (perkPreset == -1) return nullptr;
  if (!perk) perk = DataLab::Require<Perk>(perkPreset)->Clone();
  return perk;
}

bool IsReplaced(const RarityAffixPreset& affix, const std::vector<RarityAffixPreset>& affixes, ItemRarity rarity) {
  // Starts right behind `affix`, which must therefore be an element of `affixes` and not a copy.
  // Two affixes without a passive also match, as both hold -1.
  return std::any_of(&affix + 1, affixes.data() + affixes.size(), [&](const RarityAffixPreset& later) {
    return later.passivePreset == affix.passivePreset && later.rarity <= rarity;
  });
}

void CheckAffixes(std::string_view owner, const std::vector<RarityAffixPreset>& affixes, TableRules& rules) {
  // Equal rarities pass.
  rules.Require(std::ranges::is_sorted(affixes, {}, &RarityAffixPreset::rarity), "the affixes of {} are out of order",
                owner);
  const auto passives = ConfigUtils::GetDatabase<PassivePresetScriptableObject>();
  for (const RarityAffixPreset& affix : affixes) {
    rules.Require(affix.modifierPreset == -1 || DataLab::Get<AttributeModifierPreset>(affix.modifierPreset),
                  "{} names the missing modifier {}", owner, affix.modifierPreset);
    rules.Require(affix.perkPreset == -1 || DataLab::Get<Perk>(affix.perkPreset), "{} names the missing perk {}", owner,
                  affix.perkPreset);
    if (affix.passivePreset == -1) continue;
    const PassivePreset* passive = passives->Get(affix.passivePreset);
    // Only the affix's own rarity needs an entry here; higher ones are not looked at.
    rules.Require(passive && FindRow(passive->config, &PassiveRarityConfig::rarity, affix.rarity),
                  "{} names passive {}, which has no values at {}", owner, affix.passivePreset, affix.rarity);
  }
}
