#pragma once

#include "combat/boons/boon.h"
#include "map/events/event_stage.h"

/// The argument of "PopupDevilEventStage". The popup itself gives the boon.
struct PopupDevilEventDataSource {
  int hpLose = 0;
  BoonPtr boonId;
  std::function<void()> onSkip;
  std::function<void(const BoonPtr&)> onClaim;
};

/// The devil, who offers a strong boon for a share of the hero's maximum health, for the rest of the run.
class DevilGameEventStage : public BaseEventStage {
 public:
  void Initialize(const GameEventStageConfig& config) override;
  Task<> Attach(Ref<IAgent> agent) override;

 private:
  void OnAcceptConstract(const Boon& boon);
  void OnSkipConstract();

  DevilGameEventRuntimeConfig _config;
};
