/*
 * Keeps a pass screen open no longer than its season, by a timer or by closing it at once.
 */
#include "meta/passes/pass_screen.h"

#include "platform/core/wait.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

constexpr int64_t kDay = 86400;

Task<> CloseScreensIn(int64_t seconds, CancelToken token) {
  // With more than a day left no timer is set.
  if (seconds > kDay) co_return;
  co_await Delay(static_cast<float>(seconds), token);
  co_await ScreenNavigator::CloseAllScreen(true);
}

}  // namespace

Task<> PassScreen::WillPopEnter(Args args) {
  Refresh();
  return BaseMenu::WillPopEnter(std::move(args));
}

bool PassScreen::StaysOpenFor(int64_t seconds) {
  if (seconds > 0) {
    // Renew replaces the token of the earlier wait, so repeated calls leave one timer.
    CloseScreensIn(seconds + 1, closing.Renew() | DisableToken()).Forget();
  } else if (IsActiveAndEnabled()) {
    ScreenNavigator::ContainerManager()->ClosePopup().Forget();
  }
  return seconds > 0;
}
