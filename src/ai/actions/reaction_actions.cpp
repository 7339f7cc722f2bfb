/*
 * Plays out an enemy's reactions, such as flinching, dying, falling and appearing. The timed ones
 * begin a task or a delayed call from their start or enable hook, and end by clearing a blackboard
 * flag, giving the body back to its pool or lowering their priority. Each of these waits hangs on
 * a token, so it ends with the rental or the enabled brain it belongs to. The death actions can be
 * started many times in one life, and tell lives apart by `LifeId`.
 */
#include "ai/actions/reaction_actions.h"

#include "ai/abilities/fall.h"
#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "combat/actors/character.h"
#include "combat/passives/passive_source_handler.h"
#include "foundation/pools/pool_manager.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_TYPE(AIGetHurtAction)
REGISTER_TYPE(AIDeathAction)
REGISTER_TYPE(AIDeathActionNew)
REGISTER_TYPE(AIFallAction)
REGISTER_TYPE(AIAppearAction)
REGISTER_TYPE(AIDoNothingAction)
REGISTER_TYPE(AIDamageReactionAction)

void AIGetHurtAction::OnStart() {
  BlackboardActionBase::OnStart();
  SetPriorityLevel(PriorityLevel::Medium);
  characterActor->SetVelocity(Vec3(0));
  _hurtimeCounter = hurtTime;
  DoHurt().Forget();
}

Task<> AIGetHurtAction::DoHurt() {
  for (const CancelToken rental = RentalToken(); _hurtimeCounter > 0;) {
    _hurtimeCounter -= Clock::DeltaTime();
    co_await NextFrame(rental);
  }
  // The flag is down before `Complete`, so whatever reacts to the completion no longer sees the
  // enemy as hurt.
  blackBoard->SetBool(GameWorldIds::IsGetHurting, false);
  Complete();
}

void AIDeathAction::OnInitialized() {
  BlackboardActionBase::OnInitialized();
  _character = characterActor->GetComponent<Character>();
}

void AIDeathAction::OnStart() {
  const int life = _character->vitals->LifeId();
  // `endedLife` starts empty, which differs from every id. With life 3 the first start stores 3
  // and counts as first; the next compares 3 with 3 and schedules no second despawn.
  const bool isFirst = std::exchange(endedLife, life) != life;
  // Giving the animator the same graph again would start the clip over.
  const Ref<Animator> animator = characterActor->GetAnimator();
  if (isFirst || (animator && animator->Controller() != runtimeAnimatorController)) BlackboardActionBase::OnStart();
  if (!isFirst) return ActionSucceeded();
  characterActor->SetVelocity(Vec3(0));
  if (const Ref<Fall> fall = brain->GetComponent<Fall>()) fall->Restore();  // it may have died in a leap
  OnDespawn().Forget();
}

Task<> AIDeathAction::OnDespawn() {
  const int life = _character->vitals->LifeId();
  ActionSucceeded();
  co_await Delay(TimeAnimation, RentalToken());
  // If the id has changed during the wait, the body is living another life and must not be taken
  // from it.
  if (_character->vitals->LifeId() != life) co_return;
  _character->HandlerPassive().DettachAll();
  PoolManager::Despawn(Ref(&characterActor->Owner()));
}

void AIDeathActionNew::OnInitialized() {
  AIDeathAction::OnInitialized();
  SubscribeOnce(_character->vitals->OnKilled, this, &AIDeathActionNew::OnKilled);
}

void AIDeathActionNew::OnStart() {
  AIDeathAction::OnStart();
  SetPriorityLevel(PriorityLevel::Low);
}

void AIDeathActionNew::OnFinish() {
  AIDeathAction::OnFinish();
  SetPriorityLevel(PriorityLevel::Low);
}

void AIFallAction::OnInitialized() {
  BlackboardActionBase::OnInitialized();
  _fall = brain->GetComponent<Fall>();
}

void AIFallAction::OnFixedUpdate() {
  if (!characterActor->IsKinematic()) _fall->ProcessGravity(characterActor->FixedDeltaTime());
  // Landing clears sideways speed too, even for a kinematic body, which gets no gravity above.
  if (characterActor->IsGrounded()) characterActor->SetVelocity(Vec3(0));
}

void AIAppearAction::Initialize(Brain& owner) {
  BlackboardActionBase::Initialize(owner);
  TimeAnimation = characterActor->GetComponent<Character>()->GetAnimationDuration(AnimationType::appear);
}

void AIAppearAction::OnEnabled() {
  hasAppeared = false;
  SetPriorityLevel(PriorityLevel::High);
  // Disabling the brain drops the call; the next `OnEnabled` raises the priority and counts anew.
  CallAfter(TimeAnimation, brain->DisableToken() | DestroyToken(), [this] { SetPriorityLevel(PriorityLevel::Low); });
}

void AIAppearAction::OnStart() {
  BlackboardActionBase::OnStart();
  // It starts again after a flinch, which must not make the enemy fade in a second time.
  if (std::exchange(hasAppeared, true)) characterActor->GetAnimator()->Play("idle");
}
