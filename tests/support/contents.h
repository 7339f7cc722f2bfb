#pragma once

#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"

/// How many of an item are in the rows of a reward.
int64_t AmountIn(const auto& rows, ItemType type) {
  int64_t amount = 0;
  for (const BaseItemConfig& row : rows) amount += row.itemType == type ? row.quantity : 0;
  return amount;
}

/// What a purchase of the store's product brings of an item, without the bonus that comes with the first.
inline int64_t InProduct(const std::string& product, ItemType type = ItemType::Gem) {
  for (const BaseItemConfig* row : ConfigUtils::GetDatabase<ShopScriptableObject>()->GetProduct(product)->Rewards()) {
    if (row->itemType == type) return row->quantity;
  }
  return 0;
}
