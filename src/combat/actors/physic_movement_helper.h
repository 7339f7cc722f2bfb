#pragma once

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class Rigidbody2D;

/// Steers a simple shot or prop: it eases towards a velocity and turns at a rate. Each `Move`, `MoveToTarget` or `Stop`
/// is one step of that easing, so call them once a physics step.
class PhysicMovementHelper : public Component {
 public:
  void Move(Vec2 direction) { Approach(direction * moveSpeed, acceleration); }
  void MoveToTarget(Vec2 targetPosition, float speedMultiplier = 1);
  void Stop() { Approach(Vec2(0), deceleration); }
  void Rotate(float angle);

  void SetMoveSpeed(float value) { moveSpeed = value; }
  void SetAcceleration(float value) { acceleration = value; }
  void SetDeceleration(float value) { deceleration = value; }
  void SetRotationSpeed(float value) { rotationSpeed = value; }

  void OnBind() override;
  void OnEnable() override;
  void OnPhysicsStep() override;

 private:
  void Approach(Vec2 velocity, float rate);

  Ref<Rigidbody2D> rb;
  float moveSpeed = 5;
  float acceleration = 2;
  float deceleration = 2;
  bool allowRotation = true;
  float rotationSpeed = 200;  // degrees a second, for a turning input of 1
  bool goStraight = false;    // sets off the way it faces
  Vec2 targetVelocity{0};
  float targetRotation = 0;

  FIELDS(PhysicMovementHelper, rb, moveSpeed, acceleration, deceleration, allowRotation, rotationSpeed, goStraight)
};
