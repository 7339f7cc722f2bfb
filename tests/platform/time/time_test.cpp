/*
 * Pins down the calendar arithmetic, text forms and limits of DateTime and TimeSpan, working from
 * fixed values and not from the current time. The same values also go through JSON and Format.
 * What cannot be represented throws, stops at a limit or makes TryParse fail, depending on the
 * call.
 */
#include <gtest/gtest.h>

#include "platform/data/fields.h"
#include "platform/text/format.h"
#include "platform/time/date_time.h"

namespace {

TEST(DateTime, KnowsTheCalendar) {
  const DateTime leapDay = DateTime::FromUnixSeconds(1709211909);
  EXPECT_EQ(leapDay, DateTime(2024, 2, 29, 13, 5, 9));
  EXPECT_EQ(leapDay.Weekday(), DayOfWeek::Thursday);
  EXPECT_EQ(leapDay.DayOfYear(), 60);
  // 2025 has no 29 February, so the day is drawn back to the 28th.
  EXPECT_EQ(leapDay.AddYears(1).ToIso8601(), "2025-02-28T13:05:09Z");
  EXPECT_EQ(leapDay.AddMonths(-2).Date(), DateTime(2023, 12, 29));
  EXPECT_EQ(DateTime::UnixEpoch().Ticks(), 621355968000000000);
  // -1.5 s becomes -1, not -2: the fraction is dropped towards zero.
  EXPECT_EQ(DateTime::UnixEpoch().AddMilliseconds(-1500).ToUnixSeconds(), -1);
  EXPECT_EQ(DateTime::DaysInMonth(2100, 2), 28);

  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
  EXPECT_THROW(DateTime::MaxValue().AddTicks(1), std::out_of_range);
  // Seconds beyond the range stop at the limits, unlike AddTicks, which throws.
  EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX), DateTime::MaxValue());
  EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MIN), DateTime::MinValue());
}

TEST(DateTime, WritesPatterns) {
  const DateTime date = DateTime::Utc(2025, 3, 9, 13, 5, 7, 250);
  EXPECT_EQ(Format("{0}", date), "3/9/2025 1:05:07 PM");
  EXPECT_EQ(Format("{0:yyyy-MM-ddTHH:mm:ssZ}", date), "2025-03-09T13:05:07Z");
  // hh counts to 12, so 13 is written as 01 and the afternoon is lost.
  EXPECT_EQ(date.ToString("yyyyMMddhhmmss"), "20250309010507");
  EXPECT_EQ(date.Date().ToString("ddd, MMMM d 'at' h tt"), "Sun, March 9 at 12 AM");
  EXPECT_EQ(ToJson(date).Dump(), R"("2025-03-09T13:05:07.25Z")");
}

TEST(DateTime, ReadsTheUsualFormsAndNothingElse) {
  // Digits past the seventh are cut, since a tick is 100 ns. An offset is subtracted to reach UTC:
  // 02:00 at +07:30 is 18:30 on the day before.
  for (const auto& [text, iso] : {std::pair("2025-03-09", "2025-03-09T00:00:00"),
                                  {"2025-03-09T13:05:07.123456789Z", "2025-03-09T13:05:07.1234567Z"},
                                  {"2025-01-01T02:00:00+07:30", "2024-12-31T18:30:00Z"},
                                  {"2025-01-01 02:00-05", "2025-01-01T07:00:00Z"},
                                  {"3/9/2025 12:05:07 AM", "2025-03-09T00:05:07"},
                                  {"12/19/2024 1:05:07 PM", "2024-12-19T13:05:07"}}) {
    EXPECT_EQ(FromJson<DateTime>(text).ToIso8601(), iso);
  }
  // The last text is well formed, but its offset would lead to a time before year 1.
  for (const char* text : {"", "soon", "2025-02-30", "2025-03-09T", "2025-03-09T24:00:00", "2025-03-09T10:00:00.Z",
                           "3/9/2025 13:00:00 PM", "0001-01-01T00:00:00+01:00"}) {
    EXPECT_FALSE(DateTime::TryParse(text)) << text;
  }
  EXPECT_EQ(DateTime::ParseExact("20250309010507", "yyyyMMddhhmmss"), DateTime(2025, 3, 9, 1, 5, 7));
  EXPECT_THROW(DateTime::ParseExact("20250309130507", "yyyyMMddhhmmss"), std::invalid_argument);
}

TEST(TimeSpan, SplitsIntoPartsAndText) {
  const TimeSpan span = TimeSpan::FromSeconds(90061.5);
  EXPECT_EQ(span, TimeSpan(1, 1, 1, 1, 500));
  EXPECT_EQ((-span).ToString(), "-1.01:01:01.5000000");
  EXPECT_EQ(FromJson<TimeSpan>(ToJson(-span)), -span);
  // A bare JSON number is a count of seconds: 125 is 2 minutes and 5 seconds.
  EXPECT_EQ(Format("{0:mm\\:ss} {0}", FromJson<TimeSpan>(125)), "02:05 00:02:05");
  EXPECT_FALSE(TimeSpan::TryParse("00:61:00"));
  // 1e12 s would be 1e19 ticks, more than the 9.2e18 an int64 can hold.
  EXPECT_THROW(TimeSpan::FromSeconds(1e12), std::overflow_error);
  EXPECT_THROW(TimeSpan::FromDays(NAN), std::overflow_error);
}

}  // namespace
