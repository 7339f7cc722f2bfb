/*
 * Registers the type and hands out its one shared instance.
 */
#include "combat/vitals/strike_node_data.h"

#include "platform/core/global.h"

REGISTER_TYPE(StrikeNodeData)

const StrikeNodeData& StrikeNodeData::Default() { return Global<StrikeNodeData>(); }
