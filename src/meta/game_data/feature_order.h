#pragma once

#include <memory>
#include <vector>

#include "meta/menu_feature.h"

class Scope;

using MenuFeatures = std::vector<std::shared_ptr<MenuFeature>>;

/// One of each feature that the game has, in the order in which they hear of everything.
MenuFeatures MakeMenuFeatures(Scope& scope);
