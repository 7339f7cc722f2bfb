#pragma once

#include <vector>

#include "config/core/base_item.h"

/// Copies of one item in one rarity, whatever their stars.
struct FuseCount {
  /// Whether there are enough to fuse them with each other.
  bool CanFuse() const;

  ItemList items;
};

/// A list of equipment or runes by such groups, with those first that can be fused.
class FuseData {
 public:
  void SetData(const ItemList& list);
  /// Group after group.
  ItemList GetItems() const;

  std::vector<FuseCount> items;

 private:
  FuseCount& GetOrCreateItem(const BaseItem& item);
};

using FuseEquipmentData = FuseData;
using FuseRuneData = FuseData;
