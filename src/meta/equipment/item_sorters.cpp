/*
 * Sorts equipment and runes for lists by comparing the tuples that the two Order functions build.
 * Items are added, then sorted, then read, and GetItem does not sort by itself. SortByRarity keeps
 * one list for each rarity, sorts them separately and joins them on reading.
 */
#include "meta/equipment/item_sorters.h"

#include <algorithm>
#include <ranges>
#include <tuple>

#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"

namespace {

template <class Items>
void Sort(Items& items, auto compare) {
  // The sort is stable, so items with equal keys stay in the order in which they were added. The
  // pointers must not be null.
  std::ranges::stable_sort(items, [&](const auto& x, const auto& y) { return compare(*x, *y); });
}

// Rarity and star are negated to bring the larger ones first: at rarity 4, three stars give (-4,
// -3), which comes before (-4, -1) for one star. Slot and key then settle ties in ascending order.
auto Order(const ItemState& item) {
  return std::tuple(-static_cast<int>(item.rarity), -item.star, item.Definition().equipmentType, item.DbKey);
}

auto Order(const RuneState& rune) {
  return std::tuple(-static_cast<int>(rune.rarity), -rune.star, rune.Definition().RuneType, rune.DbKey);
}

}  // namespace

bool SortEquipmentRarity::SortCompare(const ItemState& x, const ItemState& y) { return Order(x) < Order(y); }
void SortEquipmentRarity::DoSort() { Sort(items, SortCompare); }

void SortEquipment::AddEquipment(const std::vector<std::shared_ptr<ItemState>>& items) {
  sortRarity.items.insert(sortRarity.items.end(), items.begin(), items.end());
}

void SortByRarity::DoAdd(std::shared_ptr<ItemState> item) {
  // A rarity beyond Ascended has no list, and at throws for it.
  Rarities.at(static_cast<size_t>(item->rarity)).items.push_back(std::move(item));
}

void SortByRarity::DoSort() {
  for (SortEquipmentRarity& rarity : Rarities) rarity.DoSort();
}

std::vector<std::shared_ptr<ItemState>> SortByRarity::GetItem() const {
  std::vector<std::shared_ptr<ItemState>> all;
  for (const SortEquipmentRarity& rarity : Rarities | std::views::reverse)
    all.insert(all.end(), rarity.items.begin(), rarity.items.end());
  return all;
}

bool SortRuneRarity::SortCompareRune(const RuneState& x, const RuneState& y) { return Order(x) < Order(y); }
void SortRuneRarity::DoSort() { Sort(items, SortCompareRune); }

void SortRune::AddEquipment(const std::vector<std::shared_ptr<RuneState>>& runes) {
  sortRarity.items.insert(sortRarity.items.end(), runes.begin(), runes.end());
}

ItemList SortRune::GetItem() const { return {sortRarity.items.begin(), sortRarity.items.end()}; }
