/*
 * Spaces out ad requests: Request starts a wait, and OnRequest is raised when it ends.
 */
#include "services/ads/request_strategy.h"

#include <algorithm>
#include <cmath>

#include "platform/core/wait.h"

void RequestCooldown::Request() {
  // Requests made during a wait are merged into it.
  if (std::exchange(_cooldown, true)) return;
  CallAfter(NextWaitSeconds(), _cancelSource.Token() | DestroyToken(), [this] { OnNextRequest(); });
}

void RequestCooldown::OnNextRequest() {
  // Cleared first, so a handler whose load fails at once can request again.
  _cooldown = false;
  OnRequest();
}

float ExponentialCooldown::NextWaitSeconds() {
  // With a base of 2 and a maximum of 3, attempts 1 to 4 wait 2, 4, 8 and 8 seconds.
  return static_cast<float>(std::trunc(std::pow(_baseValue, std::min(_maxRetryAttempt, ++_retryAttempt))));
}

// Cuts the interval to whole milliseconds: 1.2345 becomes 1.234.
float FixedCooldown::NextWaitSeconds() { return std::trunc(_interval * 1000) / 1000; }
