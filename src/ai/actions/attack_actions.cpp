/*
 * Runs enemy attacks whose moments come from timers or from events in the animator's clip. The
 * actions that wait for a clip event subscribe to it in OnStart and unsubscribe in OnFinish, so
 * that a finished action does not answer a later clip. Priority is Medium while an attack is under
 * way, and Low where the brain may choose something else. The exploding action instead builds on
 * the cancellable skill of AIActionBase.
 */
#include "ai/actions/attack_actions.h"

#include "ai/abilities/action_director.h"
#include "ai/abilities/skill_bases.h"
#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "ai/engine/targeting.h"
#include "combat/actors/base_enemy.h"
#include "combat/weapons/shooter.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/animation/animation_handler.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

REGISTER_TYPE(AIMeleeAttackAction)
REGISTER_TYPE(AIShotAction)
REGISTER_TYPE(AIExplodeAction)

using ComponentUtilities::GetComponentInBranch;

void AIMeleeAction::OnStart() {
  TargetedActionBase::OnStart();
  const Ref<BaseEnemy> enemy = agent.As<BaseEnemy>();
  SubscribeOnce(enemy->skeletonAnimation->figure.event, this, &AIMeleeAction::AnimationStateOnEvent);
  SubscribeOnce(enemy->OnGetHurt, this, &AIMeleeAction::OnGetHurt);
  SetPriorityLevel(PriorityLevel::Medium);
  DetectTarget();
  DoMelee();
}

void AIMeleeAction::DoMelee() {
  ShowAttack(true, attackParameter, endAttackParameter);
  WaitAnimationForComplete().Forget();
}

void AIMeleeAction::OnFinish() {
  TargetedActionBase::OnFinish();
  const Ref<BaseEnemy> enemy = agent.As<BaseEnemy>();
  if (enemy && enemy->skeletonAnimation) {
    enemy->skeletonAnimation->figure.event.Unsubscribe(this, &AIMeleeAction::AnimationStateOnEvent);
  }
}

void AIMeleeAttackAction::AfterLoad() const {
  // With a cooldown of 1 and an attack time of 2, the swing is closed at 1, before the rest pose
  // at 2 is ever due, so swings follow each other without one.
  if (cooldownTime < attackTime) Log::Warning("Cooldown time should be greater than attack time");
}

void AIMeleeAttackAction::OnStart() {
  BlackboardActionBase::OnStart();
  // Lets the first swing skip the cooldown, whatever the timer still holds from before.
  firstAttack = true;
}

void AIMeleeAttackAction::OnUpdate() { attackTimer += Clock::DeltaTime(); }

void AIMeleeAttackAction::OnFixedUpdate() {
  ProcessGravity(characterActor->FixedDeltaTime());
  FacingTarget();
  Attack();
}

void AIMeleeAttackAction::ProcessGravity(float dt) {
  characterActor->ApplyGravity(blackBoard->GetFloat(GameWorldIds::EnemyGravity), dt);
}

// The target is looked up only in a step that does not turn, so turning begins one step after it
// is found. With `faceTarget` off the lookup is repeated in each step.
void AIMeleeAttackAction::FacingTarget() {
  if (faceTarget && _target) return characterActor->FacingTarget(_target->GetTransform().Position());
  _target = blackBoard->GetGameObject(gameObjectKeyName);
}

// With a cooldown of 2 and an attack time of 1, a swing starts at 0 and the rest pose shows from
// 1. At 2 `attacking` is cleared and priority drops for one step. The step after that swings again
// and sets the timer back to 0. Without a target it only shows the rest pose.
void AIMeleeAttackAction::Attack() {
  if (!_target || (attacking && attackTimer >= attackTime)) ShowAttack(false, attackParameter, endAttackParameter);
  if (!_target || (attackTimer < cooldownTime && !firstAttack)) return;
  if (attacking && attackTimer >= cooldownTime) {
    // For one step, so that the brain may choose something else.
    attacking = false;
    return SetPriorityLevel(PriorityLevel::Low);
  }
  attacking = true;
  attackTimer = 0;
  firstAttack = false;
  SetPriorityLevel(PriorityLevel::Medium);
  ShowAttack(true, attackParameter, endAttackParameter);
}

void AIShotAction::OnInitialized() {
  BlackboardActionBase::OnInitialized();
  if (!shooter) shooter = GetComponentInBranch<Shooter>(*brain);
  if (!shootAnimationHandler) shootAnimationHandler = GetComponentInBranch<ShootAnimationHandler>(*brain);
}

void AIShotAction::OnStart() {
  BlackboardActionBase::OnStart();
  NumberOfShoots = 0;
  shooter->Initialize();
  SetPriorityLevel(PriorityLevel::Low);
  // Allows a single shot for each start. Once it is used up, Shoot only counts time until the
  // action completes.
  firstShot = true;
  SubscribeOnce(shootAnimationHandler->OnShoot, this, &AIShotAction::OnAnimationShootEvent);
}

void AIShotAction::OnFixedUpdate() {
  if (!hasTarget && !_target) {
    _target = Targeting::FindObject(*blackBoard, gameObjectKeyName);
    // Set even when the search finds nothing, so the search is not repeated in later steps.
    hasTarget = true;
  }
  Shoot();
}

