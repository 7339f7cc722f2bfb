#pragma once

#include "config/remote/unbiased_clock.h"
#include "foundation/helpers/singleton.h"
#include "platform/data/fields.h"

/// Measures how far the player has moved the device's clock, anew each time the app comes to the foreground.
class UnbiasedClockManager : public Singleton<UnbiasedClockManager> {
 public:
  /// The device's time without that shift.
  static DateTime UTCNow();

  void OnCreate() override;
  void OnAppPause(bool paused) override;
  void OnAppQuit() override;

  UnbiasedClock Unbiased;
  FIELDS(UnbiasedClockManager)
};
