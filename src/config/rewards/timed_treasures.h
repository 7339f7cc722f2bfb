#pragma once

#include <vector>

#include "config/core/base_item_config.h"

/// Drops once, when a fight has lasted so many seconds.
struct SurvivalTreasureConfig {
  int time = 0;
  BaseItemRateConfig reward;  // its weight plays no part
  FIELDS(SurvivalTreasureConfig, time, reward)
};

/// A chest that a best time of so many seconds opens.
struct HighscoreTreasureConfig {
  int chestId = 0;
  int time = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(HighscoreTreasureConfig, chestId, time, rewards)
};
