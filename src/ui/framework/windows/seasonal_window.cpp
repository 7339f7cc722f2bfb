#include "ui/framework/windows/seasonal_window.h"

#include "domain/time/time_manager.h"
#include "domain/time/until_date.h"
#include "platform/ui/canvas_group.h"
#include "ui/framework/navigation/screen_navigator.h"

Task<> CloseWithSeason(Ref<StackedWindow> window, int64_t secondsLeft) {
  const CancelToken token = window->RentalToken();
  if (secondsLeft > 0) {
    const int64_t end = TimeManager::Instance().NowInSeconds() + secondsLeft;
    co_await UntilDate(end, token);
    window->GetComponent<CanvasGroup>()->interactable = false;
    co_await UntilDate(end + 1, token);
  }
  co_await ScreenNavigator::ContainerManager()->CloseWindow(window);
}
