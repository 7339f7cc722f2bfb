#pragma once

#include "platform/data/enum.h"

/// The item id of an artifact and of its shards.
ENUM(ArtifactType, CupidArrow, DemonKingEye, GoldenFinger, GoldenFleece, RavenousChain, PanFlute, TidalConch,
     GoldenMask, DemonBlood, SwiftwindJade, CupidBow, Brisingamen, DragonHeart, AttackHorn, HealingGrail, DamoclesSword,
     Gargoyle, BullSkull, FirePhoenixFeather, MagicHarp, MagicLamp, MagicCarpet, PoisonApple, LaurelWreath,
     FourLeafClover, CrystalShoe, RedHood, GladiatorHelm, PumpkinLatern, SupremeStaff, IronThrone, SwordInTheStone)
