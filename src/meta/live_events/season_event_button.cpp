#include "meta/live_events/season_event_button.h"

#include "meta/live_events/season_event.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"

void SeasonEventButton::OnClicked() {
  ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, report, 0);
  event->ClickButtonOpenScreenEvent().Forget();
}

Task<> SeasonEventButton::OnRefresh() {
  event->CheckAndResetEvent();
  const bool isOn = event->CanShowButtonInMainMenu();
  Owner().SetActive(isOn);
  if (isOn) DelayRefresh(event->TimeRemainSeason() + 1).Forget();
  return {};
}

Task<> SeasonEventButton::DelayRefresh(int64_t seconds) {
  co_await Delay(static_cast<float>(seconds), waiting.Renew() | DisableToken());
  co_await OnRefresh();
}
