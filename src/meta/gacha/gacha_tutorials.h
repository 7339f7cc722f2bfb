#pragma once

#include "ui/framework/tutorials/tutorial_step.h"

/// A step at a silver chest. The first time, a player without a key for it is given one.
class FeatureTutorialGachaEquipment_2 : public FeatureTutorialStepRuntime {
 public:
  using FeatureTutorialStepRuntime::FeatureTutorialStepRuntime;

  Task<> InitView() override;
};
