/*
 * Gives the game one shared clock and derives the ends of days, weeks and months from it. Until a
 * sync succeeds, `Now` passes on the device's time; afterwards it adds the real time elapsed since
 * the sync to the time the back end gave. `Setup` makes that switch once, and the calendar methods
 * follow it because they start from `Now`. `EndTimeOfDayLocal` stays with the device throughout.
 */
#include "domain/time/time_manager.h"

#include <algorithm>
#include <stdexcept>

#include "config/setup/game_setup.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/setting_record.h"
#include "domain/time/unbiased_clock_manager.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/text/format.h"

namespace {

// Writing and reading share this pattern, so both sides agree on 14 digits.
constexpr std::string_view kLongPattern = "yyyyMMddhhmmss";

DateTime EndOfDay(DateTime date) { return date.Date().AddDays(1).AddMilliseconds(-1); }

// The year matters for the length of February: in 2028 this gives the 29th.
DateTime EndOfMonth(DateTime date) {
  return DateTime::Utc(date.Year(), date.Month(), DateTime::DaysInMonth(date.Year(), date.Month()), 23, 59, 59);
}

/// Kept apart from `GameSetup`, which hands it out, so that the time can still be read while the scenes go down.
struct TheClock {
  std::shared_ptr<TimeManager> clock = std::make_shared<TimeManager>();
};

// The constant exists for its initialiser, which registers the clock during static initialisation.
[[maybe_unused]] const bool kRegistered = GameSetup::RegisterClock(
    {.create = [] { return Global<TheClock>().clock; }, .now = [](TimeManager& clock) { return clock.Now(); }});

}  // namespace

TimeManager& TimeManager::Instance() { return *Global<TheClock>().clock; }

DateTime TimeManager::Now() const {
  // Synced to 12:00:00 at real time 40, the clock shows 12:01:00 at real time 100.
  return IsSyncedTimeWithServer ? hadDateTime.AddSeconds(GetRealtimeSinceStartup() - deltaTime) : NowLocal();
}

DateTime TimeManager::NowLocal() { return UnbiasedClockManager::UTCNow(); }

void TimeManager::Setup(DateTime timeServer, bool isSyncSuccess) {
  if (IsSyncedTimeWithServer) return;
  IsSyncedTimeWithServer = isSyncSuccess;
  if (isSyncSuccess) {
    hadDateTime = timeServer;
    // Taken together with `hadDateTime`: elapsed time counts from this reading.
    deltaTime = GetRealtimeSinceStartup();
    RefreshTimeServer();
  }
  Debug::Log("[Time] Current time UTC: " + Now().ToString());
  Debug::Log("[Time] Is sync time success: " + ToText(isSyncSuccess));
  // Comes last, so that listeners already read the new time.
  Bus::Publish(OnRefreshMainMenu{});
}

// Each call adds the whole stored offset again, on top of what was added before.
void TimeManager::RefreshTimeServer() {
  AddTimeServer(PlayerData::Manager().SettingRoammingData->obscuredUnixAddLocal);
}

void TimeManager::AddTimeServer(int64_t seconds) { hadDateTime = hadDateTime.AddSeconds(static_cast<double>(seconds)); }

void TimeManager::ExecuteIfSyncedTime(const std::function<void()>& action) const {
  // An action that comes before the sync is dropped, not kept for later.
  if (IsSyncedTimeWithServer && action) action();
}

double TimeManager::GetRealtimeSinceStartup() { return std::max(Clock::RealTime(), 0.0); }
float TimeManager::GetDeltaTime() { return Clock::DeltaTime(); }
float TimeManager::GetTimeScale() { return Clock::TimeScale(); }
void TimeManager::SetTimeScale(float scale) { Clock::SetTimeScale(scale); }

DateTime TimeManager::EndTimeOfDay() const { return EndOfDay(Now()); }
DateTime TimeManager::EndTimeOfDayLocal() { return EndOfDay(DateTime::Now()); }

DateTime TimeManager::EndTimeDayOfWeek(DayOfWeek day) const {
  const DateTime today = EndTimeOfDay();
  // Adding 7 keeps the remainder from going negative: from Friday to Monday is -4, which becomes 3
  // days ahead. The same weekday gives 0.
  return today.AddDays((static_cast<int>(day) - static_cast<int>(today.Weekday()) + 7) % 7);
}

int64_t TimeManager::EndTimeOfMonthSeconds() const { return EndOfMonth(Now()).ToUnixSeconds(); }

int64_t TimeManager::GetRemainTimeOfMonthSeconds() const {
  // One reading serves both sides, so a month that turns in between cannot mix two months.
  const DateTime now = Now();
  return (EndOfMonth(now) - now).WholeSeconds();
}

int TimeManager::FormatTimeToDays(DateTime date) { return Parse<int>(date.ToString("yyyyMMdd")); }
// Fourteen digits exceed an `int`, while the eight of a date fit.
int64_t TimeManager::FormatTimeToSeconds(DateTime date) { return Parse<int64_t>(date.ToString(kLongPattern)); }

DateTime TimeManager::ToDateTimeFromLongString(std::string_view text) const {
  try {
    return DateTime::ParseExact(text, kLongPattern);
  } catch (const std::invalid_argument& error) {
    Debug::Log(error.what());
    return Now();
  }
}

std::string TimeManager::FormatSecondsToYYYYMMDD(int64_t seconds) {
  return ToDateTimeFromSeconds(seconds).ToString("yyyy-MM-dd");
}
