#pragma once

#include "platform/data/enum.h"

/// `Basic` orbs come from a rune, the others from the spirit boons.
ENUM(OrbType, Fire, Ice, Lightning, Poison, Basic)
