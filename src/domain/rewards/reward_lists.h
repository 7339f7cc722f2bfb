#pragma once

#include <ranges>
#include <string>
#include <string_view>

#include "config/core/base_item.h"

namespace Utils {

/// Copies that hold each thing once, in the order of first appearance and without custom icons.
ItemList MergeRewards(const ItemList& datas);
using BaseItemExtensions::CombineBaseItem;
/// What is left of a reward of which a smaller one has been paid already.
ItemList Without(ItemList rewards, const ItemList& paid);
/// Copies of all but the entries of 0 gems.
ItemList Clone(const ItemList& items);
inline ItemList ToList(ItemPtr item) { return {std::move(item)}; }

/// Copies of the items of a table's reward rows, or of pointers to such rows.
ItemList ConvertBaseItem(const std::ranges::input_range auto& rows) {
  ItemList items;
  for (const auto& row : rows) {
    if constexpr (requires { row->GetBaseItem(); }) {
      items.push_back(row->GetBaseItem()->Clone());
    } else {
      items.push_back(row.GetBaseItem()->Clone());
    }
  }
  return items;
}
/// Copies of the items of a gift code's rewards.
ItemList ConvertBaseItemFromItemReward(const std::ranges::input_range auto& rewards) {
  return ConvertBaseItem(rewards);
}

/// False for an empty bundle, and for one with a choose-one item that leaves nothing to choose.
bool CanBuyBundle(const ItemList& args);
/// The options of a choose-one item.
ItemList GetDataSelect(const BaseItem& item);
/// The option for a player who chose none, drawn anew each time; null when there is none.
ItemPtr GetDataAutoSelect(const BaseItem& item);
/// The key under which the choice for one slot of an offer is saved.
std::string GetKeyItemSelect(std::string_view source, int indexRow, int indexColumn);

}  // namespace Utils
