/*
 * Decides from the game's clock whether a period is open, which season a repeating schedule is in,
 * and which weekly events a day activates. The clock is read anew on each call, so answers change
 * without any change in the data. The season's times rest on the stored `SeasonId`, not on a fresh
 * calculation.
 */
#include "server/title/schedules.h"

#include "domain/time/time_manager.h"

namespace {

DateTime Now() { return TimeManager::Instance().Now(); }
int64_t NowInSeconds() { return Now().ToUnixSeconds(); }

}  // namespace

bool BaseEvent::IsActiveEvent() const {
  return IsActive && Now() >= StartDate && EndDate.ToUnixSeconds() >= NowInSeconds();
}

bool BaseEvent::IsOpen() const { return IsActive && Now() > StartDate && Now() < EndDate; }

int64_t BaseServerData::TimeRemainSeason() const { return EndTime() - NowInSeconds(); }

int BaseEventSeasonConfigServer::SeasonAt(int64_t time) const {
  // Guards the division below against a length of zero.
  if (DurationSeason < 1) return 0;
  const int64_t elapsed = time - StartDate.ToUnixSeconds();
  // Rounds down, where plain division rounds towards zero. With seasons of 100 seconds, 250 gives
  // season 2, and -30 gives 0 - 1 = -1.
  return static_cast<int>(elapsed / DurationSeason - (elapsed % DurationSeason < 0 ? 1 : 0));
}

int BaseEventSeasonConfigServer::CalculateArenaSeasonCurrent() const { return SeasonAt(NowInSeconds()); }

int64_t BaseEventSeasonConfigServer::GetTimeRemainCanPlay() const { return GetEndTimeCanPlay() - NowInSeconds(); }

bool BaseEventSeasonConfigServer::IsMaintained() const {
  // With a season of 100 seconds and a rest of 20, season 0 rests from second 80 up to and
  // including 99.
  return GetEndTimeCanPlay() <= NowInSeconds() && NowInSeconds() < GetTimeNextSeason();
}

bool BaseEventSeasonConfigServer::IsActiveEvent() const {
  return IsActive && Now() >= StartDate && NowInSeconds() <= GetEndTimeCanPlay();
}

std::vector<DayOfWeek> WeeklyEvent::GetListDayOfWeek() const {
  std::vector<DayOfWeek> days;
  for (const EventSchedule& schedule : Schedules) days.push_back(schedule.DayOfWeek);
  return days;
}

std::vector<int> WeeklyEventData::ActivateFor(DayOfWeek day) {
  std::vector<int> activated;
  for (WeeklyEvent& event : Events) {
    event.IsActivated = std::ranges::count(event.Schedules, day, &EventSchedule::DayOfWeek) > 0;
    if (event.IsActivated) activated.push_back(event.EventId);
  }
  // Sorted so that two days' lists compare equal whatever the order of `Events`.
  std::ranges::sort(activated);
  return activated;
}
