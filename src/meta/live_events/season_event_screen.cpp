/*
 * Ties an event's screen to its season. ShowSeason writes the time left and sets a timer that
 * returns to the root screen, and disabling the screen cancels that timer.
 */
#include "meta/live_events/season_event_screen.h"

#include "meta/live_events/season_event.h"
#include "platform/core/wait.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/time_remain.h"

void SeasonEventScreen::OnDisable() {
  closing.Cancel();
  BaseMenu::OnDisable();
}

Task<> SeasonEventScreen::WillPopEnter(Args args) {
  Refresh();
  return BaseMenu::WillPopEnter(std::move(args));
}

bool SeasonEventScreen::ShowSeason(const SeasonEvent& event) {
  const int64_t left = event.TimeRemainSeason();
  if (left <= 0) {
    if (IsActiveAndEnabled()) ScreenNavigator::ContainerManager()->ClosePopup().Forget();
    return false;
  }
  timeRemain->SetTimeRemain(left, UITimeRemain::FormatType::AutoFullLong);
  // One second late on purpose: with 60 seconds left it fires after 61, when the season is surely
  // over.
  CallAfter(static_cast<float>(left + 1), closing.Renew(),
            [] { ScreenNavigator::ContainerManager()->PopToRootScreen(true).Forget(); });
  return true;
}

Task<> PreloadPopups(std::vector<std::string> keys) {
  for (const std::string& key : keys) {
    co_await NextFrame();
    co_await ScreenNavigator::ContainerManager()->PreLoadModalAsync(key);
  }
}
