/*
 * Merges, subtracts and copies lists of rewards, and resolves choose-one items into their options.
 * Entries are matched by `IsSameItem`, and amounts are changed in place on the item found.
 */
#include "domain/rewards/reward_lists.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/rewards/item_select_table.h"
#include "foundation/math/random_utils.h"
#include "platform/text/format.h"

namespace {

// Calls `GetDataSelect`, which filters its options through this function again, so nested choices
// are checked to the bottom. A choice must therefore never contain itself.
bool IsObtainable(const ItemPtr& item) {
  return item->ItemType != ItemType::ItemSelect || !Utils::GetDataSelect(*item).empty();
}

}  // namespace

ItemList Utils::MergeRewards(const ItemList& datas) {
  ItemList merged;
  for (const ItemPtr& item : datas) {
    const auto same = std::ranges::find_if(merged, [&](const ItemPtr& kept) { return kept->IsSameItem(*item); });
    if (same != merged.end()) {
      (*same)->Quantity += item->Quantity;
    } else {
      // Cloned, so that later additions to its quantity leave the input alone.
      merged.emplace_back(item->Clone())->CustomPathIcon.clear();
    }
  }
  return merged;
}

// Paying 4 of 10 leaves 6; paying 12 removes the entry and drops the excess. The list is a copy
// but its items are shared pointers, so pass clones if the originals must keep their amounts.
ItemList Utils::Without(ItemList rewards, const ItemList& paid) {
  for (const ItemPtr& item : paid) {
    const auto same = std::ranges::find_if(rewards, [&](const ItemPtr& reward) { return reward->IsSameItem(*item); });
    if (same == rewards.end()) continue;
    (*same)->Quantity -= item->Quantity;
    if ((*same)->Quantity <= 0) rewards.erase(same);
  }
  return rewards;
}

ItemList Utils::Clone(const ItemList& items) {
  ItemList copies;
  for (const ItemPtr& item : items) {
    if (item->ItemType != ItemType::Gem || item->Quantity != 0) copies.push_back(item->Clone());
  }
  return copies;
}

bool Utils::CanBuyBundle(const ItemList& args) { return !args.empty() && std::ranges::all_of(args, IsObtainable); }

ItemList Utils::GetDataSelect(const BaseItem& item) {
  const auto table = ConfigUtils::GetDatabase<ItemSelectScriptableObject>();
  ItemList options = ConvertBaseItem(table->GetItemSelectData(item.DbKey).selectItem);
  std::erase_if(options, std::not_fn(IsObtainable));
  return options;
}

ItemPtr Utils::GetDataAutoSelect(const BaseItem& item) {
  const ItemList options = GetDataSelect(item);
  if (options.empty()) return nullptr;
  // A single option is returned here because the draw below leaves out the last one: three options
  // give index 0 or 1, and one would give an empty range.
  if (item.ItemType != ItemType::ItemSelect || options.size() == 1) return options.front();
  // The last option is only ever the player's own choice.
  return options.at(MathUtils::Random(0, static_cast<int>(options.size()) - 1));
}

std::string Utils::GetKeyItemSelect(std::string_view source, int indexRow, int indexColumn) {
  // Row 2 and column 3 of "shop" give "shop_2000_3".
  return Format("{0}_{1}_{2}", source, indexRow * 1000, indexColumn);
}
