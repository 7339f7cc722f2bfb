#pragma once

#include <cstdint>
#include <ranges>
#include <string>

#include "config/core/base_item.h"

/// An item in a table's list of rewards or prices. The asset checks see to it that it has a name and a description.
struct BaseItemConfig {
  BaseItemConfig() = default;
  BaseItemConfig(const BaseItemConfig&) = default;
  BaseItemConfig& operator=(const BaseItemConfig&) = default;
  virtual ~BaseItemConfig() = default;

  /// Every call gives the same record, so clone it before changing or combining it.
  virtual ItemPtr GetBaseItem() const;
  virtual std::string CustomIconPath() const { return {}; }

  int id = 0;
  int64_t quantity = 0;
  ItemType itemType = ItemType::Gem;
  int branchType = 0;
  int promote = 0;

 protected:
  void AfterLoad();

  mutable ItemPtr _baseItem;
  FIELDS(BaseItemConfig, id, quantity, itemType, branchType, promote)
};

/// An item with its weight in a random list.
struct BaseItemRateConfig : BaseItemConfig {
  float rate = 0;
  FIELDS(BaseItemRateConfig, rate)
};

/// The shared records of a list of entries, in order.
ItemList GetBaseItems(const std::ranges::input_range auto& entries) {
  ItemList items;
  for (const BaseItemConfig& entry : entries) items.push_back(entry.GetBaseItem());
  return items;
}
