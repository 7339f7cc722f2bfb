#pragma once

#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"

/// The choice that an item of kind `ItemSelect` offers.
struct SelectInListItemData {
  int itemSelectId = 0;
  std::vector<BaseItemConfig> selectItem;
  FIELDS(SelectInListItemData, itemSelectId, selectItem)
};

/// The "choose one" packs.
class ItemSelectScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override { packs.Build(itemSelects, &SelectInListItemData::itemSelectId); }
  /// Throws when there is no such pack.
  const SelectInListItemData& GetItemSelectData(int id) const { return packs.At(id); }
  void CheckRules(TableRules& rules) const override;

  std::vector<SelectInListItemData> itemSelects;
  FIELDS(ItemSelectScriptableObject, itemSelects)

 private:
  RowIndex<int, SelectInListItemData> packs{Duplicates::Reject};
};
