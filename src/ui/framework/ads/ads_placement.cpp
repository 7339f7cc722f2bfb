/*
 * Works out a placement's period, 0 without a config row, and the seconds until its stored refresh
 * time.
 */
#include "ui/framework/ads/ads_placement.h"

#include "config/ads/ads_table.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"

int64_t IAdsRuntime::TimeLimit() const { return Config() ? Config()->timeLimit : 0; }

int64_t IAdsRuntime::TimeRemain() const { return UserData().timeRefresh - TimeManager::Instance().NowInSeconds(); }
