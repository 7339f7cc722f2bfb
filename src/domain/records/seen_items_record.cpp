/*
 * Keeps the rarities already seen for each equipment or rune key. The two lists are what is
 * stored; the maps share their entries for look-up by key. Cache has to run after a load, since
 * the maps are not among the saved fields.
 */
#include "domain/records/seen_items_record.h"

#include <algorithm>

REGISTER_TYPE(InventoryCacheNewRoammingData)

bool ItemCacheNew::HasNew(ItemRarity rarity) const { return std::ranges::count(RarityCache, rarity) == 0; }

bool ItemCacheNew::TriggerNew(ItemRarity rarity) {
  if (!HasNew(rarity)) return false;
  RarityCache.push_back(rarity);
  return true;
}

void InventoryCacheNewRoammingData::Cache() {
  const auto fill = [](EntryList<ItemCacheNew>& entries, Index& index) {
    index.clear();
    for (size_t at = 0; at < entries.size(); ++at) index.try_emplace(entries[at].DbKey, entries.Share(at));
  };
  fill(RarityCacheNew, _cache);
  fill(RuneRarityCacheNew, _RuneCache);
}

bool InventoryCacheNewRoammingData::HasNew(const Index& index, int dbKey, ItemRarity rarity) {
  return !index.contains(dbKey) || index.at(dbKey)->HasNew(rarity);
}

bool InventoryCacheNewRoammingData::TriggerNew(EntryList<ItemCacheNew>& entries, Index& index, int dbKey,
                                               ItemRarity rarity) {
  if (!index.contains(dbKey)) {
    // An unknown key counts as new, so its entry starts without rarities and TriggerNew below
    // returns true.
    entries.push_back({.DbKey = dbKey});
    index[dbKey] = entries.Share(entries.size() - 1);
  }
  return index.at(dbKey)->TriggerNew(rarity);
}
