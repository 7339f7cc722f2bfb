#pragma once

#include "config/core/base_item.h"

/// The hero joins the player for the shards that a draw completed.
void UnlockHeroWithShards(int heroId);

/// For developers: the sizes of the packs, and whose they were.
void LogShards(const ItemList& packs);
