/*
 * Gathers copies of an item into groups by key and rarity, then puts the groups that can be fused
 * ahead of the rest, which go from high rarity to low.
 */
#include "meta/workshop/fuse_groups.h"

#include <algorithm>

#include "meta/workshop/equipment_fuse_extension.h"
#include "ui/framework/utils/item_rules.h"

namespace {

ItemRarity RarityOf(const FuseCount& group) { return FusePiece(*group.items.front()).rarity; }

}  // namespace

bool FuseCount::CanFuse() const {
  if (items.empty()) return false;
  const ItemRarity rarity = RarityOf(*this);
  // Mythic and Divine need two copies, other rarities three.
  return items.size() > (rarity == ItemRarity::Mythic || rarity == ItemRarity::Divine ? 1 : 2);
}

void FuseData::SetData(const ItemList& list) {
  items.clear();
  for (const ItemPtr& item : list) GetOrCreateItem(*item).items.push_back(item);
  Utils::ExchangeSort(items, [](const FuseCount& later, const FuseCount& earlier) {
    return !earlier.CanFuse() && (later.CanFuse() || RarityOf(earlier) < RarityOf(later));
  });
}

// A new group comes back empty, and the caller must add the item at once: the next search reads
// the front of every group.
FuseCount& FuseData::GetOrCreateItem(const BaseItem& item) {
  const auto found = std::ranges::find_if(items, [&](const FuseCount& group) {
    return group.items.front()->DbKey == item.DbKey && RarityOf(group) == FusePiece(item).rarity;
  });
  return found == items.end() ? items.emplace_back() : *found;
}

ItemList FuseData::GetItems() const {
  ItemList all;
  for (const FuseCount& group : items) all.insert(all.end(), group.items.begin(), group.items.end());
  return all;
}
