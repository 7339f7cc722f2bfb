/*
 * Sets the game's clock from the back end's time, or from the device when the request fails.
 */
#include "server/auth/server_time.h"

#include "config/setup/game_setup.h"
#include "domain/messages/app_messages.h"
#include "domain/time/time_manager.h"
#include "platform/core/bus.h"
#include "platform/services/game_backend_client.h"

void ServerTime::Sync(std::function<void(bool)> onDone) {
  GameBackendClient::Instance().GetTime(
      [onDone](const GetTimeResult& result) {
        TimeManager::Instance().Setup(GameSetup::Instance()->IsTestTimeServer ? DateTime::Now() : result.Time, true);
        // Follows Setup, so that subscribers find the new time. The fallback below does not
        // publish it.
        Bus::Publish(SyncTimeServer{});
        // Also true for the test setting, which uses the device's local time.
        if (onDone) onDone(true);
      },
      [onDone](const BackendError&) {
        FollowDevice();
        if (onDone) onDone(false);
      });
}

void ServerTime::FollowDevice() { TimeManager::Instance().Setup(DateTime::UtcNow(), false); }
