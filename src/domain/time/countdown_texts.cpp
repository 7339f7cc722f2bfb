/*
 * Writes a number of seconds as countdown text. Each layout is a constant that joins a pattern
 * with up to four units and a text for when time is up, and the TimeManager methods pick one, some
 * of them by the size of the duration. The result then gets the day letter of the current
 * language. FormatSecondsToDDHHMMSS goes its own way, with unit texts from the caller and no
 * translation.
 */
#include <array>
#include <stdexcept>

#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "platform/assets/string_tables.h"
#include "platform/core/global.h"
#include "platform/text/format.h"
#include "platform/text/strings.h"

namespace {

constexpr int64_t kMinute = 60;
constexpr int64_t kHour = 60 * kMinute;
constexpr int64_t kDay = TimeManager::TIME_SECONDS_OF_DAY;
constexpr int64_t kUrgent = 3 * kHour;

/// What a countdown shows of the time left.
struct Unit {
  // A wrap of 0 leaves the count whole. For 90000 seconds, total hours give 25 and wrapped hours
  // 25 % 24 = 1. Division cuts off the rest, so 119 seconds are 1 minute.
  int64_t Of(int64_t duration) const { return wrap ? duration / seconds % wrap : duration / seconds; }

  int64_t seconds = 1;
  int64_t wrap = 0;
};

constexpr Unit kDays{kDay};
constexpr Unit kTotalHours{kHour};
constexpr Unit kHours{kHour, 24};
constexpr Unit kTotalMinutes{kMinute};
constexpr Unit kMinutes{kMinute, 60};
constexpr Unit kSeconds{1, 60};

/// The letters for hours, minutes and seconds are the same in every language.
std::string Translated(std::string countdown) {
  const std::string* days = Global<StringTables>().Find("common/day_letter");
  // In all the layouts a d stands only for days, so a plain replacement is enough. Without a
  // translation the text stays as it is.
  return days ? Strings::Replace(countdown, "d", *days) : countdown;
}

/// One way of writing a countdown.
struct Style {
  std::string operator()(int64_t duration) const {
    // Covers zero and negative durations too, so the pattern never sees them.
    if (duration < shortest) return Translated(std::string(whenOver));
    // All four units are passed whatever the pattern uses. Those a layout leaves out have the
    // default of one second, so nothing is divided by zero.
    return Translated(
        Format(pattern, units[0].Of(duration), units[1].Of(duration), units[2].Of(duration), units[3].Of(duration)));
  }

  std::string_view whenOver;
  std::string_view pattern;
  std::array<Unit, 4> units;
  int64_t shortest = 1;
};

constexpr Style kDDHH{"00:00:00:00", "{0:00}d:{1:00}h", {kDays, kHours}};
// Minutes run past 59 here, so 3661 seconds read 61m:01s. The next layout wraps them to 01m:01s
// and suits only durations below an hour.
constexpr Style kMMSS{"0:00s", "{0:00}m:{1:00}s", {kTotalMinutes, kSeconds}};
constexpr Style kMMSSFull{"00m:00s", "{0:00}m:{1:00}s", {kMinutes, kSeconds}};
constexpr Style kHHMM{"00h00m", "{0:00}h{1:00}m", {kTotalHours, kMinutes}};
constexpr Style kHHMMFull{"00:00:00", "{0:00}h:{1:00}m", {kHours, kMinutes}};
constexpr Style kDDHHMMFull{"00:00:00:00", "{0:00}d:{1:00}h:{2:00}m", {kDays, kHours, kMinutes}};
constexpr Style kDDHHMMSSFull{"00:00:00:00:00", "{0:00}d:{1:00}h:{2:00}m:{3:00}s", {kDays, kHours, kMinutes, kSeconds}};
constexpr Style kHHMMSSFull{"00:00:00", "{0:00}h:{1:00}m:{2:00}s", {kHours, kMinutes, kSeconds}};
constexpr Style kHHMMSS{"00h:00m:00s", "{0:00}h:{1:00}m:{2:00}s", {kTotalHours, kMinutes, kSeconds}};
// Anything below a whole day shows the text for time that is up.
constexpr Style kDD{"0d", "{0:00}d", {kDays}, kDay};
constexpr Style kClock{"00:00:00", "{0:00}:{1:00}:{2:00}", {kTotalHours, kMinutes, kSeconds}};
// Days have no leading zero, so 90061 seconds read 1d 01:01:01.
constexpr Style kDaysAndClock{"00:00:00", "{0}d {1:00}:{2:00}:{3:00}", {kDays, kHours, kMinutes, kSeconds}};

std::string Automatic(int64_t duration, const Style& days, const Style& hours, const Style& minutes) {
  // 3599 seconds still go to the minutes layout, 3600 to the hours and 90000 to the days.
  return (duration > kDay ? days : duration >= kHour ? hours : minutes)(duration);
}

}  // namespace

