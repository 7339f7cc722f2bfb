/*
 * Registers the component type, which has no fields or behaviour of its own.
 */
#include "domain/run/auto_save_data.h"

REGISTER_COMPONENT(AutoSaveData)
