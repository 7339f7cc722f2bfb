#include "gameplay/modes/timed_rows.h"

#include "gameplay/battle/game_controller.h"

const ValueTimeConfig* TimedRows::TakeReached(const std::vector<ValueTimeConfig>& rows, int& cursor, float clock) {
  return cursor >= 0 && cursor < std::ssize(rows) && clock >= rows[cursor].time ? &rows[cursor++] : nullptr;
}

void TimedRows::GrantReached(std::vector<SurvivalTreasureConfig>& treasures, float clock, IGameController& controller) {
  for (auto index = std::ssize(treasures) - 1; index >= 0; --index) {
    if (clock < treasures[index].time) continue;
    controller.AddReward(treasures[index].reward.GetBaseItem());
    treasures.erase(treasures.begin() + index);
  }
}

std::vector<SurvivalTreasureConfig> TimedRows::OnePerTime(const std::vector<SurvivalTreasureConfig>& treasures) {
  std::vector<SurvivalTreasureConfig> firsts;
  for (const SurvivalTreasureConfig& treasure : treasures) {
    if (std::ranges::count(firsts, treasure.time, &SurvivalTreasureConfig::time) == 0) firsts.push_back(treasure);
  }
  return firsts;
}
