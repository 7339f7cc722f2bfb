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

/// What belongs to a day, a week or a season that the clock has left.
struct PeriodLeft {
  std::string of;      // a gift, an event, a pass
  int64_t number = 0;  // a season's, or the second in which the period ends
  Json parts;
  FIELDS(PeriodLeft, of, Named("end", number), Named("taken", parts))
};

/// When something was last done, by a clock that has been put back since.
struct MomentAhead {
  std::string of;
  DateTime time;
  FIELDS(MomentAhead, of, time)
};

struct PeriodsRoamingData {
  std::vector<PeriodLeft> Periods;  // the latest of each event, pass and kind of gift, oldest first
  std::vector<MomentAhead> Moments;
  ValueList DayTickets;  // by kind: how many of those held go with the day, at the most

 private:
  void AfterLoad();

  std::vector<Json> Seasons;  // as earlier versions kept them
  FIELDS(PeriodsRoamingData, Seasons, Periods, Moments, DayTickets)
};

/// Whatever is reached or taken belongs to its day, week or season. The clock may be wrong, and so leave one for any
/// other and come back. Whoever leaves a period puts aside what belongs to it, and whoever enters one goes on with what
/// lies there. So a look into another takes nothing away, and none gives anything twice.
namespace Periods {

void Leave(std::string_view of, int64_t number, Json parts);
void Forget(std::string_view of, int64_t number);
/// What lies there of the period, or null.
Json Left(std::string_view of, int64_t number);

template <class... Parts>
bool Read(std::string_view of, const Json& left, Parts&... parts) {
  if (left.IsNull()) return false;
  try {
    [[maybe_unused]] size_t index = 0;
    std::tie(parts...) = std::tuple<Parts...>{FromJson<Parts>(left.At(index++))...};
    return true;
  } catch (const std::exception& error) {
    Log::Warning("What was left of {} is unreadable: {}", of, error.what());
    return false;
  }
}

/// The parts become those of season `next`, which may lie before `season`. If it is new, they stay as they are, for
/// their owner to begin it.
template <class... Parts>
bool Enter(std::string_view of, int64_t season, int64_t next, Parts&... parts) {
  const Json left = next != season ? Left(of, next) : Json();
  Leave(of, season, Json::Array({ToJson(parts)...}));
  return Read(of, left, parts...);
}

/// Where all of them lie.
std::vector<PeriodLeft>& All();
void Save();
/// Lets `change` change the first part of the season that ended then, if it lies there.
template <class Part>
void ChangeEnded(std::string_view of, int64_t timeEnd, auto change) {
  for (PeriodLeft& left : All()) {
    Part part;
    if (left.of != of || !Read(of, left.parts, part) || part.timeEnd != timeEnd) continue;
    change(part);
    left.parts.Items().front() = ToJson(part);
    Save();
    return;
  }
}

bool IsRunning(int64_t end, int64_t latest);
/// The end of the one left that is running if `latest` is the last that it can end, or 0.
int64_t RunningEnd(std::string_view of, int64_t latest);
/// The same for what is given once a day, week or month, which is known by its end. One that is new is left to end, for
/// its owner to begin the next.
template <class... Taken>
void Turn(std::string_view of, int64_t& end, int64_t latest, Taken&... taken) {
  if (IsRunning(end, latest)) return;
  const int64_t running = RunningEnd(of, latest);
  const Json left = Left(of, running);
  if (end > 1) Leave(of, end, Json::Array({ToJson(taken)...}));
  if (Read(of, left, taken...)) {
    end = running;
  } else if (end > latest) {
    end = 1;
  }
}

/// When something was last done becomes `latest` if it lies further ahead, until the clock is put right and has come to
/// it again. If the clock only runs on from there for days, it had been ahead, and the moment never was.
void PullBack(std::string_view of, DateTime& moment, DateTime latest);
void PullBack(std::string_view of, int64_t& second, int64_t latest);

/// A day's free tickets have just come. If the clock leaves the day, at most so many of those held go with it, and the
/// others stay. A mode that replaces all of them each day needs no limit.
void KeepDayTickets(TicketType type, int64_t most = INT64_MAX);

}  // namespace Periods
