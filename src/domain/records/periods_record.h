#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "config/enums/item_types.h"
#include "domain/records/entry_list.h"
#include "domain/time/time_manager.h"
#include "platform/core/log.h"
#include "platform/data/fields.h"
#include "platform/data/json.h"
#include "platform/time/date_time.h"

/// What belongs to a day, a week or a season that the clock has left.
struct PeriodLeft {
  std::string of;      // a gift, an event, a pass
  int64_t number = 0;  // a season's, or the second in which the period ends
  Json parts;
  int64_t leftAt = 0;  // in seconds of play
  FIELDS(PeriodLeft, of, Named("end", number), Named("taken", parts), leftAt)
};

/// When something began or was last done, by a clock that has been put back since.
struct MomentAhead {
  std::string of;
  DateTime time;
  FIELDS(MomentAhead, of, time)
};

/// The clock is behind while it shows an earlier time than it has shown before. If the player meets it so on more than
/// five days in a row, it is right, and had been ahead. Before 2026 it is always behind: its battery was empty
/// at the first start.
struct ClockSeen {
  int64_t latest = 0;              // the latest time that it has shown, in seconds
  int64_t dayEnd = 0;              // of the day on which it was last behind
  int daysBehind = 0;              // in a row
  std::vector<std::string> begun;  // what has begun meanwhile
  FIELDS(ClockSeen, latest, dayEnd, daysBehind, begun)
};

/// A card that the player has bought.
struct PaidFor {
  std::string of;
  bool isAstray = false;  // the clock was behind then, or has been put back since
  int daysUsed = 0;
  int64_t dayEnd = 0;        // of the last of them
  int64_t left = 0;          // the seconds that it has from the day after that
  int64_t unused = 0;        // the same of one that has ended
  int64_t unusedBefore = 0;  // of the one before
  FIELDS(PaidFor, of, isAstray, daysUsed, dayEnd, left, unused, unusedBefore)
};

/// A payment for a premium lane of a pass: see `PassLane`.
struct PassPayment {
  std::string product;
  int64_t moment = 0;       // by the clock of then
  int64_t season = 0;       // in which it counts
  bool isAstray = false;    // a later season may have been running then
  std::vector<int> levels;  // that it has paid
  FIELDS(PassPayment, product, moment, season, isAstray, levels)
};

struct PeriodsRoamingData {
  std::vector<PeriodLeft> Periods;  // oldest first
  std::vector<MomentAhead> Moments;
  ClockSeen Clock;
  EntryList<PaidFor> Paid;
  std::vector<PassPayment> PassPayments;  // latest last

 private:
  void AfterLoad();

  std::vector<Json> Seasons;  // as earlier versions kept them
  FIELDS(PeriodsRoamingData, Seasons, Periods, Moments, Clock, Paid, PassPayments)
};

