/*
 * Activates the day's events and walks back, at most to Monday, to the day on which their set
 * began.
 */
#include "server/title/weekly_schedule.h"

WeeklyEventData WeeklyEventsAt(WeeklyEventData week, DateTime now) {
  const std::vector<int> today = week.ActivateFor(now.Weekday());
  DateTime first = now;
  // A copy, since `ActivateFor` overwrites the flags that `week` must keep for today.
  WeeklyEventData earlier = week;
  // If Tuesday to Thursday share a set that Monday lacks, Thursday steps back twice and gets
  // Tuesday's id.
  while (first.Weekday() != DayOfWeek::Monday && earlier.ActivateFor(first.AddDays(-1).Weekday()) == today) {
    first = first.AddDays(-1);
  }
  week.Id = (first - DateTime::UnixEpoch()).Days();
  return week;
}
