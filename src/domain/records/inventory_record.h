#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "config/enums/equipment_types.h"
#include "config/equipment/equipment_recycle_table.h"
#include "domain/items/item_state.h"
#include "domain/records/owned_items.h"
#include "domain/records/value_user_data.h"

/// How many pieces of one equipment the player has, by rarity.
struct EquipmentCountCache {
  void Increase(ItemRarity rarity) { ++rarityCache[rarity]; }
  void Decrease(ItemRarity rarity);
  int Count() const;
  int GetRarityCount(ItemRarity rarity) const;

  int dbKey = 0;
  std::map<ItemRarity, int> rarityCache;
};

/// The player's equipment and upgrade kits. Each type of equipment has one slot, whose index is the type's number, and
/// upgrade levels belong to the slots. Look-ups that find no item give null.
struct InventoryRoammingData : OwnedItems<ItemState> {
  /// Indexes the loaded items.
  void Init() { BuildIndex(); }
  /// Moves an old save from levels on items to levels on slots, once. Gives the refund for the levels that are lost.
  std::optional<ItemList> Convert();
  /// Merges doubled stacks of kits, and swaps retired equipment for other equipment of its tier.
  void FixData();

  /// The caller sets rarity and star, then calls `AddItemCache`. `onFirstOwned` hears of equipment that drops only
  /// for those who own it.
  Ptr AddItem(int dbKey, const std::function<void(EquipmentType)>& onFirstOwned = {});
  /// Leaves the item's slot entry as it is.
  void RemoveItem(int uniqueKey);
  using OwnedItems::GetItem;
  /// What is equipped in that type's slot.
  Ptr GetItem(EquipmentType type) const { return GetEquipmentEquiped(GetEmptySlot(type)); }
  /// Takes the "new" badge off, and saves.
  void TriggerTagNew(int uniqueKey);

  ValueUserData& GetItemEquiped(int slotIndex) { return ItemEquiped.Get(slotIndex, SlotEmpty); }
  /// The type's slot, whether it is taken or not.
  static int GetEmptySlot(EquipmentType type);
  bool IsEquipedSlot(EquipmentType type) { return GetItemEquiped(GetEmptySlot(type)).value > 0; }
  bool IsEquipedAnySlot(const std::vector<EquipmentType>& types);
  Ptr GetEquipmentEquiped(int slotIndex) const;
  /// Last slot entry first. Entries whose item is gone are dropped.
  List GetEquipmentEquiped();
  bool HasEquippableItem();

  ValueUserData& GetSlotUserData(EquipmentType type) { return LevelSlot.Get(static_cast<int>(type)); }
  void UpgradeSlot(EquipmentType type, int levels) { GetSlotUserData(type).value += levels; }
  /// Takes the level as it is shown, from 1.
  void UpgradeAllSlot(int value);
  void ClearSlot();
  int GetMaxLevelSlot() const;
  bool HasFirstUpgrade() const { return GetMaxLevelSlot() >= 1; }

  /// Gives a copy of the item for display, not the stack.
  std::shared_ptr<EquipmentKitItem> AddEquipmentKit(const ItemPtr& item);
  bool HasEquipmentKit(KitCategory category, ItemRarity rarity, int64_t& quantity) const;
  /// Does nothing unless the item is an EquipmentKitItem.
  void RemoveItemKit(const BaseItem& item);
  ItemList GetEquipmentKitByType(const std::vector<KitCategory>& categories) const;

  /// Counts the items afresh.
  void CheckAndInitCache();
  void AddItemCache(const ItemState& item);
  void RemoveCacheItem(const ItemState& item);
  int CountEquipment(int dbKey) const;
  int CountEquipment(int dbKey, ItemRarity rarity) const;
  bool HasFuse(int dbKey, ItemRarity rarity) const;
  bool HasFuse() const;

  List GetEquipment(EquipmentType type) const;
  List GetEquipmentUnequip(EquipmentType type = EquipmentType::All) const;
  bool HasEquipmentType(EquipmentType type) const;
  /// -1 when there is no such item.
  int GetMaxLevelEquipment(int dbKey) const;
  int GetMaxLevelEquipment() const;
  /// Of equals, the later one.
  Ptr GetMaxLevelEquipment(EquipmentType type) const;
  using OwnedItems::HasEquipment;
  /// Among weapons for `Weapon`, among everything else for any other category. A star below 0 means any.
  bool HasEquipment(KitCategory category, ItemRarity rarity, int star) const;
  bool HasNewItem() const;
  static std::vector<EquipmentType> GetEnumsEquipmentType();

  ValueList ItemEquiped;          // by slot: the unique key of its item
  bool IsAddedEquipment = false;  // the starting weapon has been given
  std::vector<int> EquipmentDropOnlyIfYouOwn;
  bool IsSorted = false;
  bool IsConvert = false;
  ValueList LevelSlot;                                          // by equipment type
  std::vector<std::shared_ptr<EquipmentKitItem>> EquipmentKit;  // one stack for each category and rarity

 private:
  void AfterLoad();
  bool MergeKitStacks();
  bool ReplaceRetiredEquipment();

  std::map<int, EquipmentCountCache> equipmentCount;
  FIELDS(InventoryRoammingData, Items, ItemEquiped, IsAddedEquipment, EquipmentDropOnlyIfYouOwn, IsSorted, uniqueKeyMax,
         IsConvert, LevelSlot, EquipmentKit, UnknownItems)
};
