/*
 * Checks the game's clock and its countdown texts. Until a sync succeeds the clock follows the
 * device; after that it starts from the server's time and advances with real time, so changing the
 * device's date has no effect. Day, week and month limits are computed from that clock, while the
 * formatting functions are static and need no setup.
 */
#include "domain/time/time_manager.h"

#include "config/setup/game_setup.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/setting_record.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "support/engine_test.h"

namespace {

class TimeManagerTest : public EngineTest {
 protected:
  TimeManager& time = TimeManager::Instance();
};

TEST_F(TimeManagerTest, FollowsTheDeviceUntilASyncSucceedsAndThenOnlyRealTime) {
  int refreshes = 0;
  Bus::Subscribe<OnRefreshMainMenu>([&] { ++refreshes; });
  const DateTime server = DateTime::Utc(2030, 3, 9, 8);

  time.Setup(server, false);
  time.Setup(server, false);
  Clock::ShiftDate(TimeManager::TIME_SECONDS_OF_DAY);
  // The server time passed with false is ignored, and the one-day shift of the device shows in
  // full.
  EXPECT_EQ(time.Now(), DateTime::Utc(2026, 1, 6, 12));

  Run(3);
  time.Setup(server, true);
  Clock::ShiftDate(TimeManager::TIME_SECONDS_OF_DAY);
  time.Setup(DateTime::Utc(2001, 1, 1), true);
  Run(2.5);
  // The later sync to 2001 is ignored as well. Of the 2.5 seconds run, 2 whole ones count.
  EXPECT_EQ(GameSetup::Instance()->Time().NowInSeconds(), server.ToUnixSeconds() + 2);
  // NowLocal still reads the device clock, which has now been shifted by two days.
  EXPECT_EQ(TimeManager::FormatTimeToDays(TimeManager::NowLocal()), 20260107);
  // Four Setup calls give three refreshes.
  EXPECT_EQ(refreshes, 3);
}

TEST_F(TimeManagerTest, TheDevelopersStoredOffsetShiftsASyncedClockOnce) {
  PlayerData::Manager().SettingRoammingData->obscuredUnixAddLocal = 3600;
  time.Setup({}, false);
  time.Setup(DateTime::Utc(2030, 3, 9, 8), true);
  // The offset of 3600 seconds turns 8 into 9 o'clock, and the earlier unsynced Setup does not
  // make it count twice.
  EXPECT_EQ(time.Now(), DateTime::Utc(2030, 3, 9, 9));
}

TEST_F(TimeManagerTest, TheWeekTurnsOnMondayAndTheMonthKnowsLeapYears) {
  time.Setup(DateTime::Utc(2028, 2, 27, 23, 59, 59), true);  // a Sunday
  // In the last second of Sunday these two already read 0, while TimeRemainEndOfWeekSeconds counts
  // on to Monday's midnight.
  EXPECT_EQ(time.TimeRemainOfDaySeconds(), 0);
  EXPECT_EQ(time.GetRemainTimeOfWeekSeconds(), 0);
  EXPECT_EQ(time.TimeRemainEndOfWeekSeconds(), 1);
  EXPECT_EQ(time.EndTimeDayOfWeek(DayOfWeek::Sunday), DateTime::Utc(2028, 2, 27, 23, 59, 59, 999));
  // Saturday has passed, so the next one is meant: with 29 days in February 2028 it falls on 4
  // March.
  EXPECT_EQ(time.EndTimeDayOfWeek(DayOfWeek::Saturday).Day(), 4);
  EXPECT_EQ(time.GetRemainTimeOfMonthSeconds(), 2 * 86400);

  // One more second makes it Monday 00:00:00, with a full week ahead.
  time.AddTimeServer(1);
  EXPECT_EQ(time.TimeRemainEndOfWeekSeconds(), 7 * 86400);
  EXPECT_EQ(time.StartTimeOfDaySeconds(), time.NowInSeconds());
}

TEST_F(TimeManagerTest, LongDatesUseTheTwelveHourClockAndBadOnesReadAsNow) {
  // The hour is written without a morning or afternoon mark, so 13 becomes 01 and reads back as 1
  // o'clock.
  EXPECT_EQ(TimeManager::FormatTimeToSeconds(DateTime::Utc(2026, 4, 2, 13, 5, 9)), 20260402010509);
  EXPECT_EQ(time.ToDateTimeFromLongString("20260402010509"), DateTime::Utc(2026, 4, 2, 1, 5, 9));
  EXPECT_EQ(time.ToDateTimeFromLongString("tomorrow"), time.Now());
}

// The urgent flag holds up to and including three hours: 10800 is urgent, 10801 is not. The
// largest duration is 90061 seconds, which is one day, hour, minute and second.
TEST(CountdownTexts, SwitchUnitsAtAnHourAndJustAfterADay) {
  const struct {
    int64_t duration;
    const char *automatic, *full, *fullLong, *detected;
    bool urgent;
  } cases[] = {
      {0, "0:00s", "00m:00s", "00m:00s", "00:00:00", true},
      {3599, "59m:59s", "59m:59s", "59m:59s", "00:59:59", true},
      {3600, "01h00m", "01h:00m", "01h:00m:00s", "01:00:00", true},
      {10800, "03h00m", "03h:00m", "03h:00m:00s", "03:00:00", true},
      {10801, "03h00m", "03h:00m", "03h:00m:01s", "03:00:01", false},
      {86400, "24h00m", "00h:00m", "00h:00m:00s", "1d 00:00:00", false},
      {90061, "01d:01h", "01d:01h", "01d:01h:01m:01s", "1d 01:01:01", false},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(TimeManager::FormtSecondsToAuto(each.duration), each.automatic);
    EXPECT_EQ(TimeManager::FormtSecondsToAutoFull(each.duration), each.full);
    EXPECT_EQ(TimeManager::FormtSecondsToAutoFullLong(each.duration), each.fullLong);
    EXPECT_EQ(TimeManager::FormatByAutoDetect(each.duration), std::pair(std::string(each.detected), each.urgent));
  }
  EXPECT_EQ(TimeManager::FormatSecondsToMMSS(7200), "120m:00s");
  EXPECT_EQ(TimeManager::FormtSecondsToDD(86399), "0d");
  EXPECT_EQ(TimeManager::FormatSecondsToDDHHMMSS(90061, "d", "h", "m", "s"), "1d:1h:1m:1s");
  // A duration too large to handle gives zeros instead of an overflow.
  EXPECT_EQ(TimeManager::FormatSecondsToDDHHMMSS(INT64_MAX, "d", "h", "m", "s"), "0:0:0:0");
}

}  // namespace
