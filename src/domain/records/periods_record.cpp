/*
 * Keeps timed things in order when the device's clock is wrong or put back. `IsBehind` compares
 * the present with the latest second seen and updates that record as it does so; `HasShown`,
 * `Start`, `BeginsAnew`, `Follow` and `PullBack` build on its answer. Paid terms marked astray are
 * measured by days of use instead of the clock, through `TimeOf`. Apart from that, it stores what
 * was left in periods, by name and number.
 */
#include "domain/records/periods_record.h"

#include <algorithm>
#include <utility>

#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"

REGISTER_TYPE(PeriodsRoamingData)

namespace {

constexpr int kKeptOfEach = 4;
/// However many wrong clocks follow each other: whoever has played on for so long since has the right one.
constexpr int64_t kKeptSeconds = 7200;
/// Sooner or later somebody notices that the clock is behind.
constexpr int kDaysBehind = 5;
constexpr int64_t kMostUnused = 365 * TimeManager::TIME_SECONDS_OF_DAY;

RecordSlot<PeriodsRoamingData>& Record() { return PlayerData::Manager().PeriodsRoamingData; }
int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

/// The clock is behind by more than what is put right now and then.
bool IsPutBack() {
  constexpr int64_t kCorrection = 3600;
  return Periods::HasShown(Now() + kCorrection);
}

PaidFor* Payment(std::string_view of) { return Record()->Paid.Find(&PaidFor::of, of); }

void NoteUse(std::string_view of) {
  PaidFor& paid = Record()->Paid.FindOrAdd(&PaidFor::of, of);
  const int64_t today = TimeManager::Instance().EndTimeOfDaySeconds();
  if (!Periods::Begins(fmt::format("{} used", of), paid.dayEnd, today)) return;
  ++paid.daysUsed;
  Record().Save();
}

auto Is(std::string_view of, int64_t number) {
  return [=](const PeriodLeft& left) { return left.of == of && left.number == number; };
}

}  // namespace

void PeriodsRoamingData::AfterLoad() {
  constexpr int64_t kMostDays = 100'000;
  for (PaidFor& paid : Paid) {
    paid.daysUsed = static_cast<int>(std::clamp<int64_t>(paid.daysUsed, 0, kMostDays));
    paid.unusedBefore = std::clamp<int64_t>(paid.unusedBefore, 0, kMostUnused);
  }
  // Earlier versions put tickets aside in another form.
  std::erase_if(Periods, [](const PeriodLeft& left) { return left.of.ends_with(" tickets"); });
  // Progress with a `record` or `season` member is split into its parts; other progress becomes a
  // single part. Emptying `Seasons` keeps its entries from being converted twice.
  for (const Json& season : std::exchange(Seasons, {})) {
    const Json& progress = season["progress"];
    Json parts = Json::Array();
    if (progress.Has("record") || progress.Has("season")) {
      for (const JsonMember& part : progress.Members()) parts.Push(part.value);
    } else {
      parts.Push(progress);
    }
    Periods.push_back({season.At("of").AsString(), season.At("season").AsInt64(), std::move(parts)});
  }
}

void Periods::Leave(std::string_view of, int64_t number, Json parts) {
  std::vector<PeriodLeft>& periods = Record()->Periods;
  std::erase_if(periods, Is(of, number));
  // Age is measured in time played, not by the clock. An entry left at 10,000 seconds may go from
  // 17,200 on; until then the list grows past four rather than lose it.
  const int64_t played = PlayerData::Manager().AnalyticsRoamingData->onlineTime;
  while (std::ranges::count(periods, of, &PeriodLeft::of) >= kKeptOfEach) {
    const auto oldest = std::ranges::find(periods, of, &PeriodLeft::of);
    if (played < oldest->leftAt + kKeptSeconds) break;
    periods.erase(oldest);
  }
  periods.push_back({std::string(of), number, std::move(parts), played});
  Record().Save();
}

void Periods::Forget(std::string_view of, int64_t number) {
  std::erase_if(Record()->Periods, Is(of, number));
  Record().Save();
}

