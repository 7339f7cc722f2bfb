/*
 * Finds fuse recipes by their main piece or by the kinds of material they take, and checks them
 * against the rarity ladder. Equipment and runes have separate lists, and `RecipesOf` picks one by
 * type. The queries return pointers into those lists, so the results hold only while the lists
 * stay unchanged. `CheckRules` uses the same queries to prove that each quick fuse step has a
 * matching recipe.
 */
#include "config/equipment/equipment_fuse_table.h"

#include <algorithm>

#include "config/core/row_queries.h"
#include "config/core/table_rules.h"
#include "config/equipment/equipment_rarity_table.h"

REGISTER_TYPE(EquipmentFuseRuleScriptableObject)
REGISTER_TYPE(EquipmentFuseConfig)

const EquipmentFuseRule* EquipmentFuseRuleScriptableObject::GetRule(ItemFuseRule type, ItemRarity firstItem,
                                                                    int starItem) const {
  // Several recipes may share a main piece, so their order decides which one is returned here.
  const auto recipes = GetAllRule(type, firstItem, starItem);
  return recipes.empty() ? nullptr : recipes.front();
}

std::vector<const EquipmentFuseRule*> EquipmentFuseRuleScriptableObject::GetAllRule(ItemFuseRule type,
                                                                                    ItemRarity rarity, int star) const {
  // `active` is tested first, so a retired recipe without parts never reaches `at(0)`, which would
  // throw on it.
  return SelectRows(RecipesOf(type), [&](const EquipmentFuseRule& recipe) {
    return recipe.active != 0 && recipe.rules.at(0).slotInclude == rarity && recipe.rules.at(0).slot_star == star;
  });
}

std::vector<const EquipmentFuseRule*> EquipmentFuseRuleScriptableObject::GetRulesExcept(
    ItemFuseRule type, const std::vector<EquipemntFuseSlotType>& exceptType) const {
  // The main piece's slot type counts too. Excluding `Any` and `Same` leaves the recipes whose
  // parts are all `Copy`.
  return SelectRows(RecipesOf(type), [&](const EquipmentFuseRule& recipe) {
    return std::ranges::none_of(
        recipe.rules, [&](const EquipmentFuseRulePart& part) { return std::ranges::count(exceptType, part.slotType); });
  });
}

void EquipmentFuseRuleScriptableObject::CheckRules(TableRules& check) const {
  const auto ladder = GetDatabase<EquipmentRarityDataScriptableObject>();
  for (const ItemFuseRule type : EnumValues<ItemFuseRule>()) {
    // Retired recipes are checked as well.
    for (const EquipmentFuseRule& recipe : RecipesOf(type)) {
      const std::string name = fmt::format("the {} recipe for {} {}", type, recipe.target, recipe.star);
      check.Covers(name, recipe.rules, 2);
      const EquipmentFuseRulePart& main = recipe.rules.at(0);
      const EquipmentRarityData* next = ladder->GetNext(main.slotInclude, main.slot_star);
      check.Require(next && next->Rarity() == recipe.target && next->star == recipe.star,
                    "{} does not lead to the next step of the rarity ladder", name);
      for (const EquipmentFuseRulePart& part : recipe.rules) {
        check.Require(ladder->Contains(part.slotInclude, part.slot_star), "{} takes a piece that cannot exist", name);
      }
    }
    for (const EquipmentQuickFuseRule& step : type == ItemFuseRule::Rune ? quickRuneFuseRules : quickFuseRules) {
      const EquipmentFuseRule* recipe = GetRule(type, step.fromTarget, step.fromStar);
      const auto ofCopies = GetRulesExcept(type, {EquipemntFuseSlotType::Any, EquipemntFuseSlotType::Same});
      // The count must come first: a null `recipe` is not in the list, so the test ends before it
      // is dereferenced. It compares addresses, so the recipe that `GetRule` picks must itself be
      // one of copies; a later one for the same main piece does not help.
      check.Require(
          std::ranges::count(ofCopies, recipe) > 0 && recipe->target == step.toTarget && recipe->star == step.toStar,
          "the {} quick fuse from {} {} has no recipe of copies", type, step.fromTarget, step.fromStar);
    }
  }
}
