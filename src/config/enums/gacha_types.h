#pragma once

#include "platform/data/enum.h"

/// What a summon drops.
ENUM(GachaType, Item, Weapon, Armor, Glove, Earrings, Orb, HeroShard, Shoe, Rune)

/// A summon, and the item id of its key.
ENUM(GachaBoxType, EquipmentNormal, EquipmentSilver, EquipmentBanner, HeroNormal, HeroBanner, Pet, EquipmentEventBanner,
     Rune, HeroEventBanner, Artifact)