Json Periods::Left(std::string_view of, int64_t number) {
  const std::vector<PeriodLeft>& periods = Record()->Periods;
  const auto left = std::ranges::find_if(periods, Is(of, number));
  return left != periods.end() ? left->parts : Json();
}

std::vector<int64_t> Periods::Numbers(std::string_view of) {
  std::vector<int64_t> numbers;
  for (const PeriodLeft& left : Record()->Periods) {
    if (left.of == of) numbers.push_back(left.number);
  }
  return numbers;
}

bool Periods::IsRunning(int64_t end, int64_t latest) {
  // Until the back end has told the time, the device's may be behind it.
  return end == latest || (end > Now() && (end < latest || !TimeManager::Instance().IsSyncedTimeWithServer));
}

// Here the numbers are the periods' end seconds. The first running one in list order wins; 0 means
// none.
int64_t Periods::RunningEnd(std::string_view of, int64_t latest) {
  const std::vector<int64_t> ends = Numbers(of);
  const auto running = std::ranges::find_if(ends, [&](int64_t end) { return IsRunning(end, latest); });
  return running != ends.end() ? *running : 0;
}

int64_t Periods::EndOfDay(DateTime moment) { return moment.Date().AddDays(1).ToUnixSeconds() - 1; }

int64_t& Periods::HeldTickets(TicketType type) {
  return PlayerData::Manager().CurrencyRoammingData->GetCurrency(ItemType::Ticket, static_cast<int>(type)).value;
}

bool Periods::IsClockUnset() {
  return std::min(TimeManager::Instance().Now(), TimeManager::NowLocal()).Year() < ConfigConstants::FirstYear;
}

// `IsBehind` comes first because it brings `latest` up to date. While the clock is not behind, the
// answer is no, even for a second long past.
bool Periods::HasShown(int64_t second) {
  // A player's first clock may be the one with the empty battery.
  return IsBehind() && (IsClockUnset() || Record()->Clock.latest >= second);
}

// A later day than the last one noted adds to the days behind, an earlier one starts again at 1.
// If the latest second seen was on the 20th and the clock now says the 10th, with play each day,
// the 10th counts 1 and the 14th 5; on the 15th the count is 6 and the clock is believed.
bool Periods::IsBehind() {
  ClockSeen& clock = Record()->Clock;
  const int64_t now = Now();
  if (now >= clock.latest && !IsClockUnset()) {
    clock.latest = now;
    clock.daysBehind = 0;
    return false;
  }
  const int64_t before = std::exchange(clock.dayEnd, TimeManager::Instance().EndTimeOfDaySeconds());
  if (before != clock.dayEnd) clock.daysBehind = before < clock.dayEnd ? clock.daysBehind + 1 : 1;
  if (IsClockUnset() || clock.daysBehind <= kDaysBehind) return true;
  // Moments still ahead are dropped as well, or `PullBack` would restore them once their time
  // came.
  clock = {.latest = now};
  std::erase_if(Record()->Moments, [&](const MomentAhead& ahead) { return ahead.time.ToUnixSeconds() > now; });
  Record().Save();
  return false;
}

void Periods::Start(std::string_view of) {
  End(of);
  if (IsBehind()) Record()->Clock.begun.emplace_back(of);
}

void Periods::End(std::string_view of) {
  std::erase(Record()->Clock.begun, of);
  std::erase_if(Record()->Moments, [&](const MomentAhead& ahead) { return ahead.of == of; });
}

void Periods::Buy(std::string_view of) {
  PaidFor& paid = Record()->Paid.FindOrAdd(&PaidFor::of, of);
  // The new entry is built before the old one is replaced, so `unused` of the last term carries
  // over while fields not named here return to their defaults.
  paid = {.of = std::string(of), .isAstray = IsPutBack(), .unusedBefore = paid.unused};
  Record().Save();
}

bool Periods::BeginsAnew(std::string_view of) {
  // The name is struck off only when the clock is not behind, so a start under a wrong clock gives
  // true just once.
  if (IsBehind() || std::erase(Record()->Clock.begun, of) == 0) return false;
  // Neither may be stored without the other.
  PlayerData::RequestSave();
  return true;
}

