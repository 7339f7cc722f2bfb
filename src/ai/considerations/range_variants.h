#pragma once

// The in-range considerations of particular enemies.

#include "ai/considerations/sight_considerations.h"
#include "foundation/datalab/preset_ids.h"
#include "platform/core/task.h"

class Character;

/// Remembers having seen the hero until the enemy dies.
class LatchingRangeConsideration : public AIInRangeConsideration {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>& target) override;

  SerializableId gameObjectKeyName;
  FIELDS(LatchingRangeConsideration, gameObjectKeyName)

 protected:
  virtual float ValueFor(float inRange, bool hasSeenHero) const = 0;

  Ref<Character> player;

 private:
  Task<> HandleOnKilled();
  void Forget();

  bool canDetect = false;
  bool hasTarget = false;
  bool _isDetected = false;
};

/// Once it has seen the hero it is also 1 whenever he is further along x than `maxRange`.
class Enemy1205InRangeConsideration : public LatchingRangeConsideration {
  float ValueFor(float inRange, bool hasSeenHero) const override;
};

/// 1 for good once it has seen the hero.
class AIEnemy1003InRangeConsideration : public LatchingRangeConsideration {
  float ValueFor(float, bool hasSeenHero) const override { return hasSeenHero; }
};
