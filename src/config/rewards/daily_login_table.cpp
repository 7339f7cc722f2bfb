/*
 * Checks that the login calendars are complete: 7 days for each weekly one and 28 for the monthly
 * one, numbered from 0, with at least one reward on every day.
 */
#include "config/rewards/daily_login_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(DailyLoginScriptableObject)

void DailyLoginScriptableObject::CheckRules(TableRules& rules) const {
  const auto check = [&](std::string_view name, const std::vector<DailyLoginConfig>& calendar, size_t days) {
    rules.Covers(name, calendar, days);
    rules.Numbered(name, calendar, &DailyLoginConfig::day, 0);
    for (const DailyLoginConfig& row : calendar) {
      rules.Require(!row.rewards.empty(), "{} gives nothing on day {}", name, row.day);
    }
  };
  check("weeklyA", weeklyA, 7);
  check("weeklyB", weeklyB, 7);
  check("weeklyLoop", weeklyLoop, 7);
  check("monthly", monthly, 28);
}
