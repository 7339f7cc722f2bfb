/*
 * Holds the movement and force arithmetic that 2D and 3D bodies share, written against the
 * wrapper's virtual getters and setters. A move splits on `IsKinematic`: a kinematic body is
 * handed its target through `Interpolate`, a dynamic one gets a velocity from `VelocityToReach`.
 * Forces and blasts change the velocity directly, except for the variant that passes the blast to
 * `AddForceToRigidbody`.
 */
#include "movement/physics/rigidbody_component.h"

#include "movement/physics/rigidbody_component_2d.h"
#include "movement/physics/rigidbody_component_3d.h"
#include "platform/core/clock.h"
#include "platform/math/geometry.h"

namespace {

// Keeps the divisions by mass finite: a massless body counts as 0.01, so a force of 1 adds a
// velocity of 100.
constexpr float kLeastMass = 0.01f;

}  // namespace

Ref<RigidbodyComponent> RigidbodyComponent::CreateInstance(SceneObject& object) {
  if (object.GetComponent<Rigidbody2D>()) return object.GetOrAddComponent<RigidbodyComponent2D>();
  if (object.GetComponent<Rigidbody3D>()) return object.GetOrAddComponent<RigidbodyComponent3D>();
  return nullptr;
}

// The old type must be read before it is changed. A body made dynamic gets the continuous
// detection recorded in `OnCreate`, while a kinematic one has it turned off. The event comes last,
// so listeners find the new type in place; it is skipped just when the body was kinematic and
// stays so.
void RigidbodyComponent::SetKinematic(bool kinematic) {
  const bool wasKinematic = IsKinematic();
  SetContinuousCollisionDetection(!kinematic && previousContinuousCollisionDetection);
  SetBodyType(kinematic);
  if (!(wasKinematic && kinematic)) OnBodyTypeChange();
}

void RigidbodyComponent::Move(Vec3 position) { Move(position, Clock::DeltaTime()); }

void RigidbodyComponent::Move(Vec3 position, float deltaTime) {
  if (IsKinematic()) return Interpolate(position);
  SetVelocity(VelocityToReach(position, deltaTime));
}

void RigidbodyComponent::PlanarMove(Vec3 position, float deltaTime) {
  if (IsKinematic()) return Interpolate(position);
  const Vec3 velocity = VelocityToReach(position, deltaTime);
  SetVelocity({velocity.x, Velocity().y, velocity.z});
}

void RigidbodyComponent::Rotate(Quat rotation) { IsKinematic() ? Interpolate(rotation) : SetRotation(rotation); }

void RigidbodyComponent::MoveAndRotate(Vec3 position, Quat rotation) {
  Move(position);
  Rotate(rotation);
}

void RigidbodyComponent::SetPositionAndRotation(Vec3 position, Quat rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

void RigidbodyComponent::AddForce(Vec3 force, bool ignoreMass, bool useImpulse) {
  const float mass = ignoreMass ? 1 : std::max(Mass(), kLeastMass);
  SetVelocity(Velocity() + force / mass * (useImpulse ? Clock::PhysicsStep() : 1));
}

void RigidbodyComponent::AddExplosionForce(float force, Vec3 center, float radius, float upwardsModifier) {
  AddForce(Blast(force, center, radius, upwardsModifier));
}

void RigidbodyComponent::AddExplosionForceToRigidbody(float force, Vec3 center, float radius, float upwardsModifier) {
  AddForceToRigidbody(Blast(force, center, radius, upwardsModifier));
}

// Always scaled by the physics step, unlike `AddForce`, which does that only on request.
void RigidbodyComponent::AddTorque(Vec3 torque, bool ignoreMass) {
  const float mass = ignoreMass ? 1 : std::max(Mass(), kLeastMass);
  SetAngularVelocity(AngularVelocity() + torque / mass * Clock::PhysicsStep());
}

// Going from x = 2 to x = 5 in 0.5 seconds needs a velocity of 6.
Vec3 RigidbodyComponent::VelocityToReach(Vec3 position, float deltaTime) const {
  return deltaTime > 0 ? (position - Position()) / deltaTime : Vec3(0);
}

// Strength falls linearly with the distance from the real centre: 1 away with a radius of 4 gives
// 0.75. `upwardsModifier` bends the direction but doesn't weaken the push. A radius of zero or
// less gives full strength at any distance.
Vec3 RigidbodyComponent::Blast(float force, Vec3 center, float radius, float upwardsModifier) const {
  const Vec3 away = Position() - center;
  const float strength = radius > 0 ? Math::Clamp01(1 - glm::length(away) / radius) : 1;
  return Math::Normalized(away + Vec3(0, upwardsModifier, 0)) * force * strength;
}
