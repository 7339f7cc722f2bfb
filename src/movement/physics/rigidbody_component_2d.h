/*
 * Adapts the 3D vocabulary of the shared interface to a body that lives in the xy plane. Each
 * accessor goes through `Rigidbody()`, so values are read from and written to the body itself and
 * not mirrored here. On the way in, vectors lose their z and rotations are reduced to an angle
 * about z; on the way out, velocities get a z of 0, while the position takes its depth from the
 * transform.
 */
#pragma once

#include "movement/physics/rigidbody_component.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

/// Wraps the object's Rigidbody2D, adding one if there is none.
class RigidbodyComponent2D final : public RigidbodyComponent {
 public:
  Rigidbody2D& Rigidbody() const;

  bool Is2D() const override { return true; }
  float Mass() const override { return Rigidbody().mass; }
  void SetMass(float mass) override { Rigidbody().mass = mass; }
  float LinearDrag() const override { return Rigidbody().linearDrag; }
  void SetLinearDrag(float drag) override { Rigidbody().linearDrag = drag; }
  float AngularDrag() const override { return Rigidbody().angularDrag; }
  void SetAngularDrag(float drag) override { Rigidbody().angularDrag = drag; }
  bool IsKinematic() const override { return Rigidbody().bodyType == BodyType::Kinematic; }
  bool UseGravity() const override { return Rigidbody().gravityScale != 0; }
  // Doesn't remember an earlier scale: a body with a gravity scale of 3 that is switched off and
  // on again comes back with 1. The getter counts any scale but 0 as gravity.
  void SetUseGravity(bool use) override { Rigidbody().gravityScale = use ? 1 : 0; }
  bool UseInterpolation() const override { return Rigidbody().interpolate; }
  void SetUseInterpolation(bool use) override { Rigidbody().interpolate = use; }
  bool ContinuousCollisionDetection() const override { return Rigidbody().continuous; }
  void SetContinuousCollisionDetection(bool use) override { Rigidbody().continuous = use; }
  RigidbodyConstraints Constraints() const override;
  /// Only a named value counts. Any other combination frees the body.
  void SetConstraints(RigidbodyConstraints constraints) override;
  bool Simulated() const override { return Rigidbody().simulated; }
  void SetSimulated(bool simulated) override { Rigidbody().simulated = simulated; }
  void SetTimeScale(float scale) override { Rigidbody().timeScale = scale; }

  Vec3 Position() const override;
  void SetPosition(Vec3 position) override { Rigidbody().SetPosition(Vec2(position)); }
  Quat Rotation() const override { return RotationZ(Rigidbody().Rotation()); }
  // Only the z angle, in degrees, reaches the body. Tilt about x or y is lost, so `Rotation` won't
  // return it.
  void SetRotation(Quat rotation) override { Rigidbody().SetRotation(ToEulerDegrees(rotation).z); }
  Vec3 Velocity() const override { return {Rigidbody().velocity, 0}; }
  void SetVelocity(Vec3 velocity) override { Rigidbody().velocity = Vec2(velocity); }
  Vec3 AngularVelocity() const override { return {0, 0, Rigidbody().angularVelocity}; }
  void SetAngularVelocity(Vec3 velocity) override { Rigidbody().angularVelocity = velocity.z; }
  Vec3 GetPointVelocity(Vec3 point) const override { return {Rigidbody().GetPointVelocity(Vec2(point)), 0}; }
  void ShowAt(Vec3 point) override { Rigidbody().ShowAt(Vec2(point)); }

  HitInfo Sweep(Vec3 position, Vec3 direction, float distance) override;
  void Interpolate(Vec3 position) override { Rigidbody().MovePosition(Vec2(position)); }
  void Interpolate(Quat rotation) override { Rigidbody().MoveRotation(ToEulerDegrees(rotation).z); }
  void AddForceToRigidbody(Vec3 force, ForceMode mode) override { Rigidbody().AddForce(Vec2(force), mode); }

 private:
  // Called by `SetKinematic`, which also handles continuous detection and the event; calling this
  // alone would leave both out.
  void SetBodyType(bool kinematic) override {
    Rigidbody().bodyType = kinematic ? BodyType::Kinematic : BodyType::Dynamic;
  }

  // Mutable so that the const getters can fill it on first use.
  mutable Ref<Rigidbody2D> rigidbody;
  // Scratch space for `Sweep`, a member so that one list serves all its casts. Its contents mean
  // nothing between calls.
  Physics2D::Hits sweepBuffer;
};
