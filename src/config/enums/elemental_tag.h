#pragma once

#include "platform/data/enum.h"

/// A boon's element. A `Duo` joins two.
ENUM(ElementalTag, Normal, Fire, Lightning, Cold, Poison, Duo)
