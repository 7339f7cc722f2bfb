#pragma once

#include "platform/host/launch.h"

/// Where the game begins, in a window and in a playtest alike, and again after every restart. Whatever a lower layer
/// needs from a higher one is bound here, before the first scene loads.
void StartGame(const LaunchOptions& options);
