#include "domain/records/periods_record.h"

#include <algorithm>
#include <utility>

#include "domain/player/player_data.h"
#include "domain/time/time_manager.h"

REGISTER_TYPE(PeriodsRoamingData)

namespace {

constexpr int kKeptOfEach = 8;
/// Sooner or later somebody notices that the clock is behind.
constexpr int64_t kLongestBehind = 3 * TimeManager::TIME_SECONDS_OF_DAY;

RecordSlot<PeriodsRoamingData>& Record() { return PlayerData::Manager().PeriodsRoamingData; }
int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

auto Is(std::string_view of, int64_t number) {
  return [=](const PeriodLeft& left) { return left.of == of && left.number == number; };
}

}  // namespace

void PeriodsRoamingData::AfterLoad() {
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

std::vector<PeriodLeft>& Periods::All() { return Record()->Periods; }
void Periods::Save() { Record().Save(); }

bool Periods::IsRunning(int64_t end, int64_t latest) { return end >= Now() && end <= latest; }

int64_t Periods::RunningEnd(std::string_view of, int64_t latest) {
  const std::vector<PeriodLeft>& periods = Record()->Periods;
  const auto left = std::ranges::find_if(
      periods, [&](const PeriodLeft& left) { return left.of == of && IsRunning(left.number, latest); });
  return left != periods.end() ? left->number : 0;
}

void Periods::PullBack(std::string_view of, DateTime& moment, DateTime latest) {
  std::vector<MomentAhead>& moments = Record()->Moments;
  const auto ahead = std::ranges::find(moments, of, &MomentAhead::of);
  if (ahead != moments.end() && ahead->time.ToUnixSeconds() <= Now()) {
    moment = std::max(moment, ahead->time);
    moments.erase(ahead);
  } else if (moment > latest) {
    if (ahead == moments.end()) {
      moments.push_back({std::string(of), moment});
    } else {
      ahead->time = std::max(ahead->time, moment);
    }
    moment = latest;
  } else if (ahead != moments.end() && Now() - moment.ToUnixSeconds() > kLongestBehind) {
    moments.erase(ahead);
  } else {
    return;
  }
  Record().Save();
}

void Periods::PullBack(std::string_view of, int64_t& second, int64_t latest) {
  DateTime moment = DateTime::FromUnixSeconds(second);
  PullBack(of, moment, DateTime::FromUnixSeconds(latest));
  second = moment.ToUnixSeconds();
}

void Periods::KeepDayTickets(TicketType type, int64_t most) {
  Record()->DayTickets.Get(static_cast<int>(type)).value = most;
  Record().Save();
}
