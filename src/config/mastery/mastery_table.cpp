/*
 * Answers what a mastery gives at a level and what the next upgrade costs, and checks the lists
 * behind those answers. GetAttribute multiplies an amount per level, while GetStat reads a value
 * listed for each level.
 */
#include "config/mastery/mastery_table.h"

#include <algorithm>

#include "config/attributes/attribute_presets.h"
#include "config/core/table_rules.h"
#include "config/tables/account_table.h"

REGISTER_TYPE(MasteryScriptableObject)

std::shared_ptr<AttributeModifierPreset> MasteryItemData::GetAttribute(int level) const {
  auto preset = AttributeModifierPreset::New();
  preset->target = target;
  preset->operation = operation;
  preset->permanence = permanence;
  // Grows evenly from nothing at level 0: an amount of 0.5 gives 2 at level 4.
  preset->amount = amount * static_cast<float>(level);
  return preset;
}

float MasteryScriptableObject::GetStat(MasteryType type, int level) const {
  // The enum value is the position in the outer list, so the rows must stand in enum order. A
  // level past the inner list throws.
  return level < 0 ? 0 : upgrades.at(static_cast<size_t>(type)).upgrades.at(level);
}

int MasteryScriptableObject::GetCost(int totalPoint) const {
  // With 3 prices, totals of 2 and 7 both read index 2. An empty list makes the index -1, and at
  // throws.
  return cost.at(std::min(totalPoint, static_cast<int>(cost.size()) - 1));
}

void MasteryScriptableObject::CheckRules(TableRules& rules) const {
  rules.Covers("points", points, GetDatabase<AccountScriptableObject>()->accountConfigDatas.size());
  rules.Numbered("points", points, &MasteryPointData::level);
  rules.Numbered("upgrades", upgrades, &MasteryUpgrade::masteryType);
  rules.Unique("levelFirstUnlock", datas, &MasteryItemData::levelFirstUnlock);
  rules.Require(FindRow(datas, &MasteryItemData::levelFirstUnlock, 0), "no mastery is the first upgrade");

  int levelsInAll = 0;
  for (const MasteryType type : EnumValues<MasteryType>()) {
    const MasteryItemData& mastery = masteries.At(type);
    // Level 0 has an entry of its own, so a levelMax of 10 takes 11 values.
    rules.Covers(EnumName(type), upgrades.at(static_cast<size_t>(type)).upgrades, mastery.levelMax + 1);
    rules.Require(mastery.rateRandom > 0, "{} is never drawn", type);
    levelsInAll += mastery.levelMax;
  }
  // Prices are read by the number of upgrades already made, so the last upgrade reads index
  // levelsInAll - 1.
  rules.Covers("cost", cost, levelsInAll);
  for (const MasteryPointData& row : points) {
    rules.Require(row.point <= levelsInAll, "level {} has more points than there are upgrades", row.level);
  }
}
