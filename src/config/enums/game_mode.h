#pragma once

#include "platform/data/enum.h"

/// The mode of a battle. `MapEditor` is for testing maps.
ENUM(GameMode, Campaign, Tutorial, Dungeon, MapEditor, Tower, BossRaid, GoldMine, Survival, ArenaPvP)

/// The variant in which a world is played.
ENUM(WorldMode, Easy)

/// The difficulty of a world or of an event stage.
ENUM(WorldDifficultyType, None = -1, Easy, Medium, Hard, Nightmare)