std::string TimeManager::FormatSecondsToDDHH(int64_t duration) { return kDDHH(duration); }
std::string TimeManager::FormatSecondsToDDHHFull(int64_t duration) { return kDDHH(duration); }
std::string TimeManager::FormatSecondsToMMSS(int64_t duration) { return kMMSS(duration); }
std::string TimeManager::FormatSecondsToMMSSFull(int64_t duration) { return kMMSSFull(duration); }
std::string TimeManager::FormatSecondsToHHMM(int64_t duration) { return kHHMM(duration); }
std::string TimeManager::FormatSecondsToHHMMFull(int64_t duration) { return kHHMMFull(duration); }
std::string TimeManager::FormtSecondsToDDHHMMFull(int64_t duration) { return kDDHHMMFull(duration); }
std::string TimeManager::FormtSecondsToDDHHMMSSFull(int64_t duration) { return kDDHHMMSSFull(duration); }
std::string TimeManager::FormtSecondsToHHMMSSFull(int64_t duration) { return kHHMMSSFull(duration); }
std::string TimeManager::FormatSecondsToHHMMSS(int64_t duration) { return kHHMMSS(duration); }
std::string TimeManager::FormtSecondsToDD(int64_t duration) { return kDD(duration); }

std::string TimeManager::FormtSecondsToAuto(int64_t duration) { return Automatic(duration, kDDHH, kHHMM, kMMSS); }

std::string TimeManager::FormtSecondsToAutoFull(int64_t duration) {
  return Automatic(duration, kDDHH, kHHMMFull, kMMSSFull);
}

// Unlike the other two automatic forms it keeps the seconds at every size, so 7265 seconds read
// 02h:01m:05s.
std::string TimeManager::FormtSecondsToAutoFullLong(int64_t duration) {
  return Automatic(duration, kDDHHMMSSFull, kHHMMSSFull, kMMSSFull);
}

std::string TimeManager::FormatSecondsToDDHHMMSS(int64_t duration, std::string_view formatDay,
                                                 std::string_view formatHour, std::string_view formatMinutes,
                                                 std::string_view formatSeconds) {
  constexpr std::string_view formatDDHHMMSS = "{0}:{1}:{2}:{3}";
  // Numbers are not padded. With the units d, h, m and s, 90061 seconds read 1d:1h:1m:1s.
  const auto part = [](int count, std::string_view unit) { return ToText(count).append(unit); };
  try {
    const TimeSpan span = TimeSpan::FromSeconds(static_cast<double>(duration));
    return Format(formatDDHHMMSS, part(span.Days(), formatDay), part(span.Hours(), formatHour),
                  part(span.Minutes(), formatMinutes), part(span.Seconds(), formatSeconds));
  } catch (const std::overflow_error& error) {
    Debug::Log(error.what());
    // After an overflow the zeros come without the caller's units.
    return Format(formatDDHHMMSS, 0, 0, 0, 0);
  }
}

// The flag is true from three hours down, so 10800 seconds set it and 10801 do not. A full day
// already takes the layout with days and reads 1d 00:00:00.
std::pair<std::string, bool> TimeManager::FormatByAutoDetect(int64_t duration) {
  return {(duration < kDay ? kClock : kDaysAndClock)(duration), duration <= kUrgent};
}
