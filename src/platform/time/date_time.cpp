/*
 * Turns tick counts into calendar dates and back through std::chrono, counting days from 1 January
 * of the year 1. FromTicks throws for a count outside the calendar, and the constructor checks its
 * fields one by one. Unix times and zone conversions go through Shifted, which clamps to the
 * calendar before it calls FromTicks. A DateTime therefore holds 0 to kMaxTicks, and the getters
 * rely on that.
 */
#include "platform/time/date_time.h"

#include "platform/core/clock.h"

namespace {

namespace chrono = std::chrono;

constexpr chrono::sys_days kFirstDay = chrono::year(1) / 1 / 1;
constexpr int64_t TicksAt(chrono::sys_days day) { return (day - kFirstDay).count() * TimeSpan::kTicksPerDay; }
constexpr int64_t kMaxTicks = TicksAt(chrono::year(10000) / 1 / 1) - 1;

// The division drops the time of day. It rounds down to the day's start only because ticks are
// never negative.
chrono::year_month_day CalendarAt(int64_t ticks) { return kFirstDay + chrono::days(ticks / TimeSpan::kTicksPerDay); }

void RequireRange(std::string_view what, int64_t value, int64_t min, int64_t max) {
  if (value < min || value > max) throw std::out_of_range(fmt::format("A date cannot have the {} {}", what, value));
}

int64_t UtcOffset() { return Clock::UtcOffsetSeconds() * TimeSpan::kTicksPerSecond; }

/// Stops at the ends of the calendar, so that MinValue and MaxValue can be converted.
DateTime Shifted(DateTime date, __int128_t ticks, DateTimeKind kind) {
  // The sum needs 128 bits: a large count of Unix seconds times 10,000,000 does not fit in 64.
  // Clamping comes before the narrowing cast, so the cast loses nothing.
  return DateTime::FromTicks(static_cast<int64_t>(std::clamp<__int128_t>(date.Ticks() + ticks, 0, kMaxTicks)), kind);
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond, DateTimeKind kind)
    : kind(kind) {
  // Must stay first: DaysInMonth also checks the year and month, before TicksAt uses them.
  RequireRange("day", day, 1, DaysInMonth(year, month));
  RequireRange("hour", hour, 0, 23);
  RequireRange("minute", minute, 0, 59);
  RequireRange("second", second, 0, 59);
  RequireRange("millisecond", millisecond, 0, 999);
  ticks = TicksAt(chrono::year(year) / month / day) + TimeSpan(0, hour, minute, second, millisecond).Ticks();
}

DateTime DateTime::FromTicks(int64_t ticks, DateTimeKind kind) {
  RequireRange("tick count", ticks, 0, kMaxTicks);
  DateTime date;
  date.ticks = ticks;
  date.kind = kind;
  return date;
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
  return Shifted(UnixEpoch(), __int128_t{seconds} * TimeSpan::kTicksPerSecond, DateTimeKind::Utc);
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
  return Shifted(UnixEpoch(), __int128_t{milliseconds} * TimeSpan::kTicksPerMillisecond, DateTimeKind::Utc);
}

DateTime DateTime::UnixEpoch() { return FromTicks(TicksAt(chrono::sys_days()), DateTimeKind::Utc); }

DateTime DateTime::MaxValue() { return FromTicks(kMaxTicks); }

DateTime DateTime::UtcNow() { return FromTicks(Clock::UtcTicks(), DateTimeKind::Utc); }

int DateTime::DaysInMonth(int year, int month) {
  RequireRange("year", year, 1, 9999);
  RequireRange("month", month, 1, 12);
  return static_cast<unsigned>((chrono::year(year) / month / chrono::last).day());
}

int DateTime::Year() const { return static_cast<int>(CalendarAt(ticks).year()); }

int DateTime::Month() const { return static_cast<unsigned>(CalendarAt(ticks).month()); }

int DateTime::Day() const { return static_cast<unsigned>(CalendarAt(ticks).day()); }

DateTime DateTime::ToUniversalTime() const {
  // An Unspecified reading is taken as local time here, but as UTC in ToLocalTime.
  return kind == DateTimeKind::Utc ? *this : Shifted(*this, -UtcOffset(), DateTimeKind::Utc);
}

DateTime DateTime::ToLocalTime() const {
  return kind == DateTimeKind::Local ? *this : Shifted(*this, UtcOffset(), DateTimeKind::Local);
}

DateTime DateTime::AddMonths(int count) const {
  // Months are counted from zero, so that division gives the year and the remainder the month. 31
  // January 2025 plus 1 is 2025 * 12 + 0 + 1 = 24301, which gives year 2025, month 2 and, by the
  // min below, day 28. A result outside the years 1 to 9999 throws in DaysInMonth.
  const int64_t months = int64_t{Year()} * 12 + Month() - 1 + count;
  const int year = static_cast<int>(months / 12);
  const int month = static_cast<int>(months % 12) + 1;
  return DateTime(year, month, std::min(Day(), DaysInMonth(year, month))).WithKind(kind) + TimeOfDay();
}
