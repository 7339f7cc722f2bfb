#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "platform/core/log.h"
#include "platform/data/fields.h"
#include "platform/data/json.h"

/// A season that gave way to another, as the player left it.
struct EndedSeason {
  std::string of;  // an event or a pass
  int64_t season = 0;
  int64_t timeEnded = 0;
  Json progress;
  FIELDS(EndedSeason, of, season, timeEnded, progress)
};

/// What had been taken in a day, week or month when the clock left it.
struct PeriodLeft {
  std::string of;
  int64_t end = 0;
  Json taken;
  FIELDS(PeriodLeft, of, end, taken)
};

/// The latest of each event and pass, oldest first.
struct EndedSeasonsRoamingData {
  std::vector<EndedSeason> Seasons;
  std::vector<PeriodLeft> Periods;  // the same for each kind of gift
  // Days are known by their last second.
  std::vector<int64_t> DaysBegun;  // the latest
  int64_t Day = 0;                 // the one in which the player was last
  int64_t DayBefore = 0;
  bool IsDayAgain = false;  // it had begun before the last one
  FIELDS(EndedSeasonsRoamingData, Seasons, Periods, DaysBegun, Day, DayBefore, IsDayAgain)
};

/// A clock that is ahead ends seasons before their time. Whoever starts a season therefore keeps the one before it, and
/// first asks for what has been kept of the new one: once the clock is right again, that one begins a second time.
namespace EndedSeasons {

/// One that is not over has only given way to an earlier one, as the clock was put right.
void KeepJson(std::string_view of, int64_t season, Json progress, bool isOver = true);
std::vector<Json> TakeBackJson(std::string_view of, int64_t season);

template <class Progress>
void Keep(std::string_view of, int64_t season, const Progress& progress, bool isOver = true) {
  KeepJson(of, season, ToJson(progress), isOver);
}

/// What was reached in a season that a wrong clock has ended, and then in those that seemed to follow it. Nothing of a
/// season that is new, or has ended by right.
template <class Progress>
std::vector<Progress> TakeBack(std::string_view of, int64_t season) {
  std::vector<Progress> seasons;
  for (const Json& kept : TakeBackJson(of, season)) {
    try {
      seasons.push_back(FromJson<Progress>(kept));
    } catch (const JsonError& error) {
      Log::Warning("A season of {} is unreadable: {}", of, error.what());
    }
  }
  return seasons;
}

/// Whether the present season has begun at a time that has not come yet.
bool HasBegunTooEarly(std::string_view of);
/// The number of the last season kept, or `otherwise`.
int64_t Latest(std::string_view of, int64_t otherwise);

/// Notes the day that the clock shows, so that none begins twice.
void EnterDay(int64_t day);
/// Corrects the end of a day, week or month that began by a wrong clock, given that of the present one. On a day that
/// had begun before, what was taken meanwhile counts for it, or for tomorrow if that is the day it was. On a new day a
/// period that ends too late is over.
void PullBack(int64_t& end, int64_t present);

void LeavePeriod(std::string_view of, int64_t end, Json taken);
/// The one that is running if `latest` is the last that it can end. Null when the clock has not been in it, or long
/// ago.
const PeriodLeft* PeriodNow(std::string_view of, int64_t latest);
bool IsRunning(int64_t end, int64_t latest);
/// The clock may leave a day, week or month and come back to it. What has been taken in each therefore goes with it, so
/// that none gives anything twice, and a look into another takes nothing away. `end` is that of the period which
/// `taken` speaks of. One that is new is left to end, for its owner to begin the next.
template <class... Taken>
void Turn(std::string_view of, int64_t& end, int64_t latest, Taken&... taken) {
  if (IsRunning(end, latest)) return;
  if (end > 1) LeavePeriod(of, end, Json::Array({ToJson(taken)...}));
  if (const PeriodLeft* now = PeriodNow(of, latest)) {
    try {
      size_t index = 0;
      std::tie(taken...) = std::tuple<Taken...>{FromJson<Taken>(now->taken.At(index++))...};
      end = now->end;
      return;
    } catch (const std::exception& error) {
      Log::Warning("What was taken of {} is unreadable: {}", of, error.what());
    }
  }
  if (end > latest) end = 1;
}

}  // namespace EndedSeasons
