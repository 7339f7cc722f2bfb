#pragma once

#include <string>

#include "config/core/base_item.h"
#include "platform/data/ordered_map.h"

/// What the player picked for each choose-one reward, by the key of that reward's place.
struct ItemSelectRoamingData {
  void SetItem(const std::string& key, ItemPtr item) { MapItems[key] = std::move(item); }
  /// Null when nothing was picked.
  ItemPtr GetItem(const std::string& key) const { return MapItems.contains(key) ? MapItems.at(key) : nullptr; }
  void CleanItem(const std::string& key);
  /// Forgets every pick of this thing in this amount.
  void RemoveDataSelect(BaseItem item);
  /// Picks do not expire.
  void RefreshData() {}

  OrderedMap<std::string, ItemPtr> MapItems;
  FIELDS(ItemSelectRoamingData, MapItems)
};
