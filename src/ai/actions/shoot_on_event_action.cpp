/*
 * Fires a shot when the attack clip reports its shoot event, and lets the clip's length time the
 * action. `OnInitialized` gathers the parts, `OnStart` subscribes to the shoot and hurt events,
 * and `OnFinish` drops both handlers. Beside them, `DoSkill` offers a charge and then waits out
 * the clip.
 */
#include "ai/actions/shoot_on_event_action.h"

#include "ai/abilities/skill_bases.h"
#include "combat/actors/base_enemy.h"
#include "movement/animation/animation_handler.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

REGISTER_TYPE(ShootOnEventAction)

void ShootOnEventAction::OnInitialized() {
  AIActionBase::OnInitialized();
  FindInBranch(shootAnimationHandler);
  FindInBranch(enemyShot);
  _baseEnemy = agent.As<BaseEnemy>();
  _shootDuration = _baseEnemy->GetAnimationDuration(shootAnimation);
}

void ShootOnEventAction::OnStart() {
  isRunning = true;
  AIActionBase::OnStart();
  // Handlers left by a run that never reached `OnFinish` would make one event shoot twice.
  whileRunning.Clear();
  whileRunning += shootAnimationHandler->OnShoot.Subscribe(this, &ShootOnEventAction::OnAnimationShootEvent);
  whileRunning += _baseEnemy->OnGetHurt.Subscribe(this, &ShootOnEventAction::HandleGetHurt);
}

void ShootOnEventAction::OnFinish() {
  AIActionBase::OnFinish();
  isRunning = false;
  whileRunning.Clear();
}

Task<> ShootOnEventAction::DoSkill(CancelToken token) {
  co_await AIActionBase::DoSkill(token);
  // The action can finish during the wait above, and must not charge then.
  if (isRunning) BeginCharge(token);
  co_await Delay(_shootDuration, token);
}

void ShootOnEventAction::OnAnimationShootEvent() {
  FacingTarget();
  Fire();
}

void ShootOnEventAction::Fire() {
  if (!_target || !enemyShot) return Log::Warning("{} lacks a target or a shot", _baseEnemy->Owner().name);
  enemyShot->Shoot(_target->MidPosition(), TokenHandler().Token()).Forget();
}

void ShootOnEventAction::HandleGetHurt() {
  TokenHandler().CancelTaskPending();
  CompleteAction();
}
