#pragma once

#include "platform/data/enum.h"

/// An equipment slot. `All` stands for any of them.
ENUM(EquipmentType, All = -1, Weapon, Armor, Glove, Earrings, Orb, Shoe)

/// What a kit can replace in a fuse. `Accessory` shifts the slots by one against `EquipmentType`.
ENUM(KitCategory, Weapon, Accessory, Armor, Glove, Earrings, Orb, Shoe)

/// The weapon of a hero's basic attack.
ENUM(WeaponType, None = -1, Sword, DualDagger, Heavy, Spear, Katana, Knuckle, Shuriken, KatanaTavesh, Cannon)
