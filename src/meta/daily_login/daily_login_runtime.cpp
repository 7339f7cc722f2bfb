/*
 * Holds pointers to a day's row and to the player's records, so every copy of it reads and changes
 * the same claim.
 */
#include "meta/daily_login/daily_login_runtime.h"

#include "config/rewards/daily_login_table.h"
#include "domain/player/player_data.h"
#include "domain/records/daily_login_record.h"
#include "domain/time/time_manager.h"

void DailyLoginRuntime::SetData(ValueUserData& userData, const DailyLoginConfig& config,
                                DailyLoginUserData& loginUserData) {
  UserData = &userData;
  Config = &config;
  LoginUserData = &loginUserData;
}

bool DailyLoginRuntime::CanClaim() const {
  // Days count from 0: two full days after the start, rows 0 to 2 have come and row 3 has not.
  const int64_t sinceStart = TimeManager::Instance().NowInSeconds() - LoginUserData->timeStart;
  return UserData->CanClaim() && TimeManager::DayFromTime(sinceStart) >= Config->day;
}

bool DailyLoginRuntime::Claimed() const { return UserData->value != 0; }

void DailyLoginRuntime::Claim() const {
  ++UserData->value;
  PlayerData::Manager().DailyLoginRoammingData.Save();
}
