#pragma once

#include <string>

#include "movement/body/character_actor.h"
#include "platform/data/fields.h"
#include "platform/math/curve.h"

// The tuning of a hero's movement. The defaults suit a figure one unit tall; the heroes' template has the real values.

ENUM(InputMode, Toggle, Hold)
ENUM(LookingDirectionMode, Movement, Target, ExternalReference)
ENUM(LookingDirectionMovementSource, Velocity, Input)

/// How fast a hero gathers and loses speed just now.
struct PlanarMovementProperties {
  float acceleration = 0;
  float deceleration = 0;
  float angleAccelerationMultiplier = 0;
};

/// Walking and running. The curves multiply the acceleration, by the angle of the turn in degrees.
struct PlanarMovementParameters {
  bool linearPlanarMove = false;  // at full speed or none, without acceleration
  bool canRun = true;
  InputMode runInputMode = InputMode::Hold;
  float boostSpeedLimit = 10;
  float stableGroundedAcceleration = 50;
  float stableGroundedDeceleration = 40;
  Curve stableGroundedAngleAccelerationBoost = Curve::EaseInOut(0, 1, 180, 2);
  float unstableGroundedAcceleration = 10;
  float unstableGroundedDeceleration = 2;
  Curve unstableGroundedAngleAccelerationBoost = Curve::EaseInOut(0, 1, 180, 1);
  float notGroundedAcceleration = 20;
  float notGroundedDeceleration = 5;
  Curve notGroundedAngleAccelerationBoost = Curve::EaseInOut(0, 1, 180, 1);
  FIELDS(PlanarMovementParameters, linearPlanarMove, canRun, runInputMode, boostSpeedLimit, stableGroundedAcceleration,
         stableGroundedDeceleration, stableGroundedAngleAccelerationBoost, unstableGroundedAcceleration,
         unstableGroundedDeceleration, unstableGroundedAngleAccelerationBoost, notGroundedAcceleration,
         notGroundedDeceleration, notGroundedAngleAccelerationBoost)
};

struct CrouchParameters {
  bool enableCrouch = true;
  bool notGroundedCrouch = false;
  float heightRatio = 0.75f;
  float speedMultiplier = 0.3f;
  InputMode inputMode = InputMode::Hold;
  SizeReferenceType notGroundedReference = SizeReferenceType::Top;
  float sizeLerpSpeed = 8;
  FIELDS(CrouchParameters, enableCrouch, notGroundedCrouch, heightRatio, speedMultiplier, inputMode,
         notGroundedReference, sizeLerpSpeed)
};

/// Which way a hero faces.
struct LookingDirectionParameters {
  bool changeLookingDirection = true;
  float speed = 10;  // of a 3D body's turn
  LookingDirectionMode lookingDirectionMode = LookingDirectionMode::Movement;
  Ref<Transform> target;
  LookingDirectionMovementSource stableGroundedLookingDirectionMode = LookingDirectionMovementSource::Input;
  LookingDirectionMovementSource unstableGroundedLookingDirectionMode = LookingDirectionMovementSource::Velocity;
  LookingDirectionMovementSource notGroundedLookingDirectionMode = LookingDirectionMovementSource::Input;
  FIELDS(LookingDirectionParameters, changeLookingDirection, speed, lookingDirectionMode, target,
         stableGroundedLookingDirectionMode, unstableGroundedLookingDirectionMode, notGroundedLookingDirectionMode)
};

/// Jumps, and the gravity of all a hero's living states.
struct VerticalMovementParameters {
  /// With `autoCalculate`, works the speeds and gravities out from the apexes.
  void UpdateParameters();
  /// Does what `UpdateParameters` does, or without `autoCalculate` the reverse.
  void AfterLoad();

  bool useGravity = true;
  bool canJump = true;
  bool autoCalculate = true;
  float jumpApexHeight = 2.25f;
  float jumpApexDuration = 0.5f;  // also the wait for an air jump
  float jumpSpeed = 10;
  float gravity = 10;
  float airJumpApexHeight = 5;
  float airJumpApexDuration = 0.5f;
  float airJumpSpeed = 10;
  float airJumpGravity = 10;  // only to derive the speed from

  // Letting go of the button between the two times, counted from the press, cuts the rise to this share.
  bool cancelJumpOnRelease = true;
  float cancelJumpMultiplier = 0.5f;
  float cancelJumpMinTime = 0.1f;
  float cancelJumpMaxTime = 0.3f;

  float preGroundedJumpTime = 0.2f;   // a press so old still jumps from the ground
  float postGroundedJumpTime = 0.1f;  // and so does one this long after leaving it
  int availableNotGroundedJumps = 1;
  float jumpBufferCheckPoint = 0.2f;  // the share of the rise after which an early air jump is remembered
  bool canJumpOnUnstableGround = false;
  FIELDS(VerticalMovementParameters, useGravity, canJump, autoCalculate, jumpApexHeight, jumpApexDuration, jumpSpeed,
         gravity, airJumpApexHeight, airJumpApexDuration, airJumpSpeed, airJumpGravity, cancelJumpOnRelease,
         cancelJumpMultiplier, cancelJumpMinTime, cancelJumpMaxTime, preGroundedJumpTime, postGroundedJumpTime,
         availableNotGroundedJumps, jumpBufferCheckPoint, canJumpOnUnstableGround)
};

/// Dropping through a one-way platform.
struct JumpDownParameters {
  bool canJumpDown = true;
  bool filterByTag = false;
  std::string jumpDownTag = "JumpDown";
  float jumpDownDistance = 0.05f;
  float jumpDownVerticalVelocity = 0.5f;
  FIELDS(JumpDownParameters, canJumpDown, filterByTag, jumpDownTag, jumpDownDistance, jumpDownVerticalVelocity)
};
