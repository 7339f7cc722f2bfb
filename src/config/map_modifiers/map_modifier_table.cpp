/*
 * Writes the player's text for map modifiers and puts both kinds, plain stat changes and those
 * with a behaviour, under one index by id. Init fills that index, and RequireMapModifier reads it
 * on behalf of other tables.
 */
#include "config/map_modifiers/map_modifier_table.h"

#include <cmath>

#include "config/core/localize_utils.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(MapModifierScriptableObject)

namespace {

constexpr std::string_view kValueColor = "4EC734";

}  // namespace

std::string MapBuffAttributeConfig::GetLocalize() const {
  const std::string name = LocalizeUtils::GetAttribute(buffConfig.attribute);
  // A stat that is not a percentage by nature still shows as one when the operation adds percent.
  const bool isPercent = AttributeExtensions::IsAttributePercent(buffConfig.attribute) ||
                         buffConfig.operation == MathOperation::AddPercent;
  // The sign is dropped because the choice of text carries it: -15 hands 15 to GetStatBonusMinus.
  // A value of 0 takes the minus text too.
  const std::string amount = ToText(std::abs(buffConfig.value));
  return buffConfig.value > 0 ? LocalizeUtils::GetStatBonus(name, amount, isPercent, kValueColor)
                              : LocalizeUtils::GetStatBonusMinus(name, amount, isPercent, kValueColor);
}

std::string MapBuffModConfig::GetLocalize() const {
  return LocalizeUtils::GetLocalize(mapmodlcl, localize, GetLocalizedParams(buffConfig));
}

void MapModifierScriptableObject::Init() {
  byId.Build(AttributeBuff, &BaseMapModConfig::id);
  // Both lists share one index that rejects duplicates, so an id must be unique across the two.
  byId.AddAll(ModBuff, &BaseMapModConfig::id);
}

void MapModifierScriptableObject::CheckRules(TableRules& rules) const {
  for (const MapBuffAttributeConfig& buff : AttributeBuff) {
    rules.Require(!LocalizeUtils::GetAttribute(buff.buffConfig.attribute).empty(), "the stat of {} has no name",
                  buff.id);
  }
  for (const MapBuffModConfig& mod : ModBuff) rules.Text(MapBuffModConfig::mapmodlcl, mod.localize);
}

void RequireMapModifier(const std::string& id, TableRules& rules) {
  const auto modifiers = BaseDatabaseScriptableObject::GetDatabase<MapModifierScriptableObject>();
  rules.Require(modifiers->GetMapModConfig(id), "there is no map modifier {}", id);
}
