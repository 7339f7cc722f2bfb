/*
 * Registers the arena's root component, which holds data and has no behaviour.
 */
#include "arena/duel/arena_map_configuration.h"

#include "platform/physics/collider_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(ArenaMapConfiguration)
