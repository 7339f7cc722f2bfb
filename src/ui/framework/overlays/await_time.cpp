/*
 * Returns at once when the time is synced or no network is reachable; otherwise it awaits the
 * server's time check, limited to three seconds.
 */
#include "ui/framework/overlays/await_time.h"

#include "domain/time/time_manager.h"
#include "platform/core/wait.h"
#include "platform/net/network.h"
#include "server/title/server_manager.h"
#include "ui/framework/overlays/while_loading.h"

Task<> AwaitServerTime() {
  constexpr float kMostSeconds = 3;
  if (TimeManager::Instance().IsSyncedTimeWithServer || !Network::IsReachable()) co_return;
  co_await WhileAwaited(FinishesWithin(ServerManager::Instance()->CheckTime(), kMostSeconds));
}
