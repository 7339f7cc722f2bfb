/*
 * Forces and torques change a body's velocities at once, and PlanStep turns these into a
 * displacement that it returns for its caller to carry out, while the turn goes straight to the
 * transform. The body's own position may differ from the transform's, and Position() decides which
 * counts.
 */
#include "platform/physics/rigidbody_3d.h"

#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_settings.h"
#include "platform/physics/physics_world_3d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(Rigidbody3D)

namespace {

constexpr float kLeastMass = 1e-4f;

// With a mass of 2 and a step of 0.02 s, 10 in Force mode adds 0.1 to the velocity, and in any
// other mode the full 5.
float Duration(ForceMode mode) { return mode == ForceMode::Force ? Clock::PhysicsStep() : 1; }

}  // namespace

Vec3 Rigidbody3D::Position() const {
  const Vec3 shown = GetTransform().Position();
  return shown == shownPosition ? position : shown;
}

void Rigidbody3D::SetPosition(Vec3 value) {
  GetTransform().SetPosition(position = value);
  // Read back, not copied, because Position() tests for exact equality and would take any rounding
  // in the transform for a teleport.
  shownPosition = GetTransform().Position();
}

Quat Rigidbody3D::Rotation() const { return GetTransform().Rotation(); }

void Rigidbody3D::ShowAt(Vec3 point) {
  const Vec3 actual = Position();
  SetPosition(point);
  position = actual;
}

void Rigidbody3D::AddForce(Vec3 force, ForceMode mode) {
  if (!isKinematic) velocity += force / std::max(mass, kLeastMass) * Duration(mode);
}

void Rigidbody3D::AddForceAtPosition(Vec3 force, Vec3 point, ForceMode mode) {
  AddForce(force, mode);
  AddTorque(glm::cross(point - Position(), force), mode);
}

void Rigidbody3D::AddTorque(Vec3 torque, ForceMode mode) {
  if (isKinematic) return;
  const Quat frame = Rotation() * inertiaTensorRotation;
  // The inertia divides axis by axis only in the tensor's own frame, so the torque is turned into
  // it and the result back.
  angularVelocity += frame * (glm::conjugate(frame) * torque / glm::max(inertiaTensor, kLeastMass)) * Duration(mode);
}

void Rigidbody3D::OnEnable() { PhysicsWorld3D::Get().Add(*this); }

void Rigidbody3D::OnDisable() {
  PhysicsWorld3D::Get().Remove(*this);
  velocity = angularVelocity = Vec3(0);
  moveTarget.reset();
}

Vec3 Rigidbody3D::PlanStep(float seconds) {
  const std::optional<Vec3> target = std::exchange(moveTarget, std::nullopt);
  if (target || isKinematic) {
    // A kinematic body without a target gets zero velocity. Gravity, drag, constraints and
    // `timeScale` are skipped in either case.
    velocity = (target.value_or(Position()) - Position()) / seconds;
    return velocity * seconds;
  }
  seconds *= timeScale;
  if (useGravity) velocity += PhysicsSettings::Get().gravity * seconds;
  // Dividing slows without ever reversing: a drag of 50 over 0.02 s halves the speed.
  velocity /= 1 + drag * seconds;
  angularVelocity /= 1 + angularDrag * seconds;
  for (int axis = 0; axis < 3; ++axis) {
    using enum RigidbodyConstraints;
    if (HasFlag(constraints, std::array{FreezePositionX, FreezePositionY, FreezePositionZ}[axis])) velocity[axis] = 0;
    if (HasFlag(constraints, std::array{FreezeRotationX, FreezeRotationY, FreezeRotationZ}[axis]))
      angularVelocity[axis] = 0;
  }
  if (const float turn = glm::length(angularVelocity) * seconds; turn > 0) {
    GetTransform().SetRotation(glm::normalize(Math::AngleAxis(turn * Math::kRadToDeg, angularVelocity) * Rotation()));
  }
  return velocity * seconds;
}
