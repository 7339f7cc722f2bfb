#pragma once

#include <cstdint>

#include "platform/time/date_time.h"

/// The device's local time, less whatever the player has moved the clock by, where the platform can tell.
class UnbiasedClock {
 public:
  DateTime Now() const;

  /// Call it at the start and whenever the app comes back to the foreground.
  void SessionStart();
  /// Call it when the app pauses or quits.
  void SessionEnd();

 private:
  int64_t _timeOffset = 0;  // seconds
};
