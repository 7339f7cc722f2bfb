/*
 * Builds, adds, parses and prints durations held as signed 64-bit ticks. Sums and unit conversions
 * are worked out in 128 bits and pass through Checked, which throws if the result does not fit.
 * Parsing and printing share the pattern helpers with dates.
 */
#include "platform/time/time_span.h"

#include "platform/time/time_pattern.h"

namespace {

TimeSpan Checked(__int128_t ticks) {
  if (ticks != static_cast<int64_t>(ticks)) throw std::overflow_error("The duration is too long");
  return TimeSpan::FromTicks(static_cast<int64_t>(ticks));
}

}  // namespace

// The parts need not be in clock range, since they are simply added up: 90 minutes make an hour
// and a half.
TimeSpan::TimeSpan(int days, int hours, int minutes, int seconds, int milliseconds)
    : TimeSpan(Checked(((((__int128_t{days} * 24 + hours) * 60 + minutes) * 60 + seconds) * 1000 + milliseconds) *
                       kTicksPerMillisecond)) {}

TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
  // Written as a negation so that NaN is refused too. The bound keeps llround within 64 bits;
  // Checked then applies the tighter limit for ticks.
  if (!(std::abs(milliseconds) < 1e18)) throw std::overflow_error("The duration is too long");
  return Checked(__int128_t{std::llround(milliseconds)} * kTicksPerMillisecond);
}

TimeSpan TimeSpan::operator+(TimeSpan other) const { return Checked(__int128_t{ticks} + other.ticks); }

TimeSpan TimeSpan::operator-(TimeSpan other) const { return Checked(__int128_t{ticks} - other.ticks); }

std::optional<TimeSpan> TimeSpan::TryParse(std::string_view text) {
  detail::TimeTextReader reader(text);
  const bool negative = reader.Skip("-");
  int days = 0;
  // The first number counts as hours until a dot shows that it was days: "1.02:30" moves the 1 to
  // days and reads 2 as hours. Seven digits at most keep the day count, up to 9,999,999, within
  // 64-bit ticks, so the constructor below cannot throw.
  int hours = reader.Number(1, 7);
  if (reader.Skip(".")) days = std::exchange(hours, reader.Number(1, 2));
  reader.Expect(":");
  const int minutes = reader.Number(1, 2);
  const int seconds = reader.Skip(":") ? reader.Number(1, 2) : 0;
  const int64_t fraction = reader.Skip(".") ? reader.Fraction() : 0;
  if (!reader.Succeeded() || hours > 23 || minutes > 59 || seconds > 59) return std::nullopt;
  const TimeSpan span = TimeSpan(days, hours, minutes, seconds) + FromTicks(fraction);
  return negative ? -span : span;
}

std::string TimeSpan::ToString(std::string_view pattern) const {
  if (pattern.empty()) {
    // Only this default form writes a sign. The inner call prints sizes, so -1.5 seconds gives "-"
    // and then "00:00:01.5000000".
    return (ticks < 0 ? "-" : "") + ToString(fmt::format("{}hh:mm:ss{}", Days() != 0 ? "d." : "",
                                                         ticks % kTicksPerSecond != 0 ? ".fffffff" : ""));
  }
  std::string text;
  for (const auto [letter, count] : detail::SplitTimePattern(pattern, "dhmsf")) {
    if (count == 0) {
      text += letter;
    } else if (letter == 'f') {
      // The remainder comes before abs, because the lowest 64-bit value has no positive
      // counterpart.
      text += detail::SecondFraction(std::abs(ticks % kTicksPerSecond), count);
    } else {
      const int part = letter == 'd' ? Days() : letter == 'h' ? Hours() : letter == 'm' ? Minutes() : Seconds();
      // The count is a least width and cuts nothing off. Parts wrap as on a clock: 90 minutes
      // under "mm:ss" give "30:00".
      text += fmt::format("{:0{}}", std::abs(part), count);
    }
  }
  return text;
}
