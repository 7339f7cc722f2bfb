/*
 * Builds the rich text that describes an item and sets a definition's starting values. The texts
 * go through the virtual getters, so a subclass that overrides the colour or the simple
 * description changes them too.
 */
#include "foundation/inventory/item_definition.h"

#include "platform/text/format.h"

REGISTER_TYPE(SlotRestriction)

Color ItemDefinition::GetRarityColor() const { return ItemRarityColors::RarityColors.at(static_cast<size_t>(rarity)); }

std::string ItemDefinition::GetUiTitle() const {
  return Format("<color=#{0}>{1}</color>", GetRarityColor().ToHexRgb(), title);
}

std::string ItemDefinition::GetDescriptionComplex() const {
  const std::string kind = restriction ? restriction->title : "Generic Item";
  // The dollar sign is literal: a value of 25 ends in $25.
  return Format("{0}\n<color=white>{1}</color>\n<color=white> ${2}</color>", GetDescriptionSimple(), kind, value);
}

void ItemDefinition::Reset() {
  DataEntity::Reset();
  description = "Upon further examination, you find the cryptic words 'Lorum ipsum'.";
  rarity = ItemRarity::Common;
  restriction = {};
  icon.clear();
  maxStackSize = 1;
  value = 1;
}
