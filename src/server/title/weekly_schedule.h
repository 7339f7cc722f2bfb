#pragma once

#include "server/title/schedules.h"

/// The week as it stands on that day. Its id is the day on which the present set of events began, so progress lasts for
/// as long as they do.
WeeklyEventData WeeklyEventsAt(WeeklyEventData week, DateTime now);
