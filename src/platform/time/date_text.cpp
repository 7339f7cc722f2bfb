// How a DateTime is written and read.

#include "platform/text/strings.h"
#include "platform/time/date_time.h"
#include "platform/time/time_pattern.h"

namespace {

using detail::TimePatternToken;
using detail::TimeTextReader;

// Other characters in a pattern stand for themselves, such as the 'T' between date and time.
constexpr std::string_view kFieldLetters = "yMdHhmsftK";
constexpr std::string_view kMonths[] = {"January", "February", "March",     "April",   "May",      "June",
                                        "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view kWeekdays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

/// Three letters in the pattern ask for the short form of a name.
std::string_view NameFor(std::string_view name, int count) { return count == 3 ? name.substr(0, 3) : name; }

// Only local and UTC dates name a zone; for other kinds the text is empty.
std::string ZoneText(DateTime date) {
  if (date.Kind() != DateTimeKind::Local) return date.Kind() == DateTimeKind::Utc ? "Z" : "";
  // Local time minus the same moment in UTC, so positive when the local clock is ahead.
  const TimeSpan offset = date - date.ToUniversalTime();
  return (offset < TimeSpan() ? "-" : "+") + offset.ToString("hh:mm");
}

std::string WriteField(DateTime date, TimePatternToken field) {
  const int count = field.count;
  const auto padded = [count](int value) { return fmt::format("{:0{}}", value, count); };
  switch (field.character) {
    case 'y':
      // One or two letters keep the last two digits of the year: 2024 gives "24".
      return padded(count <= 2 ? date.Year() % 100 : date.Year());
    case 'M':
      return count <= 2 ? padded(date.Month()) : std::string(NameFor(kMonths[date.Month() - 1], count));
    case 'd':
      return count <= 2 ? padded(date.Day()) : std::string(NameFor(kWeekdays[static_cast<int>(date.Weekday())], count));
    case 'H':
      return padded(date.Hour());
    case 'h':
      // Maps 0 to 12, 12 to 12 and 13 to 1.
      return padded((date.Hour() + 11) % 12 + 1);
    case 'm':
      return padded(date.Minute());
    case 's':
      return padded(date.Second());
    case 'f':
      return detail::SecondFraction(date.Ticks(), count);
    case 't':
      return date.Hour() < 12 ? "AM" : "PM";
    default:
      return ZoneText(date);
  }
}

/// Collects the fields of a date as they are read.
class DateReader : public TimeTextReader {
 public:
  using TimeTextReader::TimeTextReader;

  // Continues where the last read stopped, so ReadClock can put a time together from several small
  // patterns.
  void Read(std::string_view pattern) {
    for (const TimePatternToken token : detail::SplitTimePattern(pattern, kFieldLetters)) {
      if (token.count > 0) {
        ReadField(token);
      } else {
        Expect({&token.character, 1});
        // A literal 'Z' in the pattern means UTC, just as one read by ReadZone does.
        if (token.character == 'Z') offset = TimeSpan();
      }
    }
  }

  /// A time of day in any of the usual forms.
  void ReadClock() {
    // Only hours and minutes are required. The order matters, because AM or PM corrects the hour
    // that was read before it.
    Read("H:mm");
    if (Skip(":")) Read("ss");
    if (Skip(".")) Read("f");
    Skip(" ");
    ReadHalfOfDay();
    ReadZone();
  }

  std::optional<DateTime> Result() const {
    if (!Succeeded()) return std::nullopt;
    try {
      const DateTime date = DateTime(year, month, day, hour, minute, second).AddTicks(fraction);
      // The offset says how far the clock is ahead of UTC, so it is subtracted: 12:00+02:00
      // becomes 10:00 UTC. Without an offset, the time is not shifted.
      return offset ? (date - *offset).WithKind(DateTimeKind::Utc) : date;
    } catch (const std::out_of_range&) {
      // Values that DateTime refuses as out of range give an empty result, like any other text
      // that cannot be read.
      return std::nullopt;
    }
  }

 private:
  void ReadField(TimePatternToken field) {
    const int count = field.count;
    // Number gets 1 and 2 for "d", but 4 and 4 for "yyyy".
    const auto number = [&] { return Number(count, std::max(count, 2)); };
    switch (field.character) {
      case 'y':
        // Short years fall in the 2000s, so "99" is 2099.
        year = number() + (count <= 2 ? 2000 : 0);
        break;
      case 'M':
        month = count <= 2 ? number() : ReadName(kMonths, count) + 1;
        break;
      case 'd':
        if (count <= 2) {
          day = number();
        } else {
          // The name must be one of the weekdays, but it is not stored, since the other fields
          // determine the date.
          ReadName(kWeekdays, count);
        }
        break;
      case 'H':
        hour = number();
        break;
      case 'h':
        hour = number();
        Require(hour <= 12);
        // 12 becomes 0, the first hour of its half of the day; a PM read later adds 12.
        hour %= 12;
        break;
      case 'm':
        minute = number();
        break;
      case 's':
        second = number();
        break;
      case 'f':
        fraction = Fraction();
        break;
      case 't':
        Require(ReadHalfOfDay());
        break;
      default:
        ReadZone();
    }
  }

  // Returns the index from 0, so months add 1. Skip both tests a name and moves past it, so the
  // search ends with the name consumed.
  int ReadName(std::span<const std::string_view> names, int count) {
    const auto found = std::ranges::find_if(names, [&](std::string_view name) { return Skip(NameFor(name, count)); });
    Require(found != names.end());
    return static_cast<int>(found - names.begin());
  }

  // Returns false without changing the hour when there is no marker, which ReadClock allows and a
  // 't' field does not. It changes the hour read so far, so a pattern must have its hour before
  // the marker.
  bool ReadHalfOfDay() {
    const bool afternoon = Skip("PM");
    if (!afternoon && !Skip("AM")) return false;
    Require(hour <= 12);
    // 12 AM becomes 0, 12 PM stays 12 and 3 PM becomes 15.
    hour = hour % 12 + (afternoon ? 12 : 0);
    return true;
  }

  // Takes "Z", "+02:00", "+0200" or "+02". With none of these, the offset stays empty and nothing
  // is refused.
  void ReadZone() {
    if (Skip("Z")) {
      offset = TimeSpan();
    } else if (const bool east = Skip("+"); east || Skip("-")) {
      const int hours = Number(2, 2);
      Skip(":");
      const int minutes = AtEnd() ? 0 : Number(2, 2);
      Require(hours <= 14 && minutes <= 59);
      offset = east ? TimeSpan(hours, minutes, 0) : -TimeSpan(hours, minutes, 0);
    }
  }

  // Fields that the pattern leaves out keep these values, so a time alone falls on 1 January of
  // year 1.
  int year = 1;
  int month = 1;
  int day = 1;
  int hour = 0;
  int minute = 0;
  int second = 0;
  int64_t fraction = 0;
  // Empty when no zone was read, which differs from zero: zero makes the result UTC.
  std::optional<TimeSpan> offset;
};

DateTime OrThrow(std::optional<DateTime> date, std::string_view text) {
  if (!date) throw std::invalid_argument(fmt::format("\"{}\" is not a valid date", text));
  return *date;
}

}  // namespace

std::optional<DateTime> DateTime::TryParse(std::string_view text) {
  const std::string trimmed = Strings::Trim(text);
  for (const std::string_view pattern : {"yyyy-M-d", "M/d/yyyy", "yyyy/M/d"}) {
    // Each pattern needs a new reader, because the last one may have stopped midway and filled
    // some fields. With slashes and the year last, the month comes first: "1/2/2024" is 2 January.
    DateReader reader(trimmed);
    reader.Read(pattern);
    // The time is optional; without it the date is at midnight.
    if (reader.Skip("T") || reader.Skip(" ")) reader.ReadClock();
    if (const std::optional<DateTime> date = reader.Result()) return date;
  }
  return std::nullopt;
}

std::optional<DateTime> DateTime::TryParseExact(std::string_view text, std::string_view pattern) {
  // White space is not trimmed here, unlike in TryParse.
  DateReader reader(text);
  reader.Read(pattern);
  return reader.Result();
}

DateTime DateTime::Parse(std::string_view text) { return OrThrow(TryParse(text), text); }

DateTime DateTime::ParseExact(std::string_view text, std::string_view pattern) {
  return OrThrow(TryParseExact(text, pattern), text);
}

std::string DateTime::ToString(std::string_view pattern) const {
  // 5 January 2024 at 15:04:05 gives "1/5/2024 3:04:05 PM".
  if (pattern.empty()) pattern = "M/d/yyyy h:mm:ss tt";
  std::string text;
  for (const TimePatternToken token : detail::SplitTimePattern(pattern, kFieldLetters)) {
    text += token.count > 0 ? WriteField(*this, token) : std::string(1, token.character);
  }
  return text;
}

std::string DateTime::ToIso8601() const {
  // Whole seconds leave no decimals and so no point; half a second gives ".5".
  const std::string decimals = Strings::TrimEnd(detail::SecondFraction(ticks), "0");
  return ToString("yyyy-MM-ddTHH:mm:ss") + (decimals.empty() ? "" : "." + decimals) + ZoneText(*this);
}
