#include "meta/live_events/season_event_button.h"

#include "domain/time/time_manager.h"
#include "meta/live_events/season_event.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/widgets/time_remain.h"

void ShowTimeLeft(Component& menuEntry, int64_t seconds) {
  if (const Ref<UITimeRemain> left = menuEntry.GetComponentInChildren<UITimeRemain>())
    left->SetTimeRemain(seconds, TimeRemainFormatType::Auto);
}

void SeasonEventButton::OnClicked() {
  ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, report, 0);
  event->ClickButtonOpenScreenEvent().Forget();
}

Task<> SeasonEventButton::OnRefresh() {
  event->CheckAndResetEvent();
  const bool isInTime = !countsDays || TimeManager::Instance().IsSyncedTimeWithServer;
  const bool isOn = isInTime && event->CanShowButtonInMainMenu();
  Owner().SetActive(isOn);
  if (isOn && countsDays) event->CountLoginDay();
  if (isOn) {
    ShowTimeLeft(*this, event->TimeRemainSeason());
    DelayRefresh(event->TimeRemainSeason() + 1).Forget();
  }
  return {};
}

Task<> SeasonEventButton::DelayRefresh(int64_t seconds) {
  co_await Delay(static_cast<float>(seconds), waiting.Renew() | DisableToken());
  co_await OnRefresh();
}
