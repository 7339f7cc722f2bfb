#pragma once

#include <vector>

#include "config/core/small_records.h"
#include "config/rewards/timed_treasures.h"

/// The schedules of the modes that are fought against the clock.
namespace TimedRows {

/// The row at `cursor` if the clock's whole seconds have reached it, and then the cursor moves on; else null.
const ValueTimeConfig* TakeReached(const std::vector<ValueTimeConfig>& rows, int& cursor, float clock);
/// The first of each time, for a time line.
std::vector<SurvivalTreasureConfig> OnePerTime(const std::vector<SurvivalTreasureConfig>& treasures);

}  // namespace TimedRows
