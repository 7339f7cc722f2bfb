#pragma once

// What an enemy asks about itself.

#include "ai/engine/consideration_base.h"
#include "foundation/datalab/preset_ids.h"
#include "platform/core/task.h"

class AgentVitals;
class Character;

/// 1 when a fact holds and 0 when not; `inverse` swaps the two.
class FactConsideration : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>& target) override { return Holds() != inverse; }

  bool inverse = false;
  FIELDS(FactConsideration, inverse)

 protected:
  virtual bool Holds() = 0;
};

/// It is this action's turn in the script.
class AIActionSequenceConsideration : public FactConsideration {
 public:
  int actionSequenceId = 0;
  FIELDS(AIActionSequenceConsideration, actionSequenceId)

 protected:
  bool Holds() override;
};

/// It is this action's turn, or the script's current group has it.
class AI3004RangedShotConsideration : public AIActionSequenceConsideration {
 public:
  AI3004RangedShotConsideration() { actionSequenceId = 1; }
  void OnInitialized() override;

 protected:
  bool Holds() override;
};

/// Its `appear` clip has not yet had the time to play since it was spawned.
class AIAppearConsideration : public FactConsideration {
 public:
  void OnInitialized() override;

 private:
  bool Holds() override { return _isAppear; }
  Task<> WaitForAppearance();

  bool _isAppear = false;
};

/// The skill is ready and none is playing.
class AICanUseSkillConsideration : public FactConsideration {
 public:
  void OnInitialized() override;

  int skillId = 0;
  FIELDS(AICanUseSkillConsideration, skillId)

 private:
  bool Holds() override;
};

class AINotPlayAnySkillConsideration : public FactConsideration {
  bool Holds() override;
};

class AIDeathConsideration : public FactConsideration {
 public:
  void OnInitialized() override;

 private:
  bool Holds() override;

  Ref<AgentVitals> _vitals;
};

/// In the air, and on the way down.
class AIFallConsideration : public FactConsideration {
  bool Holds() override;
};

class AIOnGroundConsideration : public FactConsideration {
  bool Holds() override;
};

class AIGetDamageConsideration : public FactConsideration {
  bool Holds() override;
};

/// A constant.
class AIReduceValueConsideration : public ConsiderationBase {
 public:
  float GetValue(const Ref<Component>&) override { return value; }

  float value = 1;
  FIELDS(AIReduceValueConsideration, value)
};

/// The middle of the hero is within `minDistance`. Without a hero it is 0 either way.
class AITargetDistance2DConsideration : public FactConsideration {
 public:
  float GetValue(const Ref<Component>& target) override;
  virtual void DetectTarget();

  bool ignoreYAxis = false;
  float minDistance = 20;
  SerializableId gameObjectKeyName;
  FIELDS(AITargetDistance2DConsideration, ignoreYAxis, minDistance, gameObjectKeyName)

 private:
  bool Holds() override;

  bool _hasTarget = false;
  Ref<Character> _target;
};
