/*
 * Checks that each pack offers at least two items, since one alone would be no choice.
 */
#include "config/rewards/item_select_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(ItemSelectScriptableObject)

void ItemSelectScriptableObject::CheckRules(TableRules& rules) const {
  for (const SelectInListItemData& pack : itemSelects) {
    rules.Covers(fmt::format("pack {}", pack.itemSelectId), pack.selectItem, 2);
  }
}
