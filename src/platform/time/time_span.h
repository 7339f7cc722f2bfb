#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class Json;
class JsonReader;
class JsonWriter;

/// A length of time in ticks of 100 ns. A result that does not fit throws std::overflow_error.
class TimeSpan {
 public:
  static constexpr int64_t kTicksPerMillisecond = 10'000;
  static constexpr int64_t kTicksPerSecond = kTicksPerMillisecond * 1000;
  static constexpr int64_t kTicksPerMinute = kTicksPerSecond * 60;
  static constexpr int64_t kTicksPerHour = kTicksPerMinute * 60;
  static constexpr int64_t kTicksPerDay = kTicksPerHour * 24;

  constexpr TimeSpan() = default;
  TimeSpan(int hours, int minutes, int seconds) : TimeSpan(0, hours, minutes, seconds) {}
  TimeSpan(int days, int hours, int minutes, int seconds, int milliseconds = 0);

  static constexpr TimeSpan FromTicks(int64_t ticks) {
    TimeSpan span;
    span.ticks = ticks;
    return span;
  }

  /// Milliseconds, and longer units, are rounded to whole milliseconds.
  static TimeSpan FromMilliseconds(double milliseconds);
  static TimeSpan FromSeconds(double seconds) { return FromMilliseconds(seconds * 1000); }
  static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

  /// Reads "[-][d.]hh:mm[:ss[.fffffff]]".
  static std::optional<TimeSpan> TryParse(std::string_view text);

  constexpr int64_t Ticks() const { return ticks; }

  /// The parts as a clock shows them; each is negative or zero in a negative span.
  int Days() const { return static_cast<int>(ticks / kTicksPerDay); }
  int Hours() const { return static_cast<int>(ticks / kTicksPerHour % 24); }
  int Minutes() const { return static_cast<int>(ticks / kTicksPerMinute % 60); }
  int Seconds() const { return static_cast<int>(ticks / kTicksPerSecond % 60); }

  double TotalSeconds() const { return static_cast<double>(ticks) / kTicksPerSecond; }
  double TotalMilliseconds() const { return static_cast<double>(ticks) / kTicksPerMillisecond; }

  /// The whole length, truncated towards zero.
  int64_t WholeSeconds() const { return ticks / kTicksPerSecond; }
  int64_t WholeMilliseconds() const { return ticks / kTicksPerMillisecond; }

  /// "[-][d.]hh:mm:ss[.fffffff]", or the size of the span in a pattern of d, h, m, s and f such as "mm\\:ss".
  std::string ToString(std::string_view pattern = {}) const;

  TimeSpan operator+(TimeSpan other) const;
  TimeSpan operator-(TimeSpan other) const;
  TimeSpan operator-() const { return TimeSpan() - *this; }
  TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
  friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

 private:
  int64_t ticks = 0;
};

/// As a field: the text of ToString(), or a number of seconds.
void ReadJson(const Json& json, TimeSpan& value, JsonReader& reader);
Json WriteJson(const TimeSpan& value, JsonWriter& writer);
