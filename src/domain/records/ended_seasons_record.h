#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "config/enums/item_types.h"
#include "domain/records/value_user_data.h"
#include "platform/core/log.h"
#include "platform/data/fields.h"
#include "platform/data/json.h"
#include "platform/time/date_time.h"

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

/// When something was last done, by a clock that has been put back since.
struct MomentAhead {
  std::string of;
  DateTime time;
  FIELDS(MomentAhead, of, time)
};

/// The latest of each event, pass and kind of gift, oldest first.
struct EndedSeasonsRoamingData {
  std::vector<EndedSeason> Seasons;
  std::vector<PeriodLeft> Periods;
  std::vector<MomentAhead> Moments;
  ValueList DayTickets;  // by kind: how many of those held go with the day, at the most
  FIELDS(EndedSeasonsRoamingData, Seasons, Periods, Moments, DayTickets)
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

/// Leaves a season for another one, which may lie before it, and gives what had been reached in that.
template <class Progress>
Progress Exchange(std::string_view of, int64_t season, int64_t next, const Progress& progress) {
  std::vector<Progress> resumed = TakeBack<Progress>(of, next);
  Keep(of, season, progress, /*isOver=*/season < next);
  return resumed.empty() ? Progress() : std::move(resumed.front());
}

/// Whether the present season has begun at a time that has not come yet.
bool HasBegunTooEarly(std::string_view of);
/// The number of the last season kept, or `otherwise`.
int64_t Latest(std::string_view of, int64_t otherwise);

/// When something was last done becomes `latest` if it lies further ahead, until the clock is put right and has come to
/// it again. If the clock only runs on from there for days, it had been ahead, and the moment never was.
void PullBack(std::string_view of, DateTime& moment, DateTime latest);
void PullBack(std::string_view of, int64_t& second, int64_t latest);

/// A day's free tickets have just come. If the clock leaves the day, at most so many of those held go with it, and the
/// others stay. A mode that replaces all of them each day needs no limit.
void KeepDayTickets(TicketType type, int64_t most = INT64_MAX);

void LeavePeriod(std::string_view of, int64_t end, Json taken);
void ForgetPeriod(std::string_view of, int64_t end);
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
      [[maybe_unused]] size_t index = 0;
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
