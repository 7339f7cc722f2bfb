/*
 * Builds an entry's item record on first request and keeps it, whatever the fields become later.
 */
#include "config/core/base_item_config.h"

#include "config/core/table_check.h"

ItemPtr BaseItemConfig::GetBaseItem() const {
  if (!_baseItem) _baseItem = std::make_shared<BaseItem>(id, quantity, itemType, branchType, "", promote);
  return _baseItem;
}

void BaseItemConfig::AfterLoad() { NoteItemForTableCheck(itemType, id, branchType); }
