/*
 * Keeps, in one shared player record, what a wrong clock may have ended or put ahead. A season
 * stored by `KeepJson` comes back through `TakeBackJson` if its end still lies in the future.
 * `LeavePeriod` and `PeriodNow` do the like for days, weeks and months, and `PullBack` holds a
 * moment that lies too far ahead until the clock reaches it. Seasons and periods are appended, so
 * the first match of a kind is its oldest.
 */
#include "domain/records/ended_seasons_record.h"

#include <algorithm>
#include <iterator>
#include <ranges>

#include "domain/player/player_data.h"
#include "domain/time/time_manager.h"

REGISTER_TYPE(EndedSeasonsRoamingData)

namespace {

/// The clock may be wrong more than once before anything tells the right time.
constexpr int kKeptOfEach = 3;
constexpr int kPeriodsKept = 8;
/// Sooner or later somebody notices that the clock is behind.
constexpr int64_t kLongestBehind = 3 * TimeManager::TIME_SECONDS_OF_DAY;

std::vector<EndedSeason>& Seasons() { return PlayerData::Manager().EndedSeasonsRoamingData->Seasons; }
int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

}  // namespace

// A season kept twice replaces its earlier entry, and a fourth of one kind pushes out the oldest.
// One that is not over gets INT64_MAX as its end, so `TakeBackJson` finds it whatever the clock
// says.
void EndedSeasons::KeepJson(std::string_view of, int64_t season, Json progress, bool isOver) {
  std::vector<EndedSeason>& seasons = Seasons();
  std::erase_if(seasons, [&](const EndedSeason& kept) { return kept.of == of && kept.season == season; });
  if (std::ranges::count(seasons, of, &EndedSeason::of) >= kKeptOfEach) {
    seasons.erase(std::ranges::find(seasons, of, &EndedSeason::of));
  }
  seasons.push_back({std::string(of), season, isOver ? Now() : INT64_MAX, std::move(progress)});
  PlayerData::Manager().EndedSeasonsRoamingData.Save();
}

// Takes the season and all of its kind that were kept after it: with 5, 6 and 7 kept and the end
// of 5 in the future, asking for 5 returns and removes all three. Without a match `first` is the
// end, and nothing changes.
std::vector<Json> EndedSeasons::TakeBackJson(std::string_view of, int64_t season) {
  std::vector<EndedSeason>& seasons = Seasons();
  const auto first = std::ranges::find_if(seasons, [&](const EndedSeason& kept) {
    return kept.of == of && kept.season == season && kept.timeEnded > Now();
  });
  std::vector<Json> progress;
  for (EndedSeason& kept : std::ranges::subrange(first, seasons.end())) {
    if (kept.of == of) progress.push_back(std::move(kept.progress));
  }
  seasons.erase(std::remove_if(first, seasons.end(), [&](const EndedSeason& kept) { return kept.of == of; }),
                seasons.end());
  if (!progress.empty()) PlayerData::Manager().EndedSeasonsRoamingData.Save();
  return progress;
}

bool EndedSeasons::HasBegunTooEarly(std::string_view of) {
  return std::ranges::any_of(Seasons(),
                             [&](const EndedSeason& kept) { return kept.of == of && kept.timeEnded > Now(); });
}

// With `latest` on day 2, a moment on day 10 is remembered and becomes day 2. It returns once the
// clock reaches day 10, but is dropped if the clock first gets more than three days past day 2.
void EndedSeasons::PullBack(std::string_view of, DateTime& moment, DateTime latest) {
  auto& record = PlayerData::Manager().EndedSeasonsRoamingData;
  std::vector<MomentAhead>& moments = record->Moments;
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
  record.Save();
}

void EndedSeasons::PullBack(std::string_view of, int64_t& second, int64_t latest) {
  DateTime moment = DateTime::FromUnixSeconds(second);
  PullBack(of, moment, DateTime::FromUnixSeconds(latest));
  second = moment.ToUnixSeconds();
}

void EndedSeasons::KeepDayTickets(TicketType type, int64_t most) {
  auto& record = PlayerData::Manager().EndedSeasonsRoamingData;
  record->DayTickets.Get(static_cast<int>(type)).value = most;
  record.Save();
}

// A known period with the same content is not saved again. A changed one moves to the end as the
// newest, so only a new one can push out the oldest of eight.
void EndedSeasons::LeavePeriod(std::string_view of, int64_t end, Json taken) {
  std::vector<PeriodLeft>& periods = PlayerData::Manager().EndedSeasonsRoamingData->Periods;
  const auto known =
      std::ranges::find_if(periods, [&](const PeriodLeft& left) { return left.of == of && left.end == end; });
  if (known != periods.end()) {
    if (known->taken == taken) return;
    periods.erase(known);
  } else if (std::ranges::count(periods, of, &PeriodLeft::of) >= kPeriodsKept) {
    periods.erase(std::ranges::find(periods, of, &PeriodLeft::of));
  }
  periods.push_back({std::string(of), end, std::move(taken)});
  PlayerData::Manager().EndedSeasonsRoamingData.Save();
}

void EndedSeasons::ForgetPeriod(std::string_view of, int64_t end) {
  auto& record = PlayerData::Manager().EndedSeasonsRoamingData;
  std::erase_if(record->Periods, [&](const PeriodLeft& left) { return left.of == of && left.end == end; });
  record.Save();
}

bool EndedSeasons::IsRunning(int64_t end, int64_t latest) { return end >= Now() && end <= latest; }

// The pointer leads into the record's list, so it must not be used after `LeavePeriod` or
// `ForgetPeriod` has changed that list.
const PeriodLeft* EndedSeasons::PeriodNow(std::string_view of, int64_t latest) {
  const std::vector<PeriodLeft>& periods = PlayerData::Manager().EndedSeasonsRoamingData->Periods;
  const auto left = std::ranges::find_if(
      periods, [&](const PeriodLeft& left) { return left.of == of && IsRunning(left.end, latest); });
  return left != periods.end() ? &*left : nullptr;
}

// Searches from the back, so the season kept last wins, even over a higher number.
int64_t EndedSeasons::Latest(std::string_view of, int64_t otherwise) {
  const auto latest = std::ranges::find(Seasons() | std::views::reverse, of, &EndedSeason::of);
  return latest == Seasons().rend() ? otherwise : latest->season;
}
