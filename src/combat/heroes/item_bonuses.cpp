/*
 * Decides how a bonus enters a hero's stats, by the operation of its preset; the other overloads
 * all end in the first Attach().
 */
#include "combat/heroes/item_bonuses.h"

#include "combat/attributes/agent_attributes.h"
#include "config/attributes/attribute_presets.h"
#include "domain/items/affixed_item.h"

namespace ItemBonuses {

void Attach(IAgentAttributes& stats, ModifierPtr modifier) {
  if (modifier->dataPreset->operation == MathOperation::AddPercent) {
    stats.AttachBaseModifier(std::move(modifier), true);
  } else {
    stats.AttachModifier(std::move(modifier), true);
  }
}

void Attach(IAgentAttributes& stats, ModifierPresetPtr preset, ModifierSource source) {
  auto modifier = std::make_shared<AttributeModifierRuntime>(std::move(preset), -1);
  modifier->source = std::move(source);
  Attach(stats, std::move(modifier));
}

void AttachAffixes(IAgentAttributes& stats, const AffixedItem& item, std::optional<ItemRarity> upTo) {
  for (const RarityAffixPreset& affix : item.RarityAffixes()) {
    // Rarities are compared by their order, and the limit itself is included: an affix is skipped
    // only if it ranks above the limit.
    if (upTo && *upTo < affix.rarity) continue;
    const auto preset = affix.ModifierPresetClone();
    if (preset && preset->changeBaseEquipment == 0) Attach(stats, preset, &item);
  }
}

}  // namespace ItemBonuses
