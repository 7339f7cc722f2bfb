#pragma once

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/scene/component.h"
#include "platform/ui/press_guard.h"

/// Lets the player read or see first what its control does.
class PressDelay : public Component, public IPressDelay {
 public:
  void Start(double seconds) { readyAt = std::max(readyAt, Clock::UnscaledTime() + seconds); }
  double SecondsUntilReady() const override { return std::max(readyAt - Clock::UnscaledTime(), 0.0); }

 private:
  double readyAt = 0;
};
