/*
 * Plays one timed swing: faces the target, shows the attack for `Duration()`, then starts the
 * cooldown, passes the turn and completes.
 */
#include "ai/enemies/scripted_melee_action.h"

#include "foundation/logging/debug.h"
#include "platform/core/wait.h"

void ScriptedMeleeAction::OnStart() {
  TargetedActionBase::OnStart();
  SetPriorityLevel(PriorityLevel::Medium);
  DetectTarget();
  DoMeleeAttack().Forget();
}

Task<> ScriptedMeleeAction::DoMeleeAttack() {
  const CancelToken life = LifeToken();
  co_await NextFrame(life);
  FacingTarget();
  ShowAttack(true, fireParameter, idleParameter);

  co_await DelayOnActor(characterActor, Duration(), life);
  ShowAttack(false, fireParameter, idleParameter);
  RequestCooldown(cooldown);
  // A standard exception from passing the turn is logged and goes no further, so `Complete` still
  // ends the action.
  try {
    brain.As<EnemyBrain>()->PassTurn({.after = actionSequenceId});
    OnSequenceAdvanced();
  } catch (const std::exception& error) {
    Debug::LogError(fmt::format("Error getting next action {}", error.what()));
  }
  Complete();
}
