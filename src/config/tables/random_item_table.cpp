/*
 * Draws weighted entries from the list with a given id, and checks that ids are unique and lists
 * can be drawn from. The draw of several repeats the single draw, so both share its lookup and its
 * errors.
 */
#include "config/tables/random_item_table.h"

#include "config/core/table_rules.h"
#include "foundation/math/random_utils.h"

REGISTER_TYPE(RandomItemScriptableObject)

void RandomItemScriptableObject::CheckRules(TableRules& rules) const {
  rules.Unique("randomItem", randomItem, &RandomItemConfig::randomId);
  for (const RandomItemConfig& list : randomItem) {
    rules.Drawable(fmt::format("the list {}", list.randomId), list.itemRates, &BaseItemRateConfig::rate);
  }
  for (const LocalizedRandomItem& names : localizedRandomItem) {
    if (!names.itemName2LocalizedKey.empty()) rules.Text(names.itemName2LocalizedKey);
  }
}

const BaseItemRateConfig& RandomItemScriptableObject::GetRandom(int randomId) const {
  const RandomItemConfig& list = RequireRow(randomItem, &RandomItemConfig::randomId, randomId);
  const BaseItemRateConfig* drawn = MathUtils::RandomRate(list.itemRates, &BaseItemRateConfig::rate);
  if (!drawn) throw std::out_of_range(fmt::format("The random list {} is empty", randomId));
  return *drawn;
}

std::vector<const BaseItemRateConfig*> RandomItemScriptableObject::GetRandom(int randomId, int quantity) const {
  std::vector<const BaseItemRateConfig*> drawn;
  // Entries can repeat, since nothing is taken out between draws. A quantity of 0 or less gives an
  // empty result without looking the list up, so even an unknown id passes then.
  for (int draw = 0; draw < quantity; ++draw) drawn.push_back(&GetRandom(randomId));
  return drawn;
}
