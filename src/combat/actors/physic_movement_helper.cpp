/*
 * Moves a rigid body each physics step by a velocity and, where allowed, a turn. Both are kept
 * between steps, so the body holds its course until the next steering call changes them.
 */
#include "combat/actors/physic_movement_helper.h"

#include "platform/core/clock.h"
#include "platform/math/scalar.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(PhysicMovementHelper)

void PhysicMovementHelper::OnBind() {
  if (!rb) rb = GetComponent<Rigidbody2D>();
}

void PhysicMovementHelper::OnEnable() {
  if (goStraight) Move({GetTransform().Right().x > 0 ? 1 : -1, 0});
}

void PhysicMovementHelper::OnPhysicsStep() {
  rb->MovePosition(rb->Position() + targetVelocity * Clock::PhysicsStep());
  if (allowRotation) rb->MoveRotation(rb->Rotation() + targetRotation * rotationSpeed * Clock::PhysicsStep());
}

void PhysicMovementHelper::Approach(Vec2 velocity, float rate) {
  // With a rate of 2 and a step of 0.02 s, a call closes 4 percent of the gap: from 0 towards 5 it
  // reaches 0.2. The clamp keeps a high rate from overshooting.
  targetVelocity += (velocity - targetVelocity) * Math::Clamp01(rate * Clock::PhysicsStep());
}

void PhysicMovementHelper::MoveToTarget(Vec2 targetPosition, float speedMultiplier) {
  const Vec2 way = targetPosition - rb->Position();
  const float distance = glm::length(way);
  // At the target there is no direction to divide out, so it eases towards rest, at the
  // acceleration rate.
  Move(distance > 0.00001f ? way / distance * speedMultiplier : Vec2(0));
}

void PhysicMovementHelper::Rotate(float angle) {
  if (allowRotation) targetRotation = angle;
}
