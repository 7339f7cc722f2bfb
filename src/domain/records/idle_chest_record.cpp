/*
 * Registers the record of the idle chest.
 */
#include "domain/records/idle_chest_record.h"

REGISTER_TYPE(IdleChestRoamingData)
