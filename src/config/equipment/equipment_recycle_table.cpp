/*
 * Looks up what recycling gives back for a rarity and star, and checks that the rules are unique,
 * lie on the rarity ladder and yield something.
 */
#include "config/equipment/equipment_recycle_table.h"

#include "config/core/table_rules.h"
#include "config/equipment/equipment_rarity_table.h"

REGISTER_TYPE(EquipmentKitItem)
REGISTER_TYPE(EquipmentRecycleRuleScriptableObject)

namespace {

// The key for both the lookup and the uniqueness check, so the two agree on what a duplicate is.
std::pair<ItemRarity, int> StepOf(const EquipmentRecycleRule& rule) { return {rule.target, rule.star}; }

}  // namespace

const EquipmentRecycleRule* EquipmentRecycleRuleScriptableObject::GetRule(ItemRarity rarity, int star) const {
  // Null when no rule has exactly this rarity and star; there is no fallback to a lower star.
  return FindRow(rules, StepOf, std::pair(rarity, star));
}

void EquipmentRecycleRuleScriptableObject::CheckRules(TableRules& check) const {
  check.Unique("rules", rules, StepOf);
  for (const EquipmentRecycleRule& rule : rules) {
    check.Require(GetDatabase<EquipmentRarityDataScriptableObject>()->Contains(rule.target, rule.star),
                  "{} {} is not on the rarity ladder", rule.target, rule.star);
    check.Require(rule.quantity > 0, "recycling {} {} gives nothing", rule.target, rule.star);
  }
}
