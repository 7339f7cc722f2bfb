/*
 * Supplies the gravity and turning that steering states share. Gravity changes the vertical
 * velocity, scaled by the volume the body is in. Turning first picks a target direction by mode,
 * then moves the body's yaw towards it; the target lives in a field, so it outlasts the step that
 * set it.
 */
#include "movement/states/steered_state.h"

#include "movement/states/character_state_controller.h"
#include "movement/states/material_controller.h"
#include "platform/math/geometry.h"
#include "platform/scene/transform.h"

void SteeredState::OnCreate() {
  CharacterState::OnCreate();
  FindInBody(materialController);
}

void SteeredState::ApplyGravity(VerticalMovementParameters& parameters, float dt) {
  if (!parameters.useGravity) return;
  // Worked out again on each call, so changed apex values take effect at once.
  parameters.UpdateParameters();
  CharacterActor& body = *characterActor;
  // Unstable ground does not stop the pull; only stable ground does.
  if (body.IsStable()) return;
  const Volume& volume = MaterialController::VolumeOf(materialController);
  const float multiplier = body.IsFalling() ? volume.gravityDescendingMultiplier : volume.gravityAscendingMultiplier;
  body.SetVerticalVelocity(body.VerticalVelocity() - body.Up() * (multiplier * parameters.gravity * dt));
}

void SteeredState::HandleLookingDirection(float dt) {
  const LookingDirectionParameters& looking = lookingDirectionParameters;
  if (!looking.changeLookingDirection) return;
  CharacterActor& body = *characterActor;
  switch (looking.lookingDirectionMode) {
    case LookingDirectionMode::ExternalReference:
      // A 2D body keeps the target it had.
      if (!body.Is2D()) targetLookingDirection = stateController->MovementReferenceForward();
      break;
    case LookingDirectionMode::Target:
      targetLookingDirection = Math::Normalized(looking.target->Position() - body.Position());
      break;
    case LookingDirectionMode::Movement:
      SetTargetLookingDirection(!body.IsGrounded() ? looking.notGroundedLookingDirectionMode
                                : body.IsStable()  ? looking.stableGroundedLookingDirectionMode
                                                   : looking.unstableGroundedLookingDirectionMode);
  }

  if (body.Is2D()) {
    body.ResetInterpolationRotation();
    body.SetYaw(targetLookingDirection);
  } else {
    const float turn = Math::SignedAngle(body.Forward(), targetLookingDirection, body.Up());
    // Covers a share of the remaining angle: speed 10 and a step of 0.02 s turn 18 of 90 degrees.
    // The clamp stops a long step from turning past the target.
    body.RotateYaw(turn * Math::Clamp01(looking.speed * dt));
  }
}

void SteeredState::SetTargetLookingDirection(LookingDirectionMovementSource source) {
  const Vec3 direction = source == LookingDirectionMovementSource::Input ? stateController->InputMovementReference()
                                                                         : characterActor->PlanarVelocity();
  // A zero vector gives no direction to face, so the body holds its present one.
  targetLookingDirection = Math::Approximately(direction, Vec3(0)) ? characterActor->Forward() : direction;
}
