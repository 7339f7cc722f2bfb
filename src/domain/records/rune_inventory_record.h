#pragma once

#include "config/runes/rune_table.h"
#include "domain/items/rune_state.h"
#include "domain/records/owned_items.h"
#include "domain/records/value_user_data.h"

struct RuneData;

/// The slots for runes of one shape.
struct RuneEquipped {
  /// Adds empty slots until there are as many as the shape has.
  void FillSlots();
  /// The first free slot; null, with the index 0, when all are taken.
  ValueUserData* GetEmptySlot(int& index);

  ERune Type = ERune::Hexagon;
  ValueList Values;  // by slot: the unique key of its rune, or -1
  FIELDS(RuneEquipped, Type, Values)
};

/// The player's runes, and the slots they sit in. Look-ups that find no rune give null.
struct RuneInventoryRoammingData : OwnedItems<RuneState> {
  /// Indexes the loaded runes, and gives every shape its slots.
  void Init();
  /// Runes are not counted.
  void CheckAndInitCache() {}

  /// The caller sets rarity and star.
  Ptr AddItem(int runeId) { return Add(runeId); }
  /// Leaves the rune's slot entry as it is.
  void RemoveItem(int uniqueKey) { Remove(uniqueKey); }
  using OwnedItems::GetItem;
  /// The rune that equipping one of this shape would push out.
  Ptr GetItem(ERune shape) { return GetRuneEquipped(shape, GetEmptySlot(shape)); }
  /// Takes the "new" badge off, and saves.
  void TriggerTagNew(int uniqueKey);

  RuneEquipped& GetRuneSlotList(ERune shape) { return ItemEquiped.FindOrAdd(&RuneEquipped::Type, shape); }
  ValueUserData* GetItemEquiped(ERune shape, int slotIndex);
  /// 0 when all are taken.
  int GetEmptySlot(ERune shape);
  int GetEmptySlot(ERune shape, int slotIndex) const { return slotIndex; }
  Ptr GetRuneEquipped(ERune shape, int slotIndex) const;
  /// Last shape first. Slots whose rune is gone are emptied.
  List GetRunesEquiped();
  List GetRunesEquiped(ERune shape);
  bool IsFull(ERune shape);
  /// The equipped rune of that definition.
  Ptr HasRuneEquipedID(const RuneData& rune);
  bool HasEquippableItem();

  List GetRunes(ERune shape) const;
  List GetRunesUnequip() const;
  List GetRunesUnequip(ERune shape) const;
  bool HasRuneType(ERune shape) const;
  bool HasNewItem() const;

  EntryList<RuneEquipped> ItemEquiped;

 private:
  void AfterLoad() {
    DropMissingItems(Items);
    DropMissingItems(UnknownItems);
  }

  FIELDS(RuneInventoryRoammingData, Items, ItemEquiped, uniqueKeyMax, UnknownItems)
};
