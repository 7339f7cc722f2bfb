/*
 * Registers the map object component, whose members are defined in its header.
 */
#include "map/objects/map_object.h"

REGISTER_COMPONENT(MapObjectBase)
