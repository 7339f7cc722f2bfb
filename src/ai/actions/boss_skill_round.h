#pragma once

#include <vector>

#include "ai/actions/ai_action_base.h"
#include "ai/actions/skill_actions.h"
#include "ai/considerations/sight_considerations.h"

/// Plays a boss's skills in a fixed round. They are the `BaseSkillBossAction`s beside its brain, by their ids.
class BossSkillRound : public TargetedActionBase {
 public:
  void Initialize(Brain& owner) override;
  void OnFixedUpdate() override;

  /// The skill that comes next.
  int GetSkillStack() const { return skillLoop.at(skillIndex); }
  float RangeOfSkill(int skill) const { return rangeSkill.at(skill); }
  /// It has cooled down, and is not playing.
  bool CanSkill(int skill) const { return skills.at(skill)->CanSkill(); }
  /// The hero is within its range.
  bool InSpace(int skill) const;

  std::vector<float> rangeSkill;  // by skill, along x
  std::vector<int> skillLoop;
  FIELDS(BossSkillRound, rangeSkill, skillLoop)

 protected:
  /// Whether the next may start. Asked while none plays.
  virtual bool MayStart() const = 0;
  bool All(const std::function<bool(int)>& holds) const;

 private:
  void OnChangePriority(int skillId, int priority);

  std::vector<Ref<BaseSkillBossAction>> skills;
  size_t skillIndex = 0;
  int _skillChangePriority = 0;
};

/// A boss's skill with its cooldown from the tuning record.
template <class Skill, class Config, float Config::* kCooldown>
class TunedSkill : public Skill {
 public:
  void Initialize(Ref<BlackBoard> board, Ref<CharacterActor> actor) override {
    Skill::Initialize(std::move(board), std::move(actor));
    if (config) this->_cooldownConfig = *config.*kCooldown;
  }

 private:
  std::shared_ptr<const Config> config;
  FIELDS(TunedSkill, config)
};

/// Sets its own reach by the skill that comes next in the boss's round.
class SkillLoopRangeConsideration : public AIInRangeConsideration {
 public:
  void OnInitialized() override;
  float GetValue(const Ref<Component>& target) override;

 protected:
  virtual void FitReach(const BossSkillRound& skills) = 0;

 private:
  Ref<BossSkillRound> _skillsAction;
};
