#pragma once

#include "config/core/config_constants.h"
#include "platform/core/task.h"

/// Asks, once the game has started, whether to go on with a campaign run that was cut short.
struct NotifyPopupGameProgression {
  static constexpr int Priority = ConfigConstants::PriorityShowGameProgression;

  /// Ends when the player has answered, or at once when there is nothing to ask.
  static Task<> Action();
};
