/*
 * Finds passives by id and rarity, builds their texts, and checks their data. A preset holds one
 * entry per rarity, and an entry holds named values plus the keys of its texts. For a description,
 * the entry's values are copied, converted for display by `Numbers` and put into the localized
 * text; the stored values stay as they are. Equipment passives and rune passives are separate
 * lists that share one id space, which `Get` relies on and `CheckRules` enforces.
 */
#include "config/equipment/passive_preset_table.h"

#include <algorithm>

#include "config/attributes/hero_speed.h"
#include "config/core/localize_utils.h"
#include "config/core/row_queries.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(PassivePresetScriptableObject)

namespace {

/// What the passives read. A misspelt name would silently read as 0.
constexpr std::string_view kValueNames[] = {"bonus_attack",
                                            "boon_id",
                                            "chance_explode",
                                            "cirt_chance_bonus",
                                            "crit_dmg",
                                            "damage",
                                            "damage_bonus",
                                            "damage_boss",
                                            "damage_explode",
                                            "damage_increase",
                                            "def_percent",
                                            "dodge_rate",
                                            "duration",
                                            "effect_duration",
                                            "exp_bonus",
                                            "freeze",
                                            "heal",
                                            "heal_percent",
                                            "health",
                                            "hit_threshold",
                                            "hp",
                                            "hp_thresold",
                                            "level",
                                            "lightning_damage",
                                            "max_stack",
                                            "move_speed",
                                            "move_speed_bonus",
                                            "number",
                                            "rate",
                                            "revive",
                                            "scale",
                                            "speed",
                                            "time_cooldown",
                                            "damage_crit",
                                            "damage_interval",
                                            "dmg_boss",
                                            "dmg_melee",
                                            "elementalbonus",
                                            "hero_level",
                                            "increase_crit_rate_1",
                                            "increase_crit_rate_2",
                                            "number_block",
                                            "number_hit",
                                            "radius",
                                            "rage_increase"};

// Rarities must be unique within a preset because `EntryOf` looks an entry up by rarity alone, so
// a second entry for the same one could not be told apart.
void CheckPreset(const PassivePreset& preset, TableRules& rules) {
  rules.Unique(fmt::format("passive {}", preset.id), preset.config, &PassiveRarityConfig::rarity);
  for (const PassiveRarityConfig& entry : preset.config) {
    for (const ConfigCustom& value : entry.config) {
      // A passive that reads a new value needs its name added to `kValueNames`, or this check
      // rejects the table.
      rules.Require(std::ranges::count(kValueNames, value.config_name) > 0,
                    "passive {} has the value \"{}\", which kValueNames lacks", preset.id, value.config_name);
    }
    // A slash means that the key already names its text table. Otherwise the key belongs to the
    // `passive` table: `burn` is checked as `passive/burn`, while `rune/burn` is checked as it
    // stands.
    const bool namesTable = entry.localized_desc.find('/') != std::string::npos;
    rules.Text(namesTable ? entry.localized_desc : "passive/" + entry.localized_desc);
    // The title is optional, so only one that is set must have a text.
    if (!entry.localized_title.empty()) rules.Text(entry.localized_title);
  }
}

/// For the text. A flat bonus to the move speed is told in percent, as all others are.
std::vector<std::string> Numbers(std::vector<ConfigCustom> values) {
  // `values` is the function's own copy. Converting the config itself would change the speed that
  // the passive applies, and would convert it again with each new text.
  for (ConfigCustom& value : values) {
    if (value.config_name == "move_speed_bonus") value.config_value = PercentOfHeroSpeed(value.config_value);
  }
  return GetLocalizedParams(values);
}

}  // namespace

std::string PassiveRarityConfig::GetTitle() const { return LocalizeUtils::GetLocalize(localized_title); }

// Resolves the key with `GetLocalize`, whereas `PassivePreset::GetDescription` uses `GetPassive`.
// Both fill in the same converted numbers.
std::string PassiveRarityConfig::GetDescription() const {
  return LocalizeUtils::GetLocalize(localized_desc, Numbers(config));
}

// A missing rarity gives a blank entry that still carries the rarity asked for, so callers need no
// null check but cannot tell it from a stored blank one.
PassiveRarityConfig EntryOf(const StableList<PassiveRarityConfig>& entries, ItemRarity rarity) {
  const PassiveRarityConfig* entry = FindRow(entries, &PassiveRarityConfig::rarity, rarity);
  return entry ? *entry : PassiveRarityConfig{.rarity = rarity};
}

// With `isCreated` a missing rarity is also added to the list, so the call can change the preset.
// The result is a copy either way: edits to it do not reach the stored entry.
PassiveRarityConfig EntryOf(StableList<PassiveRarityConfig>& entries, ItemRarity rarity, bool isCreated) {
  if (isCreated) FindOrAddRow(entries, &PassiveRarityConfig::rarity, rarity);
  return EntryOf(entries, rarity);
}

std::string PassivePreset::GetDescription(ItemRarity rarity) const {
  const PassiveRarityConfig entry = GetRarity(rarity);
  return LocalizeUtils::GetPassive(entry.localized_desc, Numbers(entry.config));
}

// Equipment passives are searched first, so a rune passive with the same id would never be found.
// Null when neither list has the id.
const PassivePreset* PassivePresetScriptableObject::Get(int id) const {
  const PassivePreset* preset = FindRow(passivePreset, &PassivePreset::id, id);
  return preset ? preset : FindRow(runePreset, &PassivePreset::id, id);
}

void PassivePresetScriptableObject::CheckRules(TableRules& rules) const {
  for (const auto* list : {&passivePreset, &runePreset}) {
    for (const PassivePreset& preset : *list) {
      // Compares addresses, not contents. If id 7 stands in both lists, `Get(7)` returns the
      // equipment passive, so the check fails when the loop reaches the rune one. A repeat within
      // one list fails the same way.
      rules.Require(Get(preset.id) == &preset, "there are two passives {}", preset.id);
      CheckPreset(preset, rules);
    }
  }
}
