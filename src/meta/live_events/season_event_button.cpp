/*
 * Shows an event's menu button while the event runs and hides it otherwise. Each refresh updates
 * the season, decides whether the button is visible, and then starts a wait for the season's end,
 * which refreshes the place once more.
 */
#include "meta/live_events/season_event_button.h"

#include "domain/time/time_manager.h"
#include "domain/time/until_date.h"
#include "meta/live_events/scheduled_event.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/widgets/time_remain.h"

Task<> ShowTimeLeft(Ref<Component> menuEntry, Ref<IRefresh> place, int64_t seconds, CancelToken token) {
  if (const Ref<UITimeRemain> left = menuEntry->GetComponentInChildren<UITimeRemain>())
    left->SetTimeRemain(seconds, TimeRemainFormatType::Auto);
  // The place is used after the wait, so the token has to be cancelled before it goes away.
  // OnRefresh joins in the disable token for that.
  co_await UntilDate(TimeManager::Instance().NowInSeconds() + seconds, token);
  co_await place->OnRefresh();
}

void SeasonEventButton::OnClicked() {
  ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, report, 0);
  event->ClickButtonOpenScreenEvent().Forget();
}

Task<> SeasonEventButton::OnRefresh() {
  event->CheckAndResetEvent();
  const bool isInTime = !waitsForClock || TimeManager::Instance().IsSyncedTimeWithServer;
  const bool isOn = isInTime && event->CanShowButtonInMainMenu();
  Owner().SetActive(isOn);
  if (!isOn) return {};
  event->CountLoginDay();  // A level may just have opened the event.
  ShowTimeLeft(Ref<Component>(this), Ref<IRefresh>(this), event->TimeRemainSeason(), waiting.Renew() | DisableToken())
      .Forget();
  return {};
}
