#pragma once

#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"

class Scope;

/// One of each feature that the game has, in the order in which they hear of everything.
MenuFeatures MakeMenuFeatures(Scope& scope);
