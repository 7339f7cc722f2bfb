/*
 * Puts equipment and runes into slots, takes them out, and answers questions about slots and
 * rarity. What is worn is recorded on two sides: the item holds the index of its slot, and the
 * slot's entry holds the item's unique key. The equip and unequip methods change both sides
 * together, with `SlotEmpty` for neither, and then save the record. A change to one side alone
 * would leave the two in disagreement.
 */
#include "domain/rewards/inventory_operations.h"

#include "config/core/config_constants.h"
#include "config/equipment/base_equipment.h"
#include "config/runes/rune_table.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/seen_items_record.h"

namespace PlayerDataInventoryExtension {
namespace {

// The socket is found through the rune's own index, so that index has to be cleared last.
void EmptySocket(RuneInventoryRoammingData& runes, RuneState& rune) {
  if (ValueUserData* socket = runes.GetItemEquiped(rune.Definition().RuneType, rune.slotIndex))
    socket->value = SlotEmpty;
  rune.slotIndex = SlotEmpty;
}

}  // namespace

void DoEquip(ItemState& item) {
  auto& inventory = PlayerData::Manager().InventoryRoammingData;
  const int slot = EquipmentTypeToIndexSlot(item.Definition().equipmentType);
  // Only the old item's side is cleared, as the slot's key is overwritten below. If the item is
  // already worn here, it is its own predecessor and gets its index back on the next line.
  if (const auto worn = inventory->GetEquipmentEquiped(slot)) worn->slotIndex = SlotEmpty;
  item.slotIndex = slot;
  inventory->GetItemEquiped(slot).value = item.uniqueKey;
  inventory.Save();
}

void DoUnequip(ItemState& item, bool save) {
  auto& inventory = PlayerData::Manager().InventoryRoammingData;
  // An item that is not worn has no slot to look up.
  if (item.IsEquiped()) inventory->GetItemEquiped(item.slotIndex).value = SlotEmpty;
  item.slotIndex = SlotEmpty;
  if (save) inventory.Save();
}

void DoEquipRune(RuneState& rune) {
  auto& runes = PlayerData::Manager().RuneInventoryRoammingData;
  const ERune shape = rune.Definition().RuneType;
  // Must precede the search for a slot, so that the socket this frees can be found.
  if (const auto twin = runes->HasRuneEquipedID(rune.Definition())) EmptySocket(*runes, *twin);
  const int slot = runes->GetEmptySlot(shape);
  // The chosen socket may still be occupied when none is free; its rune then loses its index.
  if (const auto worn = runes->GetRuneEquipped(shape, slot)) worn->slotIndex = SlotEmpty;
  rune.slotIndex = slot;
  if (ValueUserData* socket = runes->GetItemEquiped(shape, slot)) socket->value = rune.uniqueKey;
  runes.Save();
}

void DoUnequipRune(RuneState& rune) {
  auto& runes = PlayerData::Manager().RuneInventoryRoammingData;
  EmptySocket(*runes, rune);
  runes.Save();
}

int EquipmentTypeToIndexSlot(EquipmentType type) { return InventoryRoammingData::GetEmptySlot(type); }

void FuseEquipment(ItemState& item) {
  // Adds one to the enum's number without a bound, so `CanFuseEquipment` has to be asked first.
  item.rarity = static_cast<ItemRarity>(static_cast<int>(item.rarity) + 1);
  PlayerData::Manager().InventoryRoammingData.Save();
}

bool CanFuseEquipment(const ItemState& item) { return item.rarity < ItemRarity::Ascended; }
bool CanFuseRune(const RuneState& rune) { return rune.rarity < ItemRarity::Ascended; }

}  // namespace PlayerDataInventoryExtension

void Utils::CheckAndAddEquipment() {
  PlayerData& player = PlayerData::Manager();
  InventoryRoammingData& inventory = *player.InventoryRoammingData;
  inventory.CheckAndInitCache();
  // Reads the old flag and sets it in one step. The cache above is prepared on every call, the
  // weapon given only on the first.
  if (std::exchange(inventory.IsAddedEquipment, true)) return;

  const auto weapon = inventory.AddItem(ConfigConstants::StarterWeapon);
  inventory.AddItemCache(*weapon);
  player.InventoryCacheNewRoammingData->TriggerEquipmentNew(ConfigConstants::StarterWeapon, ItemRarity::Common);
  weapon->isNew = false;
  // Its save comes after all the changes above and so covers them.
  PlayerDataInventoryExtension::DoEquip(*weapon);
}

int Utils::GetLevelSlot(EquipmentType type) {
  return static_cast<int>(PlayerData::Manager().InventoryRoammingData->GetSlotUserData(type).value);
}

int Utils::GetItemLevelSlot(const ItemState& item) { return GetLevelSlot(item.Definition().equipmentType); }

bool Utils::IsBetterThanWorn(ItemState& item) {
  // An empty slot gives false, and so do equal stats.
  const auto worn = PlayerData::Manager().InventoryRoammingData->GetItem(item.Definition().equipmentType);
  return worn && worn->GetBaseStatLevel(0) < item.GetBaseStatLevel(0);
}
