/*
 * Runs a dash as a timed move. Entry fixes its kind, direction and speed multiplier; updates then
 * set the velocity and move dashCursor from 0 towards 1. As the cursor passes set shares, it opens
 * the attack cancel, ends the immunity to damage and finishes the dash. The exit check reads the
 * flags that the updates leave. Collisions are switched off for the hero's whole layer, so both
 * leaving and disabling must switch them on again.
 */
#include "movement/states/dash.h"

#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "movement/input/character_brain.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/jump.h"
#include "movement/states/material_controller.h"
#include "platform/animation/animator.h"
#include "platform/physics/physics_settings.h"

REGISTER_COMPONENT(Dash)

namespace {

/// The arena's second hero has a layer of his own.
int FighterLayer(const CharacterActor& body) {
  return body.Owner().Layer() == Layers::Opponent ? Layers::Opponent : Layers::Player;
}

}  // namespace

void Dash::OnCreate() {
  CharacterState::OnCreate();
  FindInBody(materialController);
  FindInBody(jumpState);
}

void Dash::OnEnable() {
  // The body's grounded event comes a step late, and never if he jumps in that step.
  characterActor->OnNewGroundEnter.Subscribe(this, &Dash::OnGroundedStateEnter).Until(DisableToken());
}

void Dash::OnFrame() { Cooldown.Set(Cooldown.Value() - Clock::DeltaTime()); }

// Ignoring is a setting of the physics layers, not of this component, so it would outlast a hero
// disabled in mid-dash.
void Dash::OnDisable() {
  if (!IsDashing) return;
  IgnoreDamageCollision(false);
  IgnoreObstacleCollision(false);
}

void Dash::IgnoreDamageCollision(bool ignore) const {
  PhysicsSettings::Get().IgnoreLayerCollision(FighterLayer(*characterActor), Layers::Damage, ignore);
}

void Dash::IgnoreObstacleCollision(bool ignore) const {
  PhysicsSettings::Get().IgnoreLayerCollision(FighterLayer(*characterActor), Layers::ObstacelEnemy, ignore);
}

bool Dash::CheckEnterTransition(CharacterState&) {
  return !IsInCooldown() && (characterActor->IsGrounded() || airDashes < availableNotGroundedDashes);
}

void Dash::EnterBehaviour(float, CharacterState&) {
  CharacterActor& body = *characterActor;
  CharacterActions& actions = characterBrain->characterActions;
  actions.Spend(actions.dash);
  canCancelDash = isInGroundedDashToAir = RequestAttackInNextState = false;
  if (forceNotGrounded) body.alwaysNotGrounded = true;
  body.UseRootMotion = false;

  const bool grounded = body.IsGrounded();
  if (!ignoreSpeedMultipliers) {
    currentSpeedMultiplier = MaterialController::VolumeOf(materialController).speedMultiplier;
    if (grounded) currentSpeedMultiplier *= MaterialController::SurfaceOf(materialController).speedMultiplier;
  }
  dashType = grounded ? DashType::Grounded : DashType::Air;
  // The count rises before the comparison. With 2 air dashes allowed, the first gives 1 < 2 and
  // the short cooldown, the second 2 < 2 and the long one.
  const bool hasAnother = !grounded && ++airDashes < availableNotGroundedDashes;
  stateController->animator->SetTrigger(grounded ? groundedDashParameter : airDashParameter);

  dashDirection = HeldDirection();
  body.SetYaw(dashDirection);
  // Clears isDone, which may still be set from the last dash; the exit check would then enqueue
  // Movement at once.
  ResetDash();
  Cooldown.Set(hasAnother ? minimumTimeBetweenDoubleDashes : minimumTimeBetweenDashes);
  OnDashStart(dashDirection);
  IgnoreDamageCollision(true);
  IgnoreObstacleCollision(true);
  IsDashing = true;
}

void Dash::ResetDash() {
  Stop();
  isDone = false;
  dashCursor = 0;
}

void Dash::ExitBehaviour(float, CharacterState&) {
  if (forceNotGrounded) characterActor->alwaysNotGrounded = false;
  IgnoreDamageCollision(false);
  IgnoreObstacleCollision(false);
  OnDashEnd(dashDirection);
  IsDashing = false;
}

void Dash::GroundedDash(float dt) {
  Vec3 velocity = dashDirection * (currentSpeedMultiplier * initialVelocity * movementCurve.Evaluate(dashCursor));
  if (!characterActor->IsGrounded()) {
    isInGroundedDashToAir = true;
    // With both curves at 1, a multiplier of 1 and the default speeds, 12 across and 10 down
    // become 9.6 and 8, since the scaling comes after the fall is added.
    velocity.y -= groundedDashToAirVelocity * airMovementCurve.Evaluate(dashCursor);
    velocity *= descentFiction;
  }
  characterActor->SetVelocity(velocity);
  Advance(dt / duration);
}

void Dash::AirDash(float dt) {
  if (characterActor->IsGrounded()) {
    // ResetDash clears isDone, so the flag must be set after it.
    ResetDash();
    isDone = true;
    return;
  }
  const float speed = currentSpeedMultiplier * airInitialVelocity * airMovementCurve.Evaluate(dashCursor);
  characterActor->SetVelocity(dashDirection * speed);
  Advance(dt / airDuration);
}

void Dash::Advance(float share) {
  dashCursor += share;
  // A press before this point is remembered; after it, CheckExitTransition reads the button
  // itself. With the defaults, a ground dash of 0.4 s can be cancelled after 0.2 s and is open to
  // damage after 0.3 s.
  if (dashCursor > percentagePerformedCanBeCanceled) {
    canCancelDash = true;
  } else if (Actions().attack.Started) {
    RequestAttackInNextState = true;
  }
  if (dashCursor > immortalityPercentage) IgnoreDamageCollision(false);
  if (dashCursor >= 1) {
    isDone = true;
    dashCursor = 0;
  }
}

bool Dash::CheckContacts() const {
  return cancelOnContact && std::ranges::any_of(characterActor->Contacts(), [&](const Contact& contact) {
           return glm::length(contact.pointVelocity) > contactVelocityTolerance;
         });
}

bool Dash::CanAttack() const {
  // An air dash is held back only by an air attack that is still resting.
  const Ref<AirAttack> attack = stateController->GetState(StateRole::AirAttack).As<AirAttack>();
  return dashType == DashType::Grounded || !attack || !attack->IsResting();
}

void Dash::CheckExitTransition() {
  if (isDone) {
    Enqueue(StateRole::Movement);
  } else if (canCancelDash && (RequestAttackInNextState || Actions().attack.Started) && CanAttack()) {
    SwitchToAttack();
  }
  if (Actions().jump.Started && jumpState->CheckEnterTransition(*this)) {
    if (!jumpState->IsDue()) {
      characterBrain->characterActions.Defer();
    } else {
      // Jump::TakeOff keeps the speed across, so without this stop the dash's speed could carry
      // into the jump.
      Stop();
      Enqueue(StateRole::Jump);
    }
  }
  if (Actions().activeSkill.Started) Stop();
}

void Dash::SwitchToAttack() {
  // GroundAttack::EnterBehaviour reads this from the state it came from, so it must be set before
  // the state is forced.
  RequestAttackInNextState = true;
  Stop();
  stateController->ForceState(dashType == DashType::Air ? StateRole::AirAttack : StateRole::GroundAttack);
}
