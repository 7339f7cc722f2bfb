#pragma once

#include "ai/arena/hero_action_base.h"

class ActiveSkillManager;
class CharacterStateController;
class GroundAttack;

/// Taps the attack button until the ground combo has played through. The opponent can tell that it runs.
class HeroNormalAttack : public HeroActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnFixedUpdate() override;
  void OnFinish() override;

  float attackInterval = 0.3f;
  FIELDS(HeroNormalAttack, attackInterval)

 private:
  Task<> Attack();

  Ref<CharacterStateController> states;
  Ref<GroundAttack> groundAttack;
  float _attackTimer = 0;  // carries over from one run to the next
};

/// Presses the skill button once, and keeps `CanUseSkill0` off until the skill is over. It never completes, so it must
/// be interruptable.
class HeroActiveSkill : public HeroActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;

  float inputThreshold = 0.3f;  // the least time between two presses
  FIELDS(HeroActiveSkill, inputThreshold)

 private:
  Task<> DoAction(CancelToken token);
  Task<> CoolDown(Ref<ActiveSkillManager> skills, CancelToken token);
  void CanUseActiveSkill(bool canUse);
};
