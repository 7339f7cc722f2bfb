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
  FIELDS(EndedSeasonsRoamingData, Seasons)
};

/// A clock that is ahead ends seasons before their time. Whoever starts a season therefore keeps the one before it, and
/// first asks for what has been kept of the new one: once the clock is right again, that one begins a second time.
namespace EndedSeasons {

void KeepJson(std::string_view of, int64_t season, Json progress);
std::vector<Json> TakeBackJson(std::string_view of, int64_t season);

template <class Progress>
void Keep(std::string_view of, int64_t season, const Progress& progress) {
  KeepJson(of, season, ToJson(progress));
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

}  // namespace EndedSeasons
