/*
 * Answers lookups in the rune table: a rune by id, a random rune of a shape, and a shape's base
 * stat at a rarity, star and attribute index. Init must run before the first two and before the
 * checks. The lists by shape point into RuneData, so its rows must not move afterwards.
 */
#include "config/runes/rune_table.h"

#include "config/core/config_constants.h"
#include "config/core/table_rules.h"
#include "config/equipment/equipment_rarity_table.h"
#include "platform/math/random.h"

REGISTER_TYPE(RunesScriptableObject)

int ERuneExtensions::GetMaxSlot(ERune shape) {
  switch (shape) {
    case ERune::Hexagon:
      return ConfigConstants::MaxSlotHexagon;
    case ERune::Circle:
      return ConfigConstants::MaxSlotCircle;
    case ERune::Square:
      return ConfigConstants::MaxSlotSquare;
  }
  return 0;
}

void RunesScriptableObject::Init() {
  // Inside the class, RuneData alone means the vector of rows; the leading :: names the struct.
  runesById.Build(RuneData, &::RuneData::RuneId);
  // Without this, a second Init would list each rune twice and keep pointers to old rows.
  runesByShape.clear();
  for (const ::RuneData& rune : RuneData) runesByShape[rune.RuneType].push_back(&rune);
}

const RuneBaseStatRarity* RunesScriptableObject::GetRuneStatRarity(ERune runeType, ItemRarity rarity, int star,
                                                                   int index) const {
  // The search goes on after an entry of the right shape without a match, so a shape's stats may
  // be split over several entries.
  for (const RuneBaseStatConfig& stats : RuneStat) {
    if (stats.runeType != runeType) continue;
    for (const RuneBaseStatRarity& row : stats.config) {
      if (row.rarity == rarity && row.star == star && row.index == index) return &row;
    }
  }
  return nullptr;
}

const RuneData& RunesScriptableObject::GetRandomRune(ERune runeType) const {
  return *Random::Pick(runesByShape.at(runeType));
}

void RunesScriptableObject::CheckRules(TableRules& rules) const {
  rules.Unique("RuneData", RuneData, &::RuneData::RuneId);
  for (const ERune shape : EnumValues<ERune>()) {
    rules.Require(runesByShape.contains(shape), "there is no {} rune", shape);
  }
  for (const ::RuneData& rune : RuneData) {
    const std::string name = fmt::format("rune {}", rune.RuneId);
    CheckAffixes(name, rune.RarityAffixIds, rules);
    rules.Text("item", fmt::format("rune_title_{}", rune.RuneId));
    rules.Text("item", fmt::format("rune_desc_{}", rune.RuneId));
    for (const EquipmentRarityData& step : GetDatabase<EquipmentRarityDataScriptableObject>()->rarityDatas) {
      // The index is the position in BaseAttributeIds: a rune with 2 base attributes needs stats 0
      // and 1 at every rarity step.
      for (int index = 0; index < std::ssize(rune.BaseAttributeIds); ++index) {
        rules.Require(GetRuneStatRarity(rune.RuneType, step.Rarity(), step.star, index), "{} has no stat {} at {} {}",
                      name, index, step.rarity, step.star);
      }
    }
  }
}
