#pragma once

class ItemState;
class RuneState;
enum class EquipmentType;

/// Puts owned equipment and runes on and takes them off. Each change saves its inventory.
namespace PlayerDataInventoryExtension {

inline constexpr int SlotEmpty = -1;

/// In place of whatever is in its slot.
void DoEquip(ItemState& item);
void DoUnequip(ItemState& item, bool save = true);
/// In place of a rune of the same kind; else into the first free socket of its shape, or with none free the first.
void DoEquipRune(RuneState& rune);
void DoUnequipRune(RuneState& rune);
int EquipmentTypeToIndexSlot(EquipmentType type);

/// Raises the rarity. Rebuilding the item's stats is the caller's job.
void FuseEquipment(ItemState& item);
bool CanFuseEquipment(const ItemState& item);
bool CanFuseRune(const RuneState& rune);

}  // namespace PlayerDataInventoryExtension

namespace Utils {

/// Gives a new player the starter weapon, once.
void CheckAndAddEquipment();
/// Levels belong to slots, so all items of one type have the same.
int GetLevelSlot(EquipmentType type);
inline int GetItemLevelSlot(EquipmentType type) { return GetLevelSlot(type); }
int GetItemLevelSlot(const ItemState& item);
/// Whether its main stat beats that of what the player wears in its slot, both at the first level.
bool IsBetterThanWorn(ItemState& item);

}  // namespace Utils
