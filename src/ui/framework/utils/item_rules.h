#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/enums/equipment_types.h"
#include "foundation/inventory/item_kinds.h"

class BaseEquipment;

/// A filter of the inventory.
ENUM(InventoryCategory, All = -1, Weapon, Armor, Glove, Earrings, Orb, Shoe, Rune)

namespace Utils {

/// Swaps each entry with every later one that `goesBefore` it. It is not stable, and the order in which it leaves
/// equal entries is the one that players see.
template <class T>
void ExchangeSort(std::vector<T>& list, auto goesBefore) {
  for (size_t i = 0; i < list.size(); ++i) {
    for (size_t j = i + 1; j < list.size(); ++j) {
      if (goesBefore(list[j], list[i])) std::swap(list[i], list[j]);
    }
  }
}

/// Orders a list by a number, lowest first. Where two are equal, the exchanges settle an order that players know.
template <class T>
void ExchangeSortBy(std::vector<T>& list, auto numberOf) {
  for (T& left : list) {
    for (T& right : list) {
      if (numberOf(left) < numberOf(right)) std::swap(left, right);
    }
  }
}

/// The definitions that are not retired, in the order of the slots.
const std::vector<std::shared_ptr<BaseEquipment>>& GetBaseEquipments();
/// The definitions of tier S that are not retired.
const std::vector<std::shared_ptr<BaseEquipment>>& GetBaseSEquipments();
/// Null unless the key is that of a piece of equipment.
std::shared_ptr<BaseEquipment> GetEquipmentConfig(int equipmentId);

/// The weapon's slot stands in for anything that has none.
EquipmentType IndexSlotToEquipmentType(int index);
inline int EquipmentTypeToIndexSlot(EquipmentType type) { return int(IndexSlotToEquipmentType(int(type))); }
inline int GetMaxLevel(ItemRarity rarity) { return static_cast<int>(rarity) * 10 + 9; }

/// The template of the hero who wields that weapon.
std::string GetHeroWeaponKey(WeaponType weapon);

EquipmentType ParseCategoryToEquipmentType(InventoryCategory category);
/// The slots that a kit fits.
std::vector<EquipmentType> ParseKitCategoryToEquipmentType(KitCategory kit);
/// The kits that fit a slot. A category that is no slot has none.
std::vector<KitCategory> ParseCategoryToKitCategory(InventoryCategory category);
std::vector<KitCategory> ParseEquipmentCategoryToKitCategory(EquipmentType type);

/// Higher while the player has the quick-hunt card.
int GetMaxEnergy();

/// Puts the quests that can be claimed first, and those that were claimed last. It takes a list of pointers to quests.
template <class Quest>
std::vector<Quest>& SortQuest(std::vector<Quest>& quests) {
  ExchangeSort(quests, [](const Quest& later, const Quest& earlier) {
    return (!earlier->CanReceive() && later->CanReceive()) || (earlier->Received() && !later->Received());
  });
  return quests;
}

/// Paging that wraps around.
inline int NextInt(int index, int count) { return index + 1 < count ? index + 1 : 0; }
inline int PreInt(int index, int count) { return index > 0 ? index - 1 : count - 1; }

}  // namespace Utils
