#pragma once

#include <cstdint>
#include <string>
#include <string_view>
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

/// The latest of each event and pass, oldest first.
struct EndedSeasonsRoamingData {
  std::vector<EndedSeason> Seasons;
  // Days are known by their last second.
  std::vector<int64_t> DaysBegun;  // the latest
  int64_t Day = 0;                 // the one in which the player was last
  int64_t DayBefore = 0;
  bool IsDayAgain = false;  // it had begun before the last one
  FIELDS(EndedSeasonsRoamingData, Seasons, DaysBegun, Day, DayBefore, IsDayAgain)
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

}  // namespace EndedSeasons
