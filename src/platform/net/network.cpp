/*
 * Holds the one set of simulated conditions, handed out by reference so that changes reach every
 * caller.
 */
#include "platform/net/network.h"

#include "platform/core/global.h"

NetworkConditions& Network::Conditions() { return Global<NetworkConditions>(); }
