#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "config/core/config_constants.h"
#include "platform/time/date_time.h"

/// The clock of every reset, season, offer and countdown, in UTC. It follows the device until the back end has told
/// the time; from then on changing the device's date does not move it. "Seconds" are whole seconds since 1970, and a
/// week runs from Monday to Sunday.
class TimeManager {
 public:
  static constexpr int TIME_SECONDS_OF_DAY = ConfigConstants::TimeOfDaySeconds;

  static TimeManager& Instance();
  static DateTime Jan1st1970() { return DateTime::UnixEpoch(); }

  DateTime Now() const;
  int64_t NowInSeconds() const { return Now().ToUnixSeconds(); }
  int NowInDays() const { return (Now() - Jan1st1970()).Days(); }
  /// UTC by the device, whether synced or not.
  static DateTime NowLocal();
  static int64_t NowInSecondsLocal() { return NowLocal().ToUnixSeconds(); }

  /// Takes the back end's time and refreshes the menu, as each failed attempt does too. Once one has succeeded,
  /// further calls do nothing.
  void Setup(DateTime timeServer, bool isSyncSuccess);
  /// Adds the developer panel's stored offset.
  void RefreshTimeServer();
  void AddTimeServer(int64_t seconds);
  void ExecuteIfSyncedTime(const std::function<void()>& action) const;

  static double GetRealtimeSinceStartup();
  static float GetDeltaTime();
  static float GetTimeScale();
  static void SetTimeScale(float scale);

  /// Today at 23:59:59.999, at 00:00:00.001 and at 00:00:00.
  DateTime EndTimeOfDay() const;
  DateTime StartTimeOfDay() const { return GetMidnightTime().AddMilliseconds(1); }
  DateTime GetMidnightTime() const { return Now().Date(); }
  int64_t EndTimeOfDaySeconds() const { return EndTimeOfDay().ToUnixSeconds(); }
  int64_t StartTimeOfDaySeconds() const { return StartTimeOfDay().ToUnixSeconds(); }
  int64_t TimeRemainOfDaySeconds() const { return EndTimeOfDaySeconds() - NowInSeconds(); }
  /// The end of the day that is so many days from today.
  int64_t GetEndTimeOfDaySeconds(int day) const { return EndTimeOfDaySeconds() + int64_t{day} * TIME_SECONDS_OF_DAY; }
  /// The end of the device's own day, in its time zone.
  static DateTime EndTimeOfDayLocal();

  /// The end of the next such weekday, which may be today.
  DateTime EndTimeDayOfWeek(DayOfWeek day) const;
  int64_t EndTimeDayOfWeekSeconds(DayOfWeek day) const { return EndTimeDayOfWeek(day).ToUnixSeconds(); }
  /// The first second of next week, and the time until then.
  int64_t GetEndTimeOfWeekSeconds() const { return EndTimeDayOfWeekSeconds(DayOfWeek::Sunday) + 1; }
  int64_t TimeRemainEndOfWeekSeconds() const { return GetEndTimeOfWeekSeconds() - NowInSeconds(); }
  /// The time until the last second of this week.
  int GetRemainTimeOfWeekSeconds() const { return static_cast<int>(TimeRemainEndOfWeekSeconds() - 1); }

  /// The last second of this month, and the time until then.
  int64_t EndTimeOfMonthSeconds() const;
  int64_t GetRemainTimeOfMonthSeconds() const;

  /// `DateTimeToSeconds`, and `ToSeconds` with a time, take the reading as UTC.
  static int64_t DateTimeToSeconds(DateTime date) { return date.ToUnixSeconds(); }
  static int64_t ToSeconds(DateTime date, TimeSpan time) { return (date - Jan1st1970() + time).WholeSeconds(); }
  /// `ToSeconds`, `ToMiliseconds` and `ToDays` convert a local or unmarked reading first.
  static int64_t ToSeconds(DateTime date) { return date.ToUniversalTime().ToUnixSeconds(); }
  static int64_t ToMiliseconds(DateTime date) { return date.ToUniversalTime().ToUnixMilliseconds(); }
  static int ToDays(DateTime date) { return (date.ToUniversalTime() - Jan1st1970()).Days(); }
  static int ToDays(int64_t seconds) { return ToDays(ToDateTimeFromSeconds(seconds)); }
  static DateTime ToDateTimeFromSeconds(int64_t seconds) { return DateTime::FromUnixSeconds(seconds); }
  static DateTime GetDateTimeFromSeconds(int64_t seconds) { return ToDateTimeFromSeconds(seconds); }
  static DateTime ToDateTimeFromMiliseconds(int64_t milliseconds) {
    return DateTime::FromUnixMilliseconds(milliseconds);
  }
  /// The whole days in a duration.
  static int DayFromTime(int64_t seconds) { return static_cast<int>(seconds / TIME_SECONDS_OF_DAY); }

  /// A date as a number such as 20260105, or 20260105010509 with the hour of a 12-hour clock.
  static int FormatTimeToDays(DateTime date);
  static int64_t FormatTimeToSeconds(DateTime date);
  /// Reads the longer of those; for any other text it logs and gives `Now`.
  DateTime ToDateTimeFromLongString(std::string_view text) const;
  static std::string FormatSecondsToYYYYMMDD(int64_t seconds);

  // Countdown texts. The "Full" forms drop whatever lies above their first unit; the others let it grow.
  static std::string FormatSecondsToDDHH(int64_t duration);
  static std::string FormatSecondsToDDHHFull(int64_t duration);
  static std::string FormatSecondsToMMSS(int64_t duration);
  static std::string FormatSecondsToMMSSFull(int64_t duration);
  static std::string FormatSecondsToHHMM(int64_t duration);
  static std::string FormatSecondsToHHMMFull(int64_t duration);
  static std::string FormtSecondsToDDHHMMFull(int64_t duration);
  static std::string FormtSecondsToDDHHMMSSFull(int64_t duration);
  static std::string FormtSecondsToHHMMSSFull(int64_t duration);
  static std::string FormatSecondsToHHMMSS(int64_t duration);
  static std::string FormtSecondsToDD(int64_t duration);
  /// In days, hours or minutes, as suits the duration.
  static std::string FormtSecondsToAuto(int64_t duration);
  static std::string FormtSecondsToAutoFull(int64_t duration);
  static std::string FormtSecondsToAutoFullLong(int64_t duration);
  /// The four parts, each followed by the given unit.
  static std::string FormatSecondsToDDHHMMSS(int64_t duration, std::string_view formatDay, std::string_view formatHour,
                                             std::string_view formatMinutes, std::string_view formatSeconds);
  /// The text, and whether time is nearly up.
  static std::pair<std::string, bool> FormatByAutoDetect(int64_t duration);

  bool IsSyncedTimeWithServer = false;

 private:
  DateTime hadDateTime;  // the back end's time at the sync
  double deltaTime = 0;  // the real time since start-up at the sync
};

namespace DateTimeExtensions {

/// Seconds since 1970, taking the reading as UTC.
inline int64_t TotalSeconds(DateTime date) { return date.ToUnixSeconds(); }

}  // namespace DateTimeExtensions
