/*
 * Keeps the runes and their slots, and answers what is worn, what is free and what could be
 * equipped. A worn rune is noted twice: its slot entry holds its unique key, and the rune holds
 * its `slotIndex`. `GetRunesEquiped` goes by the slot entries, `GetRuneEquipped` and
 * `GetRunesUnequip` by the rune, so whoever equips one must change both.
 */
#include "domain/records/rune_inventory_record.h"

#include <algorithm>

#include "config/runes/rune_table.h"
#include "domain/player/player_data.h"
#include "domain/records/seen_items_record.h"

REGISTER_TYPE(RuneInventoryRoammingData)

namespace {

constexpr int kSlotEmpty = RuneInventoryRoammingData::SlotEmpty;

/// A rune that the game has no definition of is of no shape.
bool HasShape(RuneState& rune, ERune shape) { return rune.Config() && rune.Config()->RuneType == shape; }

}  // namespace

void RuneEquipped::FillSlots() {
  // Takes the entries present to be slots 0 up to their count: with 2 of 5 there, it adds 2, 3 and
  // 4. Surplus entries stay.
  for (int index = static_cast<int>(Values.size()); index < ERuneExtensions::GetMaxSlot(Type); ++index) {
    Values.emplace_back(index, kSlotEmpty);
  }
}

ValueUserData* RuneEquipped::GetEmptySlot(int& index) {
  FillSlots();
  ValueUserData* slot = Values.Find(&ValueUserData::value, kSlotEmpty);
  // Index 0 can mean that slot 0 is free or that none is; only the returned pointer tells which.
  index = slot ? slot->id : 0;
  return slot;
}

void RuneInventoryRoammingData::Init() {
  BuildIndex();
  for (const ERune shape : EnumValues<ERune>()) GetRuneSlotList(shape).FillSlots();
}

void RuneInventoryRoammingData::TriggerTagNew(int uniqueKey) {
  if (ClearNew(uniqueKey)) PlayerData::Manager().RuneInventoryRoammingData.Save();
}

ValueUserData* RuneInventoryRoammingData::GetItemEquiped(ERune shape, int slotIndex) {
  return GetRuneSlotList(shape).Values.Find(&ValueUserData::id, slotIndex);
}

int RuneInventoryRoammingData::GetEmptySlot(ERune shape) {
  int index = 0;
  GetRuneSlotList(shape).GetEmptySlot(index);
  return index;
}

RuneInventoryRoammingData::Ptr RuneInventoryRoammingData::GetRuneEquipped(ERune shape, int slotIndex) const {
  return First([&](RuneState& rune) { return rune.slotIndex == slotIndex && HasShape(rune, shape); });
}

RuneInventoryRoammingData::List RuneInventoryRoammingData::GetRunesEquiped() {
  List equipped;
  // The test comes before the decrement, so 3 lists are visited as 2, 1, 0, and the unsigned index
  // does not wrap when there are none.
  for (size_t list = ItemEquiped.size(); list-- > 0;) {
    for (ValueUserData& slot : ItemEquiped[list].Values) {
      if (const Ptr rune = GetItem(slot.value)) {
        equipped.push_back(rune);
      } else {
        // `RemoveItem` leaves the key of a removed rune here. Until it is overwritten,
        // `GetEmptySlot` takes the slot for occupied.
        slot.value = SlotEmpty;
      }
    }
  }
  return equipped;
}

RuneInventoryRoammingData::List RuneInventoryRoammingData::GetRunesEquiped(ERune shape) {
  List equipped = GetRunesEquiped();
  std::erase_if(equipped, [&](const Ptr& rune) { return !HasShape(*rune, shape); });
  return equipped;
}

bool RuneInventoryRoammingData::IsFull(ERune shape) {
  // Counts runes found rather than filled entries, so the key of a removed rune does not make a
  // shape full.
  return std::ssize(GetRunesEquiped(shape)) >= ERuneExtensions::GetMaxSlot(shape);
}

RuneInventoryRoammingData::Ptr RuneInventoryRoammingData::HasRuneEquipedID(const RuneData& rune) {
  for (const Ptr& equipped : GetRunesEquiped(rune.RuneType)) {
    if (equipped->DbKey == rune.RuneId) return equipped;
  }
  return nullptr;
}

bool RuneInventoryRoammingData::HasEquippableItem() {
  // `Config()` needs no null check: the runes come from `GetRunesUnequip(shape)`, which leaves out
  // those without a definition.
  const auto isNotWornYet = [&](const Ptr& rune) { return !HasRuneEquipedID(*rune->Config()); };
  return std::ranges::any_of(EnumValues<ERune>(), [&](ERune shape) {
    return !IsFull(shape) && std::ranges::any_of(GetRunesUnequip(shape), isNotWornYet);
  });
}

RuneInventoryRoammingData::List RuneInventoryRoammingData::GetRunes(ERune shape) const {
  return Where([&](RuneState& rune) { return HasShape(rune, shape); });
}

RuneInventoryRoammingData::List RuneInventoryRoammingData::GetRunesUnequip() const {
  return Where([](RuneState& rune) { return rune.slotIndex == SlotEmpty; });
}

RuneInventoryRoammingData::List RuneInventoryRoammingData::GetRunesUnequip(ERune shape) const {
  return Where([&](RuneState& rune) { return rune.slotIndex == SlotEmpty && HasShape(rune, shape); });
}

bool RuneInventoryRoammingData::HasRuneType(ERune shape) const {
  return Any([&](RuneState& rune) { return HasShape(rune, shape); });
}

bool RuneInventoryRoammingData::HasNewItem() const {
  const auto& seen = *PlayerData::Manager().InventoryCacheNewRoammingData;
  // Asks by definition and rarity, so two copies alike in both get the same answer.
  return Any([&](RuneState& rune) { return seen.HasRuneNew(rune.DbKey, rune.rarity); });
}
