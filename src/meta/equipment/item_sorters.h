#pragma once

#include <array>
#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/equipment_types.h"
#include "config/enums/item_types.h"
#include "config/runes/rune_table.h"

class ItemState;
class RuneState;

/// Equipment in the order in which lists show it: the rarest first, then by star, slot and kind.
struct SortEquipmentRarity {
  static bool SortCompare(const ItemState& x, const ItemState& y);
  void DoSort();

  std::vector<std::shared_ptr<ItemState>> items;
};

class SortEquipment {
 public:
  void AddEquipment(const std::vector<std::shared_ptr<ItemState>>& items);
  void AddEquipment(std::shared_ptr<ItemState> item) { sortRarity.items.push_back(std::move(item)); }
  void DoSort() { sortRarity.DoSort(); }
  std::vector<std::shared_ptr<ItemState>> GetItem() const { return sortRarity.items; }

 private:
  SortEquipmentRarity sortRarity;
};

/// Keeps equipment apart by rarity.
class SortByRarity {
 public:
  void DoAdd(std::shared_ptr<ItemState> item);
  void DoSort();
  /// The rarest first.
  std::vector<std::shared_ptr<ItemState>> GetItem() const;

 private:
  std::array<SortEquipmentRarity, static_cast<size_t>(ItemRarity::Ascended) + 1> Rarities;
};

struct SortEquipmentType : SortByRarity {
  explicit SortEquipmentType(EquipmentType type) : equipmentType(type) {}
  EquipmentType equipmentType;
};

struct SortRuneType : SortByRarity {
  explicit SortRuneType(ERune type) : runeType(type) {}
  ERune runeType;
};

/// Runes in the order in which lists show them: the rarest first, then by star, shape and kind.
struct SortRuneRarity {
  static bool SortCompareRune(const RuneState& x, const RuneState& y);
  void DoSort();

  std::vector<std::shared_ptr<RuneState>> items;
};

class SortRune {
 public:
  void AddRune(std::shared_ptr<RuneState> rune) { sortRarity.items.push_back(std::move(rune)); }
  void AddEquipment(const std::vector<std::shared_ptr<RuneState>>& runes);
  void DoSort() { sortRarity.DoSort(); }
  ItemList GetItem() const;

 private:
  SortRuneRarity sortRarity;
};
