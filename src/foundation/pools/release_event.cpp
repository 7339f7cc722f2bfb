#include "foundation/pools/release_event.h"

#include "platform/data/fields.h"

REGISTER_COMPONENT(ComponentReleaseEvent)

// The token also fires for an object that was never active, which OnDestroy does not.
ComponentReleaseEvent::ComponentReleaseEvent() : onDestroyed(DestroyToken().OnCancel([this] { Dispatched(); })) {}
