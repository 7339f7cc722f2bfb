/*
 * Takes the body across a room by a jump along a curve, a charged rush or a teleport. The jump and
 * the rush are followed from the update calls and end themselves, while the teleport is a chain of
 * awaited steps that leaves its ending to `OnComplete`. In the first two, a flag ties the awaited
 * part to the updates: `isJumping` keeps the arc from being started twice, and `_isInitialized`
 * holds the rush back until the charge is over.
 */
#include "ai/actions/manoeuvre_actions.h"

#include "ai/abilities/curve_move.h"
#include "ai/abilities/room_probe.h"
#include "combat/actors/character.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

REGISTER_TYPE(AIJumpAction)
REGISTER_TYPE(AIRushForwardInBound)

void AIJumpAction::OnInitialized() {
  TargetedActionBase::OnInitialized();
  jumpTimer = 0;
}

void AIJumpAction::OnStart() {
  TargetedActionBase::OnStart();
  SubscribeOnce(agent.As<Character>()->skeletonAnimation->figure.event, this, &AIJumpAction::AnimationStateOnEvent);
  SetPriorityLevel(PriorityLevel::Medium);
  SetupBounds();
  SetUpJump();
}

void AIJumpAction::SetupBounds() { RoomProbe::From(characterActor->Center()).MeasureWalls(mapBounds); }

void AIJumpAction::SetUpJump() {
  targetPosition = characterActor->Position() + characterActor->Forward() * testDistance;
  isJumping = false;
  ShowAttack(true, jumpParameter, endJumpParameter);
}

void AIJumpAction::OnUpdate() {
  if (!isJumping) {
    if (characterActor->IsGrounded()) characterActor->ForceNotGrounded();
    isJumping = true;
    MoveParabolic(characterActor->Position(), targetPosition, protectedJumpTime).Forget();
  }
  jumpTimer += Clock::DeltaTime();
  // A landing counts only after the protected time, so contact with the ground at take-off does
  // not end the jump. The arc lasts just as long, and `MoveParabolic` grounds the body at its end,
  // which lets this test pass.
  if (jumpTimer < protectedJumpTime || !characterActor->IsGrounded()) return;
  ShowAttack(false, jumpParameter, endJumpParameter);
  isJumping = false;
  jumpTimer = 0;
  Brake();
  OnEndAction();
}

Task<> AIJumpAction::MoveParabolic(Vec3 start, Vec3 end, float duration) {
  const auto height = JumpHeight(end.y - start.y, heightFromEnd, parabolicCurve);
  co_await MoveAlongCurve(characterActor, {.end = end, .duration = duration, .height = height}, RentalToken());
  characterActor->ForceGrounded();
}

void AIJumpAction::OnFinish() {
  TargetedActionBase::OnFinish();
  agent.As<Character>()->skeletonAnimation->figure.event.Unsubscribe(this, &AIJumpAction::AnimationStateOnEvent);
}

void AIRushForwardInBound::OnInitialized() {
  BlackboardActionBase::OnInitialized();
  _isInitialized = false;
}

void AIRushForwardInBound::OnStart() {
  BlackboardActionBase::OnStart();
  _dashStart = characterActor->Position();
  const RoomProbe room = RoomProbe::From(characterActor->Center(), {.reach = mapDistance});
  if (room.left || room.right) {
    // With walls 4 to the left and 7 to the right it goes right, and arrives 7 - 3 = 4 from its
    // start. A tie goes right too. If only one wall is within reach, that one is chosen.
    const bool toLeft = !room.right || (room.left && room.left.distance > room.right.distance);
    _dashDirection = {toLeft ? -1 : 1, 0, 0};
    _dashArrival = _dashStart + _dashDirection * ((toLeft ? room.left : room.right).distance - ARRIVAL_OFFSET);
  }
  _dashCursor = 0;
  _isCompleted = false;
  WaitForCharge().Forget();
}

Task<> AIRushForwardInBound::WaitForCharge() {
  co_await Delay(chargeDuration, RentalToken());
  _isInitialized = true;
}

void AIRushForwardInBound::OnFixedUpdate() {
  if (_isInitialized) DoRushForward(characterActor->FixedDeltaTime());
}

void AIRushForwardInBound::DoRushForward(float dt) {
  characterActor->SetYaw(_dashDirection);
  _dashCursor += dt;
  // A duration of 0 counts as finished at once, which avoids the division and completes the rush
  // in its first step.
  const float progress = dashDuration > 0 ? _dashCursor / dashDuration : 1;
  characterActor->Move(Math::Lerp(_dashStart, _dashArrival, progress));
  if (progress >= 1 && !_isCompleted) OnCompleted();
}

void AIRushForwardInBound::OnCompleted() {
  Brake();
  _isCompleted = true;
  // Clearing this stops `OnFixedUpdate` from moving the body any further, and the next start must
  // charge again.
  _isInitialized = false;
  PassTurn();
  Complete();
}

void AITeleportAction::OnStart() {
  TargetedActionBase::OnStart();
  SetPriorityLevel(PriorityLevel::Medium);
  SetupTeleport().Forget();
}

void AITeleportAction::SetTeleporting(bool teleporting) {
  // The immunity lasts as long as the hold is kept; assigning null lets go of it.
  immune = teleporting ? agent->Vitals()->takeNoDamage.Begin() : nullptr;
  SetBoolAnimation(teleportParameter, teleporting);
}

// Whatever cut it short must not leave it immune.
void AITeleportAction::OnFinish() {
  TargetedActionBase::OnFinish();
  if (immune) SetTeleporting(false);
}

Task<> AITeleportAction::SetupTeleport() {
  SetTeleporting(true);
  // Death during the fade cancels this wait, and the throw skips the move to the new place.
  co_await DelayOnActor(characterActor, fadeoutAnimationDuration, LifeToken());
  Teleport(GetTargetPosition()).Forget();
}

Task<> AITeleportAction::Teleport(Vec3 targetPosition) {
  characterActor->Teleport(targetPosition);
  co_await DelayOnActor(characterActor, fadeinAnimationDuration, LifeToken());
  // The hold is released before `OnComplete`, so a subclass that completes there leaves nothing
  // for `OnFinish` to undo.
  SetTeleporting(false);
  FacingTarget();
  OnComplete();
}
