#pragma once

#include <map>
#include <memory>
#include <vector>

#include "config/enums/item_types.h"
#include "domain/records/entry_list.h"

/// The rarities in which the player has seen one equipment or rune.
struct ItemCacheNew {
  bool HasNew(ItemRarity rarity) const;
  /// Marks it as seen, and tells whether it was new.
  bool TriggerNew(ItemRarity rarity);

  int DbKey = 0;
  std::vector<ItemRarity> RarityCache;
  FIELDS(ItemCacheNew, DbKey, RarityCache)
};

/// Which items the player has looked at. Any other carries the "new" badge.
struct InventoryCacheNewRoammingData {
  /// Indexes the loaded entries.
  void Cache();

  bool HasEquipmentNew(int dbKey, ItemRarity rarity) const { return HasNew(_cache, dbKey, rarity); }
  bool HasRuneNew(int runeId, ItemRarity rarity) const { return HasNew(_RuneCache, runeId, rarity); }
  /// Marks the item as seen, and tells whether it was new.
  bool TriggerEquipmentNew(int dbKey, ItemRarity rarity) { return TriggerNew(RarityCacheNew, _cache, dbKey, rarity); }
  bool TriggerRuneNew(int runeId, ItemRarity rarity) {
    return TriggerNew(RuneRarityCacheNew, _RuneCache, runeId, rarity);
  }

  EntryList<ItemCacheNew> RarityCacheNew;
  EntryList<ItemCacheNew> RuneRarityCacheNew;

 private:
  using Index = std::map<int, std::shared_ptr<ItemCacheNew>>;

  static bool HasNew(const Index& index, int dbKey, ItemRarity rarity);
  static bool TriggerNew(EntryList<ItemCacheNew>& entries, Index& index, int dbKey, ItemRarity rarity);

  Index _cache;
  Index _RuneCache;
  FIELDS(InventoryCacheNewRoammingData, RarityCacheNew, RuneRarityCacheNew)
};
