/*
 * DoSkill readies the shot one frame later, the clip's shoot event fires it and starts the timer,
 * and the end of the timer advances the sequence and begins the cooldown.
 */
#include "ai/abilities/skill_bases.h"
#include "ai/actions/attack_actions.h"
#include "ai/engine/brain.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/logging/debug.h"
#include "platform/core/wait.h"

/// Looses the volley, which needs no aim, and a second later hands the turn on in the enemy's script.
class AI2101RangedAction : public AIRangedActionBase {
 public:
  void OnInitialized() override {
    AIRangedActionBase::OnInitialized();
    // A shot that is already assigned wins over the search.
    if (!enemyRangedShot) enemyRangedShot = ComponentUtilities::GetComponentInBranch<EnemyRangedShotBase>(*brain);
  }

  float timeToCompleteAnimation() const override { return 1; }
  void DetectTarget() override {}

  Task<> DoSkill() override {
    co_await NextFrame(RentalToken());
    shooting = true;
  }

  void OnAnimationShootEvent() override {
    // This only warns: an early event still fires and still ends the turn.
    if (!shooting) Debug::LogWarning(kUnpreparedShotWarning);
    enemyRangedShot->Shoot(RentalToken()).Forget();
    // The volley is not awaited, so the second counts from the event and not from the last shard.
    WaitForCompleteShoot().Forget();
  }

  Task<> WaitForCompleteShoot() override {
    co_await Delay(timeToCompleteAnimation(), RentalToken());
    AdvanceSequence(actionSequenceId);
    shooting = false;
    CompleteWithCooldown(cooldown);
  }

 private:
  int actionSequenceId = 0;
  FIELDS(AI2101RangedAction, actionSequenceId)
};
REGISTER_TYPE(AI2101RangedAction)
