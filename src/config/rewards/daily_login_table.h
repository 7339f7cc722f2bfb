#pragma once

#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"

struct DailyLoginConfig {
  int day = 0;  // from 0: the whole days after the calendar's start at which it can be claimed
  std::vector<BaseItemConfig> rewards;
  FIELDS(DailyLoginConfig, day, rewards)
};

/// The login calendars, each with one row for every day.
class DailyLoginScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  std::vector<DailyLoginConfig> weeklyA;     // the first week
  std::vector<DailyLoginConfig> weeklyB;     // the first week when the remote value "newbie_reward" is 1
  std::vector<DailyLoginConfig> weeklyLoop;  // every later week
  std::vector<DailyLoginConfig> monthly;
  FIELDS(DailyLoginScriptableObject, weeklyA, weeklyB, weeklyLoop, monthly)
};
