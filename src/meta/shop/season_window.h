#pragma once

#include <cstdint>

#include "config/shop/offers.h"

/// When a triggered bundle is on show: in a window at the start of each season. Times are in seconds.
class SeasonWindow {
 public:
  SeasonWindow(const TimedBundleConfig& config, int64_t timeTrigger, int64_t now)
      : duration(config.availableDuration),
        length(config.repeatAfter + config.availableDuration),
        elapsed(now - timeTrigger) {}

  /// 0 for good when seasons have no length.
  int Season() const { return length == 0 ? 0 : static_cast<int>(elapsed / length); }
  /// Always, without a window.
  bool IsOpen() const { return duration < 1 || elapsed - Season() * length < duration; }
  /// Until the window of this season ends. Between two windows it is 0 or less.
  int64_t TimeRemain() const { return duration + Season() * length - elapsed; }

 private:
  int64_t duration;
  int64_t length;
  int64_t elapsed;
};
