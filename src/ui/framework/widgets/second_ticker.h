#pragma once

#include <functional>

#include "platform/core/cancel.h"

class Object;

/// Calls back on the next frame and from then on every second, in step with the date even at a low frame rate.
class SecondTicker {
 public:
  /// Takes the place of the ticking so far. It also ends with the owner.
  void Start(const Object& owner, std::function<void()> tick);
  void Stop() const { running.Cancel(); }

 private:
  CancelSource running;
};
