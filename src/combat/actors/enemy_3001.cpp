/*
 * Registers the component; its behaviour stands in the header.
 */
#include "combat/actors/enemy_3001.h"

REGISTER_COMPONENT(Enemy3001)