/// Whatever is reached or taken belongs to its day, week or season, and lies under that one's number. The clock may be
/// wrong, and so leave one for any other and come back. Whoever leaves a period puts aside what belongs to it, and
/// whoever enters one goes on with what lies there. So a look into another takes nothing away, and none gives anything
/// twice. The latest few of each kind lie there, and all that were left in the last two hours of play.
///
/// Who starts a season asks `Enter`; who gives something once a day, a week or a month asks `Begins`.
///
/// What runs from a moment on, such as an offer, has no period to lie under. Whoever begins it calls `Start`, and
/// whoever reads the moment first calls `PullBack`: begun by a clock that was wrong, it begins now.
///
/// What was paid for is neither lost nor given twice. A pass has `PassLane`s. A card calls `Buy`, then `Follow` in each
/// frame, and goes by `TimeOf` instead of the clock: it ends at its date, but if the clock turns out to have been
/// wrong, after so many days on which it has been of use.
namespace Periods {

void Leave(std::string_view of, int64_t number, Json parts);
void Forget(std::string_view of, int64_t number);
/// What lies there of the period, or null.
Json Left(std::string_view of, int64_t number);
/// Of all that lie there, oldest first.
std::vector<int64_t> Numbers(std::string_view of);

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

/// Lets `change` change the first part of the season that ended then, if it lies there.
template <class Part>
void ChangeEnded(std::string_view of, int64_t timeEnd, auto change) {
  for (const int64_t season : Numbers(of)) {
    Json parts = Left(of, season);
    Part part;
    if (!Read(of, parts, part) || part.timeEnd != timeEnd) continue;
    change(part);
    parts.Items().front() = ToJson(part);
    return Leave(of, season, std::move(parts));
  }
}

/// Whether a day, week or month with that end is the present one, which ends at `latest` at the latest.
bool IsRunning(int64_t end, int64_t latest);
/// The end of the one that lies there and is running, or 0.
int64_t RunningEnd(std::string_view of, int64_t latest);

/// True if the day, week or month is new: its owner then gives what comes with it. `end` is that of the one which the
/// parts speak of, and becomes that of the present one. One that has been left before goes on with its parts.
template <class... Parts>
bool Begins(std::string_view of, int64_t& end, int64_t latest, Parts&... parts) {
  if (IsRunning(end, latest)) return false;
  const int64_t running = RunningEnd(of, latest);
  const Json left = Left(of, running);
  if (end > 1) Leave(of, end, Json::Array({ToJson(parts)...}));
  const bool isKnown = Read(of, left, parts...);
  end = isKnown ? running : latest;
  return !isKnown;
}

/// The last second of that day.
int64_t EndOfDay(DateTime moment);

/// The same for what notes when it was `last` done. On a new day that becomes never.
template <class... Parts>
bool BeginsDay(std::string_view of, DateTime& last, Parts&... parts) {
  const DateTime now = TimeManager::Instance().Now();
  int64_t end = EndOfDay(last);
  if (IsRunning(end, EndOfDay(now))) return false;
  const bool isNew = Begins(of, end, EndOfDay(now), parts...);
  last = isNew ? DateTime() : now;
  return isNew;
}

int64_t& HeldTickets(TicketType type);

/// The same for the tickets that a mode gives each day. As many of those held as are `ofDay` go with it; the others
/// were bought, and stay. Whoever hands out more adds them to `ofDay`.
template <class... Parts>
bool BeginsTickets(TicketType type, int64_t& end, int64_t& ofDay, Parts&... parts) {
  ofDay = std::min(HeldTickets(type), ofDay);
  const int64_t bought = HeldTickets(type) - ofDay;
  const int64_t dayEnd = TimeManager::Instance().EndTimeOfDaySeconds();
  const bool isNew = Begins(fmt::format("{}_tickets", type), end, dayEnd, ofDay, parts...);
  HeldTickets(type) = bought + ofDay;
  return isNew;
}

/// Whether the clock is, as `ClockSeen` says.
bool IsBehind();
/// Whether it has begun anew, as after an empty battery.
bool IsClockUnset();
/// Whether it has shown that second, and has been put back since.
bool HasShown(int64_t second);
/// Something begins now that `BeginsAnew` or `PullBack` will ask about.
void Start(std::string_view of);
/// It is over, whatever the clock will say.
void End(std::string_view of);
void Buy(std::string_view of);
/// True once for what began while the clock was behind, as soon as it is right.
bool BeginsAnew(std::string_view of);
/// Counts the days on which a card that began then is of use. Tells whether it still runs.
bool Follow(std::string_view of, DateTime began, int64_t seconds);
/// How late it is for a card that began then.
DateTime TimeOf(std::string_view of, DateTime began);
int64_t TimeOf(std::string_view of, int64_t began);
/// A moment after `latest` becomes that, until the clock has come to it again or turns out to have been ahead.
void PullBack(std::string_view of, DateTime& moment, DateTime latest);
void PullBack(std::string_view of, int64_t& second, int64_t latest);

}  // namespace Periods
