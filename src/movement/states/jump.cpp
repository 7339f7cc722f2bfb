/*
 * Carries a hero through jumps and drops by setting his velocity. An update of Jump applies
 * gravity, lets CanJump judge the button by the time off the ground, and has TakeOff spend the
 * press and set the upward speed; steering comes last and replaces only the speed across. The
 * buffered press and answeredPress are shared with the exit check, so that he does not leave while
 * a jump is still owed. JumpDown puts him below a one-way platform and borrows Jump's gravity,
 * rotation and steering.
 */
#include "movement/states/jump.h"

#include "combat/attributes/agent_attributes.h"
#include "movement/input/character_brain.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/math/geometry.h"

REGISTER_COMPONENT(Jump)
REGISTER_COMPONENT(JumpDown)

void Jump::OnCreate() {
  SteeredState::OnCreate();
  ResetJumpChain();
}

void Jump::OnEnable() { characterActor->OnHeadHit.Subscribe(this, &Jump::OnHeadHit).Until(DisableToken()); }

void Jump::OnHeadHit(const Contact& contact) {
  if (contact.normal.x == 0) headHitTimer = headHitDuration;
}

void Jump::ResetJumpChain() {
  notGroundedJumpsLeft = verticalMovementParameters.availableNotGroundedJumps;
  JumpChain = {};
  groundedJumpAvailable = true;
}

bool Jump::CheckEnterTransition(CharacterState&) {
  if (HasEarlyPress()) return true;
  return Actions().jump.Started &&
         (characterActor->IsGrounded() || JumpChain.air < verticalMovementParameters.availableNotGroundedJumps);
}

bool Jump::IsDue() const {
  const float time = characterActor->NotGroundedTime;
  // These are the moments at which a press need not wait. With an apex at 0.5 s, a grace of 0.1 s
  // and the ground jump unused, a press at 0.05 s or 0.6 s is due, one at 0.3 s is not.
  return characterActor->IsGrounded() || time >= verticalMovementParameters.jumpApexDuration ||
         (time <= verticalMovementParameters.postGroundedJumpTime && groundedJumpAvailable);
}

bool Jump::HasEarlyPress() const {
  const BoolAction button = Actions().jump;
  // The press number keeps a press that already made a jump from making another on landing.
  return characterActor->IsStable() && button.Presses != answeredPress && IsInTime(button);
}

bool Jump::IsInTime(const BoolAction& press) const {
  // The ground is known a step after he has come down.
  return press.Started || press.PressAge <= verticalMovementParameters.preGroundedJumpTime + Clock::PhysicsStep();
}

void Jump::EnterBehaviour(float, CharacterState& fromState) {
  characterActor->alwaysNotGrounded = false;
  characterActor->UseRootMotion = false;
  stateController->animator->ResetTrigger(isGroundedJumpingParameter);
  stateController->animator->ResetTrigger(isAirJumpingParameter);
  jumpCursor = 0;
  hasBufferedJump = false;
  // An attack or a dash may have cut the last jump short while its release still counted.
  isAllowedToCancelJump = false;
  headHitTimer = 0;
  fromDash = fromState.Role() == StateRole::Dash;
}

void Jump::ExitBehaviour(float dt, CharacterState& toState) {
  SteeredState::ExitBehaviour(dt, toState);
  characterActor->alwaysNotGrounded = false;
}

// In the first steps of a jump out of a dash he may still be standing, which must not count as a
// landing.
bool Jump::HasLanded() const { return characterActor->IsStable() && !fromDash; }

void Jump::CheckExitTransition() {
  const CharacterActions actions = Actions();
  // A dash or another jump would cut an attack that is pressed with it, so it comes first.
  if (actions.dash.Started) Enqueue(StateRole::Dash);
  if (hasBufferedJump || (actions.jump.Started && notGroundedJumpsLeft > 0 && !characterActor->IsGrounded())) {
    characterBrain->characterActions.HoldAttack();
  } else if (actions.attack.Started) {
    RequestAttack();
  }
  // A jump that he was still waiting for takes off from the ground.
  if (HasLanded() && !hasBufferedJump && !HasEarlyPress()) {
    headHitTimer = 0;
    Enqueue(StateRole::Movement);
  }
}

