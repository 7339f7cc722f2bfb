#include "domain/records/periods_record.h"

#include <algorithm>
#include <utility>

#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"

REGISTER_TYPE(PeriodsRoamingData)

namespace {

/// So many wrong clocks may follow each other.
constexpr int kKeptOfEach = 4;
/// Sooner or later somebody notices that the clock is behind.
constexpr int kDaysBehind = 5;

RecordSlot<PeriodsRoamingData>& Record() { return PlayerData::Manager().PeriodsRoamingData; }
int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

auto Is(std::string_view of, int64_t number) {
  return [=](const PeriodLeft& left) { return left.of == of && left.number == number; };
}

}  // namespace

void PeriodsRoamingData::AfterLoad() {
  // Earlier versions put tickets aside in another form.
  std::erase_if(Periods, [](const PeriodLeft& left) { return left.of.ends_with(" tickets"); });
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
  const auto known = std::ranges::find_if(periods, Is(of, number));
  if (known != periods.end()) {
    if (known->parts == parts) return;
    periods.erase(known);
  } else if (std::ranges::count(periods, of, &PeriodLeft::of) >= kKeptOfEach) {
    periods.erase(std::ranges::find(periods, of, &PeriodLeft::of));
  }
  periods.push_back({std::string(of), number, std::move(parts)});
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

int64_t Periods::RunningEnd(std::string_view of, int64_t latest) {
  const std::vector<int64_t> ends = Numbers(of);
  const auto running = std::ranges::find_if(ends, [&](int64_t end) { return IsRunning(end, latest); });
  return running != ends.end() ? *running : 0;
}

int64_t Periods::EndOfDay(DateTime moment) { return moment.Date().AddDays(1).ToUnixSeconds() - 1; }

int64_t& Periods::HeldTickets(TicketType type) {
  return PlayerData::Manager().CurrencyRoammingData->GetCurrency(ItemType::Ticket, static_cast<int>(type)).value;
}

void Periods::PullBack(std::string_view of, DateTime& moment, DateTime latest) {
  const TimeManager& time = TimeManager::Instance();
  if (!time.IsSyncedTimeWithServer) return;
  const DateTime now = time.Now();
  const int64_t today = time.EndTimeOfDaySeconds();
  std::vector<MomentAhead>& moments = Record()->Moments;
  for (MomentAhead& ahead : moments) {
    if (ahead.of != of) continue;
    if (ahead.time <= now) moment = std::max(moment, ahead.time);
    const int64_t before = std::exchange(ahead.dayEnd, today);
    if (before != today) ahead.daysSeen = before < today ? ahead.daysSeen + 1 : 1;
  }
  const size_t settled = std::erase_if(moments, [&](const MomentAhead& ahead) {
    return ahead.of == of && (ahead.time <= now || ahead.daysSeen > kDaysBehind);
  });
  if (moment > latest) {
    moments.push_back({std::string(of), std::exchange(moment, latest), today, 1});
  } else if (settled == 0) {
    return;
  }
  Record().Save();
}

void Periods::PullBack(std::string_view of, int64_t& second, int64_t latest) {
  DateTime moment = DateTime::FromUnixSeconds(second);
  PullBack(of, moment, DateTime::FromUnixSeconds(latest));
  second = moment.ToUnixSeconds();
}
