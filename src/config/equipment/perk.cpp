/*
 * Registers the plain perk, whose records carry only text and an icon.
 */
#include "config/equipment/perk.h"

REGISTER_TYPE(Perk)
