#pragma once

#include <functional>

/// Sets the game's clock. One that is synced already stays as it is.
namespace ServerTime {

/// Asks the back end, for which the player must be signed in, and falls back on the device.
void Sync(std::function<void(bool synced)> onDone = {});
void FollowDevice();

}  // namespace ServerTime
