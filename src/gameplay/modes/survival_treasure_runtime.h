#pragma once

#include "config/rewards/timed_treasures.h"
#include "gameplay/battle/game_controller.h"

/// A treasure of a fight against the clock, which pays into the run's earnings once.
struct SurvivalTreasureRuntime {
  void TimeUpdate(float time) {
    if (isClaimed || time < static_cast<float>(Config.time)) return;
    isClaimed = true;
    gameController->AddReward(Config.reward.GetBaseItem());
  }

  SurvivalTreasureConfig Config;
  Ref<IGameController> gameController;
  bool isClaimed = false;
};
