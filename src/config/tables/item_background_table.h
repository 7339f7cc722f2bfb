#pragma once

#include <utility>
#include <vector>

#include "config/core/base_item.h"
#include "config/core/table.h"

/// The rarity whose frame is drawn behind one item.
struct ItemBackgroundConfig {
  ItemType itemType = ItemType::Gem;
  int id = 0;
  ItemRarity background = ItemRarity::Common;
  FIELDS(ItemBackgroundConfig, itemType, id, background)
};

/// The frames of the items that have no rarity of their own.
class UIScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;

  /// `Common` for an item without a row.
  ItemRarity GetBackground(ItemType item, int id) const;
  ItemRarity GetBackground(const BaseItem& item) const { return GetBackground(item.ItemType, item.DbKey); }

  std::vector<ItemBackgroundConfig> itemBackgroundConfig;

 private:
  RowIndex<std::pair<ItemType, int>, ItemBackgroundConfig> _cacheItemBackground{Duplicates::KeepFirst};
  FIELDS(UIScriptableObject, itemBackgroundConfig)
};
