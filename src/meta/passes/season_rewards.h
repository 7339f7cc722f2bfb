#pragma once

#include "config/core/base_item.h"

/// Tells of what the player has received because a pass's season ended before he took it, once the menu is free.
void AnnounceSeasonRewards(const ItemList& received);
