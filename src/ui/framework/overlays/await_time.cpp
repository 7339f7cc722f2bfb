#include "ui/framework/overlays/await_time.h"

#include "domain/time/time_manager.h"
#include "platform/core/wait.h"
#include "platform/net/network.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"

Task<> AwaitServerTime() {
  constexpr float kMostSeconds = 3;
  const auto isKnown = [] { return TimeManager::Instance().IsSyncedTimeWithServer; };
  if (isKnown() || !Network::IsReachable()) co_return;
  PopupUtility::ConnectInternet(true, true);  // asks for it
  co_await WhileAwaited(FinishesWithin(WaitUntil(isKnown), kMostSeconds));
}
