#pragma once

#include "platform/data/enum.h"

/// The rarity of equipment, runes and artifacts, which an item record keeps in its `BranchType`.
ENUM(ItemRarity, Common, Uncommon, Rare, Epic, Legendary, Mythic, Divine, Ascended)

/// The grade shown in drop-rate tables.
ENUM(ItemTier, Basic = -1, A, S, SS, SSR)

/// An equipment slot. `All` stands for any of them.
ENUM(EquipmentType, All = -1, Weapon, Armor, Glove, Earrings, Orb, Shoe)
