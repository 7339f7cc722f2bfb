/*
 * Loads the schedule of weekly dungeons and hands each open event to one of the tab's views.
 * Opening the tab, choosing a hero, buying a sweep card and the start of a new day all end in
 * Refresh, the last two just while the tab is active.
 */
#include "meta/weekly_events/weekly_event_list.h"

#include "config/shop/iap_product_ids.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "meta/weekly_events/weekly_event_view.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIListWeeklyEvent)

void UIListWeeklyEvent::OnCreate() {
  EventTab::OnCreate();
  Bus::Subscribe<AfterBuyIAPComplete>(this, &UIListWeeklyEvent::AfterPurchase);
  Bus::Subscribe<NewDay>(this, [this] {
    // The schedule has turned by then.
    if (Owner().IsActive()) CallAfter(0, DisableToken(), [this] { Refresh().Forget(); });
  });
}

void UIListWeeklyEvent::AfterPurchase(const AfterBuyIAPComplete& purchase) {
  // Either card changes the play limit and the right to sweep, so the views have to be redrawn.
  const bool isSweepCard =
      purchase.productId == IAPProductIds::DungeonCard || purchase.productId == IAPProductIds::DungeonForeverCard;
  if (isSweepCard && Owner().IsActive()) Refresh().Forget();
}

Task<TabOpenResult> UIListWeeklyEvent::Open() {
  EventTab::Open().Forget();
  ZQAnalyticsService::button_click(ButtonClickCategory::mainmenu_event, ButtonClick::weekly_event, 0);
  co_await Refresh();
  co_return TabOpenResult();
}

Task<> UIListWeeklyEvent::Refresh() {
  ShowHeroes();
  WeeklyEventConfigServer& schedule = ServerManager::Instance()->WeeklyEvent;
  const bool isKnown = schedule.IsLoadedEventConfig();
  // Before the first load there is nothing valid to show. Later loads leave the present views in
  // place and skip the loading overlay.
  if (!isKnown) ShowFirstParts(weeklyEvents, 0);
  const ResponsePtr reply = co_await (isKnown ? schedule.LoadData() : WhileLoading(schedule.LoadData()));
  // The reset must come before SetData, because the views read play counts and progress from these
  // records. After a failed reply the records stay untouched.
  if (reply && reply->IsSuccess) {
    PlayerData::Manager().EventRoammingData->CheckAndResetWeeklyEvent(schedule.GetSeason());
  }
  const std::vector<WeeklyEvent> open = schedule.GetWeeklyEventActive();
  for (size_t i = 0; i < weeklyEvents.size(); ++i) {
    ShowPart(weeklyEvents[i], i < open.size());
    if (i < open.size()) weeklyEvents[i]->SetData(open[i], _heroId);
  }
}
