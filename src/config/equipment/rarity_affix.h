#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "config/enums/item_types.h"
#include "platform/data/fields.h"

class AttributeModifierPreset;
class Perk;
class TableRules;
struct PassivePreset;

/// What equipment, a rune or an artifact gains from one rarity on. Each id is -1 for none, and its getter then gives
/// null. `DeepClone` makes an affix that has copies of its own.
struct RarityAffixPreset {
  /// The affix's own copy, made on first use.
  std::shared_ptr<AttributeModifierPreset> ModifierPresetClone() const;
  /// The table's own preset; null when it has none of that id.
  const PassivePreset* PassivePresetClone() const;
  /// The affix's own copy, made on first use.
  std::shared_ptr<Perk> PerkPresetClone() const;

  ItemRarity rarity = ItemRarity::Common;
  int modifierPreset = -1;
  int passivePreset = -1;
  int perkPreset = -1;
  FIELDS(RarityAffixPreset, rarity, modifierPreset, passivePreset, perkPreset)

 private:
  mutable std::shared_ptr<AttributeModifierPreset> modifier;
  mutable const PassivePreset* passive = nullptr;
  mutable std::shared_ptr<Perk> perk;
};

/// Whether the passive of this one of the `affixes` has no effect on an item of that rarity, because a later one grants
/// the same.
bool IsReplaced(const RarityAffixPreset& affix, const std::vector<RarityAffixPreset>& affixes, ItemRarity rarity);

/// The affixes of `owner` rise in rarity, and all that they name exists.
void CheckAffixes(std::string_view owner, const std::vector<RarityAffixPreset>& affixes, TableRules& rules);
