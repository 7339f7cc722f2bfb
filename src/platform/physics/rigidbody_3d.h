#pragma once

#include <optional>

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/physics/force_mode.h"
#include "platform/scene/component.h"

/// The axes along and about which a body cannot move.
FLAG_ENUM(RigidbodyConstraints, None = 0, FreezePositionX = 2, FreezePositionY = 4, FreezePositionZ = 8,
          FreezePosition = 14, FreezeRotationX = 16, FreezeRotationY = 32, FreezeRotationZ = 64, FreezeRotation = 112,
          FreezeAll = 126)

/// A plain body for the 3D world. It falls, drifts and spins, and slides along the solids that it runs into without
/// friction or bounce. Moving the object's transform is a teleport.
class Rigidbody3D : public Component {
 public:
  /// A kinematic body moves only by `MovePosition`.
  bool isKinematic = false;
  bool useGravity = true;
  float mass = 1;
  float drag = 0;
  float angularDrag = 0.05f;
  RigidbodyConstraints constraints = RigidbodyConstraints::None;
  float timeScale = 1;  // of its own motion
  Vec3 inertiaTensor{1};
  Quat inertiaTensorRotation;

  Vec3 velocity{0};
  Vec3 angularVelocity{0};  // radians per second

  Vec3 Position() const;
  void SetPosition(Vec3 value);
  Quat Rotation() const;
  /// Travels there during the next step.
  void MovePosition(Vec3 target) { moveTarget = target; }
  /// Puts the transform somewhere without moving the body, for an owner that interpolates.
  void ShowAt(Vec3 point);

  void AddForce(Vec3 force, ForceMode mode = ForceMode::Force);
  void AddForceAtPosition(Vec3 force, Vec3 point, ForceMode mode = ForceMode::Force);
  void AddTorque(Vec3 torque, ForceMode mode = ForceMode::Force);
  Vec3 GetPointVelocity(Vec3 point) const { return velocity + glm::cross(angularVelocity, point - Position()); }

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class PhysicsWorld3D;

  /// Applies gravity, drag and spin, and tells how far it means to travel in this step.
  Vec3 PlanStep(float seconds);

  Vec3 position{0};
  std::optional<Vec3> shownPosition;  // what the transform read after the body last wrote it
  std::optional<Vec3> moveTarget;

  FIELDS(Rigidbody3D, isKinematic, useGravity, mass, drag, angularDrag, constraints, inertiaTensor, velocity,
         angularVelocity)
};
