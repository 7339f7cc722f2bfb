#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/core/table.h"
#include "config/enums/item_types.h"

/// The analytics name of one item id.
struct AnalyticsNameId {
  int id = 0;
  std::string name;
  FIELDS(AnalyticsNameId, id, name)
};

/// The analytics names within one item type.
struct AnalyticsTrackingNameItem {
  ItemType itemType = ItemType::Gem;
  std::vector<AnalyticsNameId> analytics;
  FIELDS(AnalyticsTrackingNameItem, itemType, analytics)
};

/// What analytics call the items.
class AnalyticsScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;

  /// An item without a name of its own goes by its type: "hero_shard".
  std::string GetName(ItemType type, int id) const;

  std::vector<AnalyticsTrackingNameItem> nameCurrencies;

 private:
  RowIndex<std::pair<ItemType, int>, AnalyticsNameId> _cache{Duplicates::KeepFirst};
  FIELDS(AnalyticsScriptableObject, nameCurrencies)
};