bool Periods::Follow(std::string_view of, DateTime began, int64_t seconds) {
  PaidFor* paid = Payment(of);
  const bool isSynced = TimeManager::Instance().IsSyncedTimeWithServer;
  const int64_t since = (TimeManager::Instance().Now() - began).WholeSeconds();
  constexpr int64_t kBehind = kDaysBehind * TimeManager::TIME_SECONDS_OF_DAY;
  // The fifth day is the last on which `IsPutBack` can still tell, since `IsBehind` believes the
  // clock on the sixth. A term of 30 days is looked at until 35 days after its start.
  const bool isDateWrong = since < 0 || (since < seconds + kBehind && Record()->Clock.daysBehind == kDaysBehind);
  if (paid && isSynced) paid->isAstray |= isDateWrong && IsPutBack();
  const bool isRunning = (TimeOf(of, began) - began).WholeSeconds() < seconds;
  if (isRunning && isSynced) NoteUse(of);
  if (paid) {
    // Worked out after `NoteUse`, and less the day in progress: 10 days into a term of 30, 19 are
    // left. If the term is next found over, these 19 become `unused` for the following purchase.
    const int64_t left = seconds - (TimeOf(of, began) - began).WholeSeconds() - TimeManager::TIME_SECONDS_OF_DAY;
    if (isRunning) paid->left = std::clamp<int64_t>(left, 0, kMostUnused);
    paid->unused = isRunning ? 0 : paid->left;
  }
  return isRunning;
}

// With 4 days counted before today, an astray term is 4 - 0 - 1 = 3 days old; once today is
// counted as the fifth, 5 - 1 - 1 is 3 too, so counting does not shift the result. Time carried
// over is taken off, which can put the result before `began` and so lengthens the term.
DateTime Periods::TimeOf(std::string_view of, DateTime began) {
  const PaidFor* paid = Payment(of);
  if (!paid || !paid->isAstray) return TimeManager::Instance().Now();
  const bool isUsedToday = paid->dayEnd == TimeManager::Instance().EndTimeOfDaySeconds();
  // What begins at noon is of use on one day more than it lasts.
  const int64_t daysBefore = std::max(paid->daysUsed - isUsedToday - 1, 0);
  const int64_t used = daysBefore * TimeManager::TIME_SECONDS_OF_DAY - paid->unusedBefore;
  const TimeSpan fraction = began - DateTime::FromUnixSeconds(began.ToUnixSeconds());
  const DateTime time = DateTime::FromUnixSeconds(began.ToUnixSeconds() + used);
  return time < DateTime::MaxValue() ? time + fraction : time;
}

int64_t Periods::TimeOf(std::string_view of, int64_t began) {
  return TimeOf(of, DateTime::FromUnixSeconds(began)).ToUnixSeconds();
}

// Moves a moment that lies ahead back to `latest`. If the clock is behind, the old value is set
// aside: a moment on the 20th becomes the 10th, and returns once `latest` reaches the 20th.
void Periods::PullBack(std::string_view of, DateTime& moment, DateTime latest) {
  if (moment == DateTime::MaxValue()) moment = latest;  // No clock shows that: the save was damaged.
  if (!TimeManager::Instance().IsSyncedTimeWithServer) return;
  if (BeginsAnew(of)) moment = latest;
  std::vector<MomentAhead>& moments = Record()->Moments;
  const size_t reached = std::erase_if(moments, [&](const MomentAhead& ahead) {
    if (ahead.of != of || ahead.time > latest) return false;
    moment = std::max(moment, ahead.time);
    return true;
  });
  if (moment > latest) {
    const DateTime ahead = std::exchange(moment, latest);
    if (IsBehind()) moments.push_back({std::string(of), ahead});
  } else if (reached == 0) {
    return;
  }
  Record().Save();
}

void Periods::PullBack(std::string_view of, int64_t& second, int64_t latest) {
  DateTime moment = DateTime::FromUnixSeconds(second);
  PullBack(of, moment, DateTime::FromUnixSeconds(latest));
  second = moment.ToUnixSeconds();
}