void Jump::UpdateBehaviour(float dt) {
  // While the timer runs, gravity, jumping and steering wait. At the default ratio of 1 his speed
  // drops by 1 a second, so by about 0.1 in the 0.1 s.
  if (headHitTimer > 0) {
    headHitTimer -= dt;
    const Vec2 slowed = Math::MoveTowards(ToVec2(characterActor->Velocity()), Vec2(0), headHitFrictionRatio * dt);
    return characterActor->SetVelocity(ToVec3(slowed));
  }
  headHitTimer = 0;
  // Gravity goes first because TakeOff replaces the speed along the jump direction, so the step's
  // fall takes nothing from a new jump.
  ProcessGravity(dt);
  ProcessJump(dt);
  HandleRotation(dt);
  // Any tilt of a stick counts as a full one in its direction. A key to a side does even with W, which is jump and up.
  const Vec2 held = Actions().movement.value;
  // A stick at (0.3, 0.4) has length 0.5 and gives 0.6; a side key with W, (1, 1), gives 1 and not
  // 0.71.
  SteerInAir(std::abs(held.x) < 1 ? Math::Normalized(held).x : Math::Sign(held.x));
}

void Jump::SteerInAir(float share) {
  CharacterActor& body = *characterActor;
  if (body.IsGrounded() || !Actions().movement.Detected()) return;
  body.SetVelocity(Math::Project(body.Velocity(), body.Up()) + Vec3(share * agentAttributes->GetMoveSpeed(), 0, 0));
}

void Jump::ProcessJump(float dt) {
  // Read before ProcessRegularJump, because TakeOff spends the press.
  const bool pressed = Actions().jump.Started;
  ProcessRegularJump(dt);
  if (pressed) stateController->animator->SetBool(isInJumpParameter, !characterActor->IsGrounded());
  // A hero who lands without ever having risen must be let go as well.
  if (jumpCursor > kDashGrace || characterActor->IsStable()) fromDash = false;
}

void Jump::CalculateJumpCursor() {
  // At 0.3 s with an apex time of 0.5 s this is 0.6; from 0.5 s on it is 1, the fall included.
  // Only CanJump calls it, so the cursor stands still in steps that skip that check.
  jumpCursor = Math::Clamp01(characterActor->NotGroundedTime / verticalMovementParameters.jumpApexDuration);
}

JumpResult Jump::CanJump() {
  CalculateJumpCursor();
  const VerticalMovementParameters& vertical = verticalMovementParameters;
  if (!vertical.canJump) return JumpResult::Invalid;
  const BoolAction button = Actions().jump;

  if (characterActor->IsGrounded()) {
    const bool allowed = characterActor->IsStable() ? groundedJumpAvailable : vertical.canJumpOnUnstableGround;
    return allowed && (hasBufferedJump || IsInTime(button)) ? JumpResult::Grounded : JumpResult::Invalid;
  }

  JumpResult result = JumpResult::Invalid;
  if (button.Started) {
    if (characterActor->NotGroundedTime <= vertical.postGroundedJumpTime && groundedJumpAvailable) {
      result = JumpResult::Grounded;
    } else if (JumpChain.air < vertical.availableNotGroundedJumps) {
      // With a check point of 0.6 and an apex at 0.5 s, a press at 0.2 s (0.4) is dropped, while
      // one at 0.35 s (0.7) is kept and jumps at 0.5 s.
      if (jumpCursor >= 1) {
        result = JumpResult::NotGrounded;
      } else if (jumpCursor > vertical.jumpBufferCheckPoint) {
        hasBufferedJump = true;
      }
    }
  }
  return jumpCursor >= 1 && hasBufferedJump ? JumpResult::NotGrounded : result;
}

void Jump::ProcessRegularJump(float) {
  // Until fromDash ends, a jump out of a dash gets its whole chain back even in the air.
  if (characterActor->IsGrounded() || fromDash) ResetJumpChain();
  // A new press is for the next jump, unless it comes too early for one.
  if (!isAllowedToCancelJump || Actions().jump.Presses != answeredPress) {
    if (const JumpResult result = CanJump(); result != JumpResult::Invalid) return TakeOff(result);
  }
  if (isAllowedToCancelJump && !hasBufferedJump) CutJumpOnRelease();
}

void Jump::CutJumpOnRelease() {
  const VerticalMovementParameters& vertical = verticalMovementParameters;
  if (!vertical.cancelJumpOnRelease) return;
  CharacterActor& body = *characterActor;
  const BoolAction button = Actions().jump;
  if (button.StartedElapsedTime >= vertical.cancelJumpMaxTime || body.IsFalling()) {
    isAllowedToCancelJump = false;
  } else if (!button.value && button.StartedElapsedTime >= vertical.cancelJumpMinTime) {
    // A rise of 10 with a multiplier of 0.5 loses 5. Clearing the flag afterwards keeps the cut
    // from repeating in later steps. A release before the minimum time is cut once that time has
    // passed.
    const Vec3 rise = Math::Project(body.Velocity(), jumpDirection);
    body.SetVelocity(body.Velocity() - rise * (1 - vertical.cancelJumpMultiplier));
    isAllowedToCancelJump = false;
  }
}

