/*
 * Deactivates its own object as soon as OnStart runs.
 */
#include "foundation/helpers/disable_in_gameplay.h"

#include "platform/data/fields.h"

REGISTER_COMPONENT(DisableInGameplay)

void DisableInGameplay::OnStart() { Owner().SetActive(false); }
