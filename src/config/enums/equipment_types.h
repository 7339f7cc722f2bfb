#pragma once

#include "foundation/inventory/item_kinds.h"
#include "platform/data/enum.h"

/// What a kit can replace in a fuse. `Accessory` shifts the slots by one against `EquipmentType`.
ENUM(KitCategory, Weapon, Accessory, Armor, Glove, Earrings, Orb, Shoe)

/// The weapon of a hero's basic attack.
ENUM(WeaponType, None = -1, Sword, DualDagger, Heavy, Spear, Katana, Knuckle, Shuriken, KatanaTavesh, Cannon)
