/*
 * Answers lookups by item type and id from an index that Init builds, so Init must run after the
 * rows are filled.
 */
#include "config/tables/item_background_table.h"

REGISTER_TYPE(UIScriptableObject)

void UIScriptableObject::Init() {
  _cacheItemBackground.Build(itemBackgroundConfig, [](const auto& row) { return std::pair(row.itemType, row.id); });
}

ItemRarity UIScriptableObject::GetBackground(ItemType item, int id) const {
  const ItemBackgroundConfig* row = _cacheItemBackground.Find({item, id});
  return row ? row->background : ItemRarity::Common;
}
