/*
 * Adds what the hero banners, the dice-like events and the weekly events need beyond parsing.
 * After a load, `LoadCompleteData` picks the open period or subscribes to the change of day. The
 * pick in `ServerData` is a copy that does not follow the clock, so `RecheckEvent` has to be
 * called to replace one that has ended. The weekly getters read what is there, while its
 * coroutines load on demand.
 */
#include "server/title/event_configs.h"

#include "config/core/config_utils.h"
#include "config/modes/weekly_event_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/bus.h"
#include "server/title/weekly_schedule.h"

bool HeroEventBannerConfigServer::IsActive() {
  if (GetData() && !GetData()->heroBanner.empty())
    return std::ranges::any_of(GetData()->heroBanner, &BaseEvent::IsOpen);
  // The answer stays no for this call even if the parse succeeds. With a loaded but empty list,
  // `Preload` returns at once.
  Preload();
  return false;
}

void EventDiceConfigServer::RecheckEvent() {
  // Passing false keeps `OnLoadCompleteData` silent, also when this runs as part of a load.
  if (!ServerData || !ServerData->IsOpen()) UpdateConfigEvent(false);
}

void EventDiceConfigServer::UpdateConfigEvent(bool canCallBack) {
  if (!GetData()) return;
  // Cleared first, so that nothing is held when no period is open.
  ServerData.reset();
  for (const BaseServerData& period : GetData()->baseServerData) {
    if (period.IsOpen()) ServerData = period;
  }
  if (canCallBack && OnLoadCompleteData) OnLoadCompleteData();
}

void EventDiceConfigServer::LoadCompleteData() {
  RecheckEvent();
  Bus::Publish(OnRefreshMainMenu{});
}

void WeeklyEventConfigServer::LoadCompleteData() {
  // `LoadData` parses again after `HandOut` has preloaded the config, so this can run twice; the
  // former subscription goes first.
  midnights.Dispose();
  midnights =
      Bus::Subscribe<NewDay>(this, [this] { *GetData() = WeeklyEventsAt(*GetData(), TimeManager::Instance().Now()); });
}

int64_t WeeklyEventConfigServer::GetSeason() const {
  if (_cheatSeasonId > 0) return _cheatSeasonId;
  return GetData() ? GetData()->Id : 0;
}

std::vector<WeeklyEvent> WeeklyEventConfigServer::GetWeeklyEventActive() const {
  std::vector<WeeklyEvent> events = GetData() ? GetData()->Events : std::vector<WeeklyEvent>();
  std::erase_if(events, [](const WeeklyEvent& event) { return !event.IsActivated; });
  return events;
}

Task<std::optional<std::vector<WeeklyEvent>>> WeeklyEventConfigServer::GetWeeklyEvents(DungeonType dungeonType) {
  if (!(co_await LoadData())->IsSuccess) co_return std::nullopt;
  std::vector<WeeklyEvent> events = GetData()->Events;
  std::erase_if(events, [&](const WeeklyEvent& event) {
    const auto* row = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetWeeklyEvent(event.EventId);
    // Events that the table does not know are dropped as well.
    return !row || row->dungeonType != dungeonType;
  });
  co_return events;
}

Task<> WeeklyEventConfigServer::CheatNextDayWeeklyEvent() {
  if (!(co_await LoadData())->IsSuccess) co_return;
  std::vector<int> activated = GetData()->ActivateFor(TimeManager::Instance().Now().Weekday());
  // `ActivateFor` has already switched the events; only the season stays. If {3, 5} is followed by
  // {3, 5} the season goes on, but {4} raises the id.
  if (activated == _weeklyEventCacheLast) co_return;
  ++_cheatSeasonId;
  Periods::Forget("weekly_events", _cheatSeasonId);
  _weeklyEventCacheLast = std::move(activated);
}
