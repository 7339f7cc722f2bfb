#pragma once

#include "config/core/config_constants.h"

/// As `Global<CloudLoadLimit>()`: how long the player waits between two loads of the cloud save, once the free ones are
/// used up. Testers lift it until the game ends.
struct CloudLoadLimit {
  TimeSpan wait = ConfigConstants::DayCanLoadUserData;
};
