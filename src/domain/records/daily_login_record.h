#pragma once

#include <cstdint>

#include "domain/records/value_user_data.h"

/// One calendar of login rewards.
struct DailyLoginUserData {
  static constexpr int kLastWeekDay = 6;

  /// Serves the monthly calendar too.
  ValueUserData& GetWeeklyDay(int index) { return Days.Get(index); }
  /// Only days that were asked about count.
  bool IsClaimAll() const { return !Days.Find(&ValueUserData::value, 0); }
  void ResetDay() { Days.clear(); }
  /// The first unclaimed day of the week, or else its last.
  int GetDayCanClaim();

  ValueList Days;
  int64_t timeStart = 0;
  int64_t timeRefresh = 0;  // the end of the day that `claimedToDay` speaks of
  bool claimedToDay = false;
  FIELDS(DailyLoginUserData, Days, timeStart, timeRefresh, claimedToDay)
};

/// The days on which the player came back, and the rewards taken for that.
struct DailyLoginRoammingData {
  /// Begins the next weekly calendar, if this one is finished.
  void NewDay();
  bool IsActiveWeekly() { return weekly.GetWeeklyDay(DailyLoginUserData::kLastWeekDay).CanClaim(); }
  int GetLoopIndex() const { return CurrentLoop; }

  int TotalDayLogin = -1;  // until it has been counted
  int CurrentLoop = 0;     // calendars finished
  DailyLoginUserData weekly;
  DailyLoginUserData monthly;
  int CountDayLogin = 0;  // within the weekly calendar
  int64_t timeRefreshDayLogin = 0;
  int64_t timeShowPopupInMainMenu = 0;
  FIELDS(DailyLoginRoammingData, TotalDayLogin, CurrentLoop, weekly, monthly, CountDayLogin, timeRefreshDayLogin,
         timeShowPopupInMainMenu)
};