Vec3 Jump::SetJumpDirection() { return characterActor->Up(); }

void Jump::TakeOff(JumpResult kind) {
  CharacterActor& body = *characterActor;
  const VerticalMovementParameters& vertical = verticalMovementParameters;
  CharacterActions& actions = characterBrain->characterActions;
  answeredPress = actions.jump.Presses;
  hasBufferedJump = false;
  actions.Spend(actions.jump);
  if (kind == JumpResult::Grounded) {
    groundedJumpAvailable = false;
    ++JumpChain.grounded;
  } else {
    --notGroundedJumpsLeft;
    ++JumpChain.air;
  }

  // The kind picks the count and the speed, but the actual ground picks the event and the
  // animation: a jump just after running off a ledge is of the Grounded kind, yet goes the air way
  // here.
  if (body.IsGrounded()) {
    OnGroundedJumpPerformed(true);
    stateController->animator->SetTrigger(isGroundedJumpingParameter);
  } else {
    stateController->animator->SetTrigger(isAirJumpingParameter);
    OnNotGroundedJumpPerformed(JumpChain.air);
  }
  OnJumpPerformed();

  jumpDirection = SetJumpDirection();
  if (body.IsGrounded()) body.ForceNotGrounded();
  const float speed = kind == JumpResult::Grounded ? vertical.jumpSpeed : vertical.airJumpSpeed;
  // The old speed along the jump direction is dropped, so a fall of 4 does not weaken a jump of
  // 10.
  body.SetVelocity(Math::ProjectOnPlane(body.Velocity(), jumpDirection) + jumpDirection * speed);
  isAllowedToCancelJump = vertical.cancelJumpOnRelease;
}

bool JumpDown::CanDrop() const {
  const JumpDownParameters& drop = jumpDownParameters;
  return drop.canJumpDown && characterActor->IsStable() && characterActor->IsGroundAOneWayPlatform() &&
         (!drop.filterByTag || characterActor->GroundObject()->tag == drop.jumpDownTag);
}

void JumpDown::EnterBehaviour(float dt, CharacterState&) {
  characterActor->alwaysNotGrounded = false;
  characterActor->UseRootMotion = false;
  // Entered where he cannot drop, the state still takes him off the ground.
  if (!ProcessJumpDown(dt)) characterActor->ForceNotGrounded();
}

void JumpDown::CheckExitTransition() {
  if (characterActor->IsGrounded()) {
    if (characterActor->IsStable()) Enqueue(StateRole::Movement);
  } else if (Actions().dash.Started) {
    Enqueue(StateRole::Dash);
  } else if (Actions().jump.Started) {
    characterActor->SetVerticalVelocity(Vec3(0));
    Enqueue(StateRole::Jump);
  } else if (Actions().attack.Started) {
    RequestAttack();
  }
}

void JumpDown::UpdateBehaviour(float dt) {
  ProcessGravity(dt);
  // This tries the drop again, so a second platform that CanDrop accepts, reached before the state
  // ends, lets him through as well.
  ProcessJump(dt);
  jumpState->HandleRotation(dt);
  // The raw tilt is the share here, so half a tilt gives half the speed, unlike in Jump.
  jumpState->SteerInAir(Actions().movement.value.x);
}

bool JumpDown::ProcessJumpDown(float dt) {
  if (!CanDrop()) return false;
  StartJumpDown(dt);
  return true;
}

void JumpDown::StartJumpDown(float dt) {
  CharacterActor& body = *characterActor;
  // A sinking platform must not catch him again.
  const float headStart = body.IsGroundAscending() ? 0 : glm::length(body.GroundVelocity * dt);
  body.ForceNotGrounded();
  // A platform sinking at 2 units a second moves 0.04 in a step of 0.02 s, and he is put that much
  // deeper.
  const float depth = jumpDownParameters.jumpDownDistance + CharacterConstants::ColliderMinBottomOffset + headStart;
  body.SetPosition(body.Position() - body.Up() * depth);
  body.SetVerticalVelocity(body.VerticalVelocity() - body.Up() * jumpDownParameters.jumpDownVerticalVelocity);
  body.StopMove();
}