void AIShotAction::Shoot() {
  // The time runs from the start of the action and begins again when a shot is prepared. If the
  // shooter has a cooldown of 2 and stops aiming after 0.5, the action ends at about 2.5; if no
  // shot is prepared at all, it ends at 2.
  timeSinceLastShoot += characterActor->FixedDeltaTime();
  // Finishing also ends a shot whose event never came.
  if (timeSinceLastShoot >= shooter->attackCooldown) return Complete();
  if (!_target) {
    Shooting = true;
    return ShowShot(false);
  }
  // A shooter that is still aiming is left to finish, and the shot is tried again in the next
  // step.
  if (shooter->IsAiming() || !firstShot) return;
  timeSinceLastShoot = 0;
  Shooting = true;
  shootByEvent = firstShot = false;
  ++NumberOfShoots;
  SetPriorityLevel(PriorityLevel::Medium);
  ShowShot(true);
  // Kept for the clip's event, which fires at the place where the target stood now, even if it has
  // moved since.
  pos = _target->GetTransform().Position();
  shooter->StartAim(pos, RentalToken()).Forget();
}

void AIShotAction::OnAnimationShootEvent() {
  // The warning does not stop the shot, which then goes to the last stored `pos`.
  if (!Shooting) Log::Warning("{}", AIRangedActionBase::kUnpreparedShotWarning);
  ShowShot(false);
  shootByEvent = true;
  shooter->Shoot(pos, RentalToken()).Forget();
  Shooting = false;
}

void AIShotAction::OnFinish() {
  BlackboardActionBase::OnFinish();
  if (shootAnimationHandler) shootAnimationHandler->OnShoot.Unsubscribe(this, &AIShotAction::OnAnimationShootEvent);
  Shooting = shootByEvent = false;
  // The action object is used again, and time left over here would shorten its next run.
  timeSinceLastShoot = 0;
  ShowShot(false);
}

void AIRangedActionBase::OnInitialized() {
  TargetedActionBase::OnInitialized();
  if (!shootAnimationHandler) shootAnimationHandler = GetComponentInBranch<ShootAnimationHandler>(*brain);
}

void AIRangedActionBase::OnStart() {
  shooting = false;
  SetPriorityLevel(PriorityLevel::Medium);
  TargetedActionBase::OnStart();
  // The clip may reach its shot after the enemy has died, before the brain has turned to its death.
  SubscribeOnce(shootAnimationHandler->OnShoot, this, &AIRangedActionBase::OnAnimationShootEvent).Until(LifeToken());
  DetectTarget();
  DoSkill().Forget();
}

Task<> AIRangedActionBase::DoSkill() {
  // The search in OnStart comes before this frame, so FacingTarget can normally turn at once; if
  // nobody was found, it searches again instead.
  co_await NextFrame(RentalToken());
  FacingTarget();
  // A call while a shot is already prepared keeps the first aim.
  if (std::exchange(shooting, true)) co_return;
  if (_target) {
    // The aim is fixed here, before the clip reaches its shot. Without a target the earlier
    // `targetPos` stays in use.
    targetPos = _target->MidPosition();
  } else {
    Log::Warning("{} has nobody to aim at", characterActor->Owner().name);
  }
}

void AIRangedActionBase::OnAnimationShootEvent() {
  if (!shooting) Log::Warning("{}", kUnpreparedShotWarning);
  enemyRangedShot->Shoot(targetPos, RentalToken()).Forget();
  WaitForCompleteShoot().Forget();
}

Task<> AIRangedActionBase::WaitForCompleteShoot() {
  // If the rental ends during the wait, the cancellation leaves the method here, so neither the
  // flag nor the completion reaches the agent's next life.
  co_await Delay(timeToCompleteAnimation(), RentalToken());
  shooting = false;
  CompleteWithCooldown(cooldown);
}

void AIRangedActionBase::OnFinish() {
  shooting = false;
  TargetedActionBase::OnFinish();
  if (shootAnimationHandler)
    shootAnimationHandler->OnShoot.Unsubscribe(this, &AIRangedActionBase::OnAnimationShootEvent);
}

void AIExplodeAction::OnInitialized() {
  AIActionBase::OnInitialized();
  if (!_actionDirector) _actionDirector = GetComponentInBranch<ActionDirector>(*brain);
  const Ref<BaseEnemy> enemy = agent.As<BaseEnemy>();
  if (!enemy) return;
  // The wind-up lasts as long as the explode clip. For an agent that is no BaseEnemy it stays 0,
  // and damage is not listened to.
  _explodeDuration = enemy->GetAnimationDuration(explodeAnimationType);
  // This subscription lasts for the agent's life, while the one to OnKilled is made at each start
  // and removed at each finish.
  SubscribeOnce(enemy->vitals->OnTakeDamaged, this, &AIExplodeAction::HandleEnemyKilled).Until(LifeToken());
}

void AIExplodeAction::OnStart() {
  AIActionBase::OnStart();
  SubscribeOnce(agent->Vitals()->OnKilled, this, &AIExplodeAction::HandleEnemyKilled);
}

// Facing, wind-up and explosion share one token, so a hit during any of them stops the rest.
Task<> AIExplodeAction::DoSkill(CancelToken token) {
  try {
    co_await AIActionBase::DoSkill(token);
    co_await Delay(_explodeDuration, token);
    co_await _actionDirector->ExecuteAction(characterActor, EActionType::Explode, token);
  } catch (const Cancelled&) {
    // Caught here so that a defused explosion is logged as information, not as an exception.
    // RunSkill then goes on to complete the action as it does after an explosion.
    Log::Info("## AIExplodeAction cancelled");
  }
}

void AIExplodeAction::OnFinish() {
  AIActionBase::OnFinish();
  agent->Vitals()->OnKilled.Unsubscribe(this, &AIExplodeAction::HandleEnemyKilled);
}
