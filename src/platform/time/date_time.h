#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/data/enum.h"
#include "platform/time/time_span.h"

ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

/// Whose clock a date was read from.
enum class DateTimeKind { Unspecified, Utc, Local };

/// A reading of calendar and clock, in ticks of 100 ns from the start of the year 1 to the end of 9999; a date outside
/// that, or one that does not exist, throws std::out_of_range. Comparing and subtracting take the readings as they
/// stand, whatever their kinds.
class DateTime {
 public:
  constexpr DateTime() = default;
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);

  static DateTime Utc(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0) {
    return {year, month, day, hour, minute, second, millisecond, DateTimeKind::Utc};
  }
  static DateTime FromTicks(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);
  /// Unix times stop at the ends of the calendar: a stored number may have been damaged.
  static DateTime FromUnixSeconds(int64_t seconds);
  static DateTime FromUnixMilliseconds(int64_t milliseconds);
  static DateTime UnixEpoch();
  static DateTime MinValue() { return {}; }
  static DateTime MaxValue();

  /// The device's clock.
  static DateTime UtcNow();
  static DateTime Now() { return UtcNow().ToLocalTime(); }

  /// Reads ISO 8601 ("2025-03-09", "2025-03-09T14:05:00.25Z") or en-US text ("3/9/2025 2:05:00 PM"). A text with a
  /// zone gives UTC.
  static std::optional<DateTime> TryParse(std::string_view text);

  /// Reads a text of exactly one pattern; see ToString.
  static std::optional<DateTime> TryParseExact(std::string_view text, std::string_view pattern);

  /// `Parse` and `ParseExact` read like `TryParse` and `TryParseExact`, but throw std::invalid_argument.
  static DateTime Parse(std::string_view text);
  static DateTime ParseExact(std::string_view text, std::string_view pattern);

  static int DaysInMonth(int year, int month);

  int64_t Ticks() const { return ticks; }
  DateTimeKind Kind() const { return kind; }
  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  DayOfWeek Weekday() const { return static_cast<DayOfWeek>((ticks / TimeSpan::kTicksPerDay + 1) % 7); }
  int DayOfYear() const { return (*this - DateTime(Year(), 1, 1)).Days() + 1; }

  /// The midnight that began this day, and the time since.
  DateTime Date() const { return *this - TimeOfDay(); }
  TimeSpan TimeOfDay() const { return TimeSpan::FromTicks(ticks % TimeSpan::kTicksPerDay); }

  /// Since 1970, taking the reading as UTC; truncated towards zero.
  int64_t ToUnixSeconds() const { return (*this - UnixEpoch()).WholeSeconds(); }
  int64_t ToUnixMilliseconds() const { return (*this - UnixEpoch()).WholeMilliseconds(); }

  /// Convert with the device's present offset from UTC. A reading of no kind is taken to need converting.
  DateTime ToUniversalTime() const;
  DateTime ToLocalTime() const;

  /// This reading, marked differently.
  DateTime WithKind(DateTimeKind newKind) const { return FromTicks(ticks, newKind); }

  DateTime AddTicks(int64_t count) const { return *this + TimeSpan::FromTicks(count); }
  DateTime AddMilliseconds(double count) const { return *this + TimeSpan::FromMilliseconds(count); }
  DateTime AddSeconds(double count) const { return *this + TimeSpan::FromSeconds(count); }
  DateTime AddMinutes(double count) const { return *this + TimeSpan::FromMinutes(count); }
  DateTime AddHours(double count) const { return *this + TimeSpan::FromHours(count); }
  DateTime AddDays(double count) const { return *this + TimeSpan::FromDays(count); }

  /// A day that the new month lacks becomes its last.
  DateTime AddMonths(int count) const;
  DateTime AddYears(int count) const { return AddMonths(count * 12); }

  /// "3/9/2025 2:05:00 PM", or by a pattern of yyyy, yy, MMMM, MMM, MM, M, dddd, ddd, dd, d, HH, H, hh, h (12-hour),
  /// mm, m, ss, s, f to fffffff, tt (AM or PM) and K (the zone). Other characters are copied, but a pattern with a 'Z'
  /// reads as UTC.
  std::string ToString(std::string_view pattern = {}) const;

  /// "2025-03-09T14:05:00.25Z": decimals only when there are any, the zone only when it is known.
  std::string ToIso8601() const;

  DateTime operator+(TimeSpan span) const { return FromTicks((TimeSpan::FromTicks(ticks) + span).Ticks(), kind); }
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  TimeSpan operator-(DateTime other) const { return TimeSpan::FromTicks(ticks - other.ticks); }
  DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
  friend bool operator==(DateTime a, DateTime b) { return a.ticks == b.ticks; }
  friend auto operator<=>(DateTime a, DateTime b) { return a.ticks <=> b.ticks; }

 private:
  int64_t ticks = 0;
  DateTimeKind kind = DateTimeKind::Unspecified;
};

/// As a field: ISO 8601 text.
void ReadJson(const Json& json, DateTime& value, JsonReader& reader);
Json WriteJson(const DateTime& value, JsonWriter& writer);
