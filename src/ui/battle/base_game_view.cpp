/*
 * Registers the base view, whose methods are all defined in its header.
 */
#include "ui/battle/base_game_view.h"

#include "platform/data/fields.h"

REGISTER_COMPONENT(UIBaseGameView)
