#pragma once

#include "config/core/base_item.h"
#include "config/enums/game_mode.h"

struct WeeklyEventUserData;

/// All that the boxes of a dungeon world hold at that difficulty, in the order of the tables.
ItemList DungeonPool(int worldId, WorldDifficultyType difficulty);

/// Equipment and hero shards come once a week from the two easier difficulties, and once from the two harder ones.
bool ComesOnlyOnce(const ItemPtr& item);

/// The equipment in there that the player has chosen to find: the first unless they have, and null if there is none.
/// The record keeps the choice.
ItemPtr ChosenEquipment(WeeklyEventUserData& record, int worldId, WorldDifficultyType difficulty);
