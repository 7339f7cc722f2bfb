#pragma once

#include "platform/data/enum.h"

/// A hero's element. `RainBow` is the essence that serves any.
ENUM(HeroElementalType, RainBow = -1, Iron, Fire, Poison, Lightning, Ice, Mystic)

/// Picks a hero's voice.
ENUM(Gender, Male, Female, Other)
