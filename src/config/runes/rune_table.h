#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/attributes/attribute_presets.h"
#include "config/core/table.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/equipment/rarity_affix.h"
#include "platform/assets/string_tables.h"

/// A rune's shape, which decides the sockets that take it.
ENUM(ERune, Hexagon, Circle, Square)

namespace ERuneExtensions {

/// How many sockets of the shape there are.
int GetMaxSlot(ERune shape);

}  // namespace ERuneExtensions

/// The definition of a rune.
struct RuneData {
  std::string GetLocalizeStringTitle() const { return title.Text(); }
  std::string GetLocalizeStringDescription() const { return description.Text(); }

  int RuneId = 0;
  ERune RuneType = ERune::Hexagon;
  std::vector<std::shared_ptr<AttributeModifierPreset>> BaseAttributeIds;  // their amounts come from the stat rows
  std::vector<RarityAffixPreset> RarityAffixIds;
  LocalizedString title;
  LocalizedString description;
  FIELDS(RuneData, RuneId, RuneType, BaseAttributeIds, RarityAffixIds, title, description)
};

struct RuneBaseStatRarity : EquipmentStatRarity {
  int index = 0;  // which of the rune's base attributes
  FIELDS(RuneBaseStatRarity, index)
};

struct RuneBaseStatConfig {
  ERune runeType = ERune::Hexagon;
  std::vector<RuneBaseStatRarity> config;
  FIELDS(RuneBaseStatConfig, runeType, config)
};

/// The runes, and the base stats of each shape.
class RunesScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  const ::RuneData* GetRune(int id) const { return runesById.Find(id); }
  const RuneBaseStatRarity* GetRuneStatRarity(ERune runeType, ItemRarity rarity, int star, int index) const;
  /// Throws for a shape without runes.
  const ::RuneData& GetRandomRune(ERune runeType) const;
  void CheckRules(TableRules& rules) const override;

  std::vector<::RuneData> RuneData;
  std::vector<RuneBaseStatConfig> RuneStat;
  FIELDS(RunesScriptableObject, RuneData, RuneStat)

 private:
  RowIndex<int, ::RuneData> runesById{Duplicates::KeepFirst};
  std::map<ERune, std::vector<const ::RuneData*>> runesByShape;
};
