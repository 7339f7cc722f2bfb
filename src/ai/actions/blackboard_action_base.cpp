/*
 * Gives actions their common steering, animator access and endings. Steering sets the body's
 * velocity for one step and records the heading under `EnemyDirection` on the blackboard, where
 * other actions pick it up. The endings are built from three parts: a cooldown written to the
 * blackboard, a turn handed to the `EnemyBrain`, and a completion that drops the priority and
 * reports success. `OnInitialized` fetches the blackboard, so it must run before any steering.
 */
#include "ai/actions/blackboard_action_base.h"

#include "ai/engine/black_board.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/math/geometry_utils.h"
#include "movement/body/character_actor.h"
#include "movement/body/character_actor_extensions.h"
#include "platform/animation/animator.h"
#include "platform/core/log.h"

namespace {

constexpr float kWalkAcceleration = 1;  // speed gained in a step
constexpr float kBraking = 100;

// A null actor yields a null animator, so the setters that go through here do nothing instead of
// dereferencing it.
Ref<Animator> AnimatorOf(const Ref<CharacterActor>& actor) { return actor ? actor->GetAnimator() : nullptr; }

}  // namespace

void BlackboardActionBase::OnInitialized() { blackBoard = brain->GetComponent<BlackBoard>(); }

void BlackboardActionBase::OnStart() {
  if (overrideAnimatorController) characterActor->GetAnimator()->SetController(runtimeAnimatorController);
}

void BlackboardActionBase::OnFinish() {
  if (forceUpdateTargetsOnFinish) brain->UpdateActionsTargets();
}

void BlackboardActionBase::PreCharacterSimulation(float) { SetBoolAnimation("Grounded", characterActor->IsGrounded()); }

// The body applies its own time scale to its travel, so no speed here is scaled by it.
bool BlackboardActionBase::MoveUpdate(float, Vec3 position, float minimumDistance, float speed) {
  const float dx = position.x - characterActor->Position().x;
  const bool moving = std::abs(dx) >= minimumDistance;
  const Vec2 direction = moving ? Math::Normalized(Vec2(dx, 0)) : Vec2(0);
  if (moving) {
    blackBoard->SetVector2(GameWorldIds::EnemyDirection, direction);
    characterActor->SetYaw(Vec3(dx, 0, 0));
  }
  const Vec2 planar(characterActor->PlanarVelocity());
  // Walking gains 1 per call, whatever the time step: from rest towards a speed of 5 it goes 1, 2,
  // 3, 4, 5. On arrival the step is the whole `speed`, so a body going no faster than that stops
  // in one call.
  characterActor->SetVelocity(ToVec3(Math::MoveTowards(planar, direction * speed, moving ? kWalkAcceleration : speed)));
  return moving;
}

void BlackboardActionBase::MoveUpdateVelocity(Vec3 targetPos, float speedToTarget,
                                              const std::function<void()>& onComplete, bool isForward,
                                              float minimumDistance) {
  const Vec3 offset = targetPos - characterActor->Position();
  // The callback runs on every call made within the distance, not just on the first, so a caller
  // must stop calling or put up with repeats.
  if (MathUtils::InDistance(Vec2(offset), minimumDistance)) {
    characterActor->SetVelocity(Vec3(0));
    if (onComplete) onComplete();
    return;
  }
  const Vec3 direction = Math::Normalized(offset);
  blackBoard->SetVector2(GameWorldIds::EnemyDirection, Vec2(direction));
  if (isForward) characterActor->SetYaw(direction);
  // The step equals the speed, so a body at rest is at full speed after one call, while a straight
  // reversal from 5 to -5 passes through 0 and takes two.
  characterActor->SetVelocity(Math::MoveTowards(characterActor->Velocity(), direction * speedToTarget, speedToTarget));
}

void BlackboardActionBase::SetBoolAnimation(AnimatorId parameter, bool value) const {
  if (const Ref<Animator> animator = AnimatorOf(characterActor)) animator->SetBool(parameter, value);
}

void BlackboardActionBase::SetFloatAnimation(AnimatorId parameter, float value) const {
  if (const Ref<Animator> animator = AnimatorOf(characterActor)) animator->SetFloat(parameter, value);
}

void BlackboardActionBase::TriggerAnimation(AnimatorId parameter) const {
  if (const Ref<Animator> animator = AnimatorOf(characterActor)) animator->SetTrigger(parameter);
}

void BlackboardActionBase::ShowAttack(bool attacking, AnimatorId attack, AnimatorId endAttack) const {
  SetBoolAnimation(attack, attacking);
  SetBoolAnimation(endAttack, !attacking);
}

void BlackboardActionBase::Complete() {
  // The priority drops first, so whatever reacts to the success already sees the action at rest.
  SetPriorityLevel(PriorityLevel::Low);
  ActionSucceeded();
}

void BlackboardActionBase::RequestCooldown(float seconds) const {
  if (!blackBoard) return;
  // The length is written before the flag, so whoever reacts to `CooldownActive` finds its timer
  // set.
  blackBoard->SetFloat(GameWorldIds::CooldownTimer, seconds);
  blackBoard->SetBool(GameWorldIds::CooldownActive, true);
}

void BlackboardActionBase::CompleteWithCooldown(float seconds) {
  RequestCooldown(seconds);
  Complete();
}

void BlackboardActionBase::PassTurn(const NextMove& next) const {
  if (agent && agent->Vitals()->IsDead) return;  // Death has set the script back to its start.
  if (const Ref<EnemyBrain> scripted = brain.As<EnemyBrain>()) {
    // The exception stops here, so that `CompleteTurn` still reaches `Complete` when the script
    // fails.
    try {
      scripted->PassTurn(next);
    } catch (const std::exception& error) {
      Log::Error("Exception error: {}", error.what());
    }
  } else if (brain) {
    Log::Error("This enemy {} do not have brain !!! ", characterActor->Owner().name);
  }
}

void BlackboardActionBase::CompleteTurn(float cooldown, const NextMove& next) {
  RequestCooldown(cooldown);
  PassTurn(next);
  Complete();
}

void BlackboardActionBase::Brake() const {
  // This works on the whole velocity, its vertical part included: a speed of 30 becomes 0, and 130
  // becomes 30.
  characterActor->SetVelocity(Math::MoveTowards(characterActor->Velocity(), Vec3(0), kBraking));
}

CancelToken BlackboardActionBase::LifeToken() const {
  return agent ? RentalToken() | agent->Vitals()->DeadCancellationTokenRef() : RentalToken();
}

Task<> DelayOnActor(Ref<CharacterActor> actor, float seconds, CancelToken token) {
  co_await CharacterActorDelayExtensions::Delay(actor, seconds, token);
  // Throwing ends the awaiting action's coroutine too, so none of its later steps run after a
  // cancelled wait.
  token.ThrowIfCancelled();
}
