#pragma once

// The in-range considerations of particular enemies.

#include "ai/considerations/sight_considerations.h"
#include "foundation/datalab/preset_ids.h"
#include "platform/core/task.h"

class Character;

/// An action that plays a boss's skills in a fixed order. It must be the second action of the behaviour's first set.
class IBossSkillLoop {
 public:
  virtual ~IBossSkillLoop() = default;

  /// The skill that comes next.
  virtual int GetSkillStack() const = 0;
  /// How far that skill reaches.
  virtual float RangeOfSkill(int skill) const = 0;
  virtual bool CanSkill(int skill) const { return true; }
  virtual bool InSpaceSkill1() { return true; }
};

/// Sets its own reach by the skill that comes next. Without a skill loop it is 0.
class SkillLoopRangeConsideration : public AIInRangeConsideration {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>& target) override;

 protected:
  virtual void FitReach(IBossSkillLoop& skills) = 0;

 private:
  Ref<IBossSkillLoop> _skillsAction;
};

class AIEnemy3001InRangeConsideration : public SkillLoopRangeConsideration {
  void FitReach(IBossSkillLoop& skills) override;
};

class AIEnemy3002InRangeConsideration : public SkillLoopRangeConsideration {
  void FitReach(IBossSkillLoop& skills) override;
};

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
