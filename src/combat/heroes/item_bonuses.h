#pragma once

#include <optional>

#include "combat/attributes/attribute_modifier.h"
#include "config/enums/item_types.h"

class AffixedItem;

/// How gear, runes, artifacts and skill nodes enter a hero's stats.
namespace ItemBonuses {

/// A percentage acts on the base value, and anything else on top of it. No health is granted.
void Attach(IAgentAttributes& stats, ModifierPtr modifier);
void Attach(IAgentAttributes& stats, ModifierPresetPtr preset, ModifierSource source);
/// Attaches the item's affixes up to a rarity, or all. One that changes the item's main stat is in that already.
void AttachAffixes(IAgentAttributes& stats, const AffixedItem& item, std::optional<ItemRarity> upTo);

}  // namespace ItemBonuses
