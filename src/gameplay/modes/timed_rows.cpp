/*
 * Steps through rows by a cursor that the caller keeps, and thins treasures to one per time.
 */
#include "gameplay/modes/timed_rows.h"

#include <algorithm>

const ValueTimeConfig* TimedRows::TakeReached(const std::vector<ValueTimeConfig>& rows, int& cursor, float clock) {
  // At most one row per call: a clock that jumps past two rows needs two calls.
  return cursor >= 0 && cursor < std::ssize(rows) && clock >= rows[cursor].time ? &rows[cursor++] : nullptr;
}

std::vector<SurvivalTreasureConfig> TimedRows::OnePerTime(const std::vector<SurvivalTreasureConfig>& treasures) {
  std::vector<SurvivalTreasureConfig> firsts;
  for (const SurvivalTreasureConfig& treasure : treasures) {
    // Times 30, 30, 60 leave the first 30 and the 60, in their given order.
    if (std::ranges::count(firsts, treasure.time, &SurvivalTreasureConfig::time) == 0) firsts.push_back(treasure);
  }
  return firsts;
}
