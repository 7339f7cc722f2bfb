/*
 * Finds the day to claim in the weekly login calendar, and starts the next calendar once the last
 * day is no longer claimable.
 */
#include "domain/records/daily_login_record.h"

REGISTER_TYPE(DailyLoginRoammingData)

int DailyLoginUserData::GetDayCanClaim() {
  for (int day = 0; day <= kLastWeekDay; ++day) {
    if (GetWeeklyDay(day).CanClaim()) return day;
  }
  return kLastWeekDay;
}

void DailyLoginRoammingData::NewDay() {
  if (IsActiveWeekly()) return;
  CountDayLogin = 0;
  weekly = {};
  ++CurrentLoop;
}
