#pragma once

#include "ai/considerations/sight_considerations.h"

/// An action that plays a boss's skills in a fixed order.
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
