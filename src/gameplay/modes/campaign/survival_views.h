#pragma once

#include <vector>

struct SurvivalTreasureConfig;

/// The clock and the line of treasures over the campaign's survival room.
class ISurvivalRoomView {
 public:
  virtual ~ISurvivalRoomView() = default;
  virtual void Init(const std::vector<SurvivalTreasureConfig>& survivalTreasureConfigs) = 0;
  /// The room's seconds so far.
  virtual void OnUpdate(float time) = 0;
};

/// Counts down over a visitor that will not wait for ever.
class INpcTimer {
 public:
  virtual ~INpcTimer() = default;
  virtual void Init(float timeCountDown) = 0;
};
