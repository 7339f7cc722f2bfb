#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "config/core/small_records.h"
#include "config/core/table.h"
#include "config/enums/item_types.h"
#include "platform/data/stable_list.h"

/// The numbers of a passive at one rarity.
struct PassiveRarityConfig {
  /// 0 when there is no value of that name.
  float GetValue(std::string_view name) const { return GetCustomValue(config, name); }
  /// Title and description have their key as "table/key".
  std::string GetTitle() const;
  std::string GetDescription() const;

  ItemRarity rarity = ItemRarity::Common;
  std::vector<ConfigCustom> config;
  std::string localized_desc;
  std::string localized_title;
  FIELDS(PassiveRarityConfig, rarity, config, localized_desc, localized_title)
};

/// An empty entry when the rarity has none. With `isCreated` the list keeps it.
PassiveRarityConfig EntryOf(const StableList<PassiveRarityConfig>& entries, ItemRarity rarity);
PassiveRarityConfig EntryOf(StableList<PassiveRarityConfig>& entries, ItemRarity rarity, bool isCreated);

/// A behaviour that gear brings into battle, and its numbers by rarity.
struct PassivePreset {
  PassiveRarityConfig GetRarity(ItemRarity rarity) const { return EntryOf(config, rarity); }
  PassiveRarityConfig GetRarity(ItemRarity rarity, bool isCreated) { return EntryOf(config, rarity, isCreated); }
  /// Reads the entry's `localized_desc` as a key of the "passive" table.
  std::string GetDescription(ItemRarity rarity) const;

  int id = 0;
  std::string prefab_path;  // the template of the behaviour
  StableList<PassiveRarityConfig> config;
  std::string title;
  std::string name;
  FIELDS(PassivePreset, id, prefab_path, config, title, name)
};

/// The passives of equipment and of runes.
class PassivePresetScriptableObject : public BaseDatabaseScriptableObject {
 public:
  /// Looks among the equipment passives first.
  const PassivePreset* Get(int id) const;
  void CheckRules(TableRules& rules) const override;

  std::vector<PassivePreset> passivePreset;
  std::vector<PassivePreset> runePreset;
  FIELDS(PassivePresetScriptableObject, passivePreset, runePreset)
};
