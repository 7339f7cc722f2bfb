#pragma once

#include <string>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"
#include "platform/assets/string_tables.h"

/// What an item of the type `Random` can turn into.
struct RandomItemConfig {
  int randomId = 0;
  std::string icon;  // a sprite's name
  std::vector<BaseItemRateConfig> itemRates;
  LocalizedString title;
  LocalizedString desc;
  FIELDS(RandomItemConfig, randomId, icon, itemRates, title, desc)
};

/// The words that fill a random item's title. Its description is then filled with that title.
struct LocalizedRandomItem {
  int randomId = 0;
  LocalizedString rarityLocalizedKey;    // {0}
  LocalizedString itemNameLocalizedKey;  // {1}
  std::string itemName2LocalizedKey;     // {2}, as "table/key"; may be empty
  LocalizedString rarityItemLocalizedKey;
  FIELDS(LocalizedRandomItem, randomId, rarityLocalizedKey, itemNameLocalizedKey, itemName2LocalizedKey,
         rarityItemLocalizedKey)
};

/// The weighted lists behind random items.
class RandomItemScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  // Null when there is no such row.
  const RandomItemConfig* GetRandomItem(int randomId) const {
    return FindRow(randomItem, &RandomItemConfig::randomId, randomId);
  }
  const LocalizedRandomItem* GetLocalizedRandomItem(int randomId) const {
    return FindRow(localizedRandomItem, &LocalizedRandomItem::randomId, randomId);
  }

  /// One entry, drawn by weight. Throws when the list is missing or empty.
  const BaseItemRateConfig& GetRandom(int randomId) const;
  /// So many independent draws.
  std::vector<const BaseItemRateConfig*> GetRandom(int randomId, int quantity) const;

  std::vector<RandomItemConfig> randomItem;
  std::vector<LocalizedRandomItem> localizedRandomItem;
  FIELDS(RandomItemScriptableObject, randomItem, localizedRandomItem)
};
