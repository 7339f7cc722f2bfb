/*
 * Passes the shared interface almost straight through to the 3D body, as both use full vectors and
 * quaternions. Values are read from and written to the body on each call, through `Rigidbody()`.
 * Where the body offers no such setting, the getter gives a fixed or derived answer and the setter
 * does nothing, so shared code can call either without asking which dimension it is in.
 */
#pragma once

#include "movement/physics/rigidbody_component.h"
#include "platform/physics/rigidbody_3d.h"

/// Wraps the object's Rigidbody3D, adding one if there is none. Such a body always sweeps its path and never
/// interpolates.
class RigidbodyComponent3D final : public RigidbodyComponent {
 public:
  Rigidbody3D& Rigidbody() const;

  bool Is2D() const override { return false; }
  float Mass() const override { return Rigidbody().mass; }
  void SetMass(float mass) override { Rigidbody().mass = mass; }
  float LinearDrag() const override { return Rigidbody().drag; }
  void SetLinearDrag(float drag) override { Rigidbody().drag = drag; }
  float AngularDrag() const override { return Rigidbody().angularDrag; }
  void SetAngularDrag(float drag) override { Rigidbody().angularDrag = drag; }
  bool IsKinematic() const override { return Rigidbody().isKinematic; }
  bool UseGravity() const override { return Rigidbody().useGravity; }
  void SetUseGravity(bool use) override { Rigidbody().useGravity = use; }
  bool UseInterpolation() const override { return false; }
  void SetUseInterpolation(bool use) override {}
  // Follows from the body type alone. `SetKinematic` still calls the setter below, but here the
  // change of type is what switches the answer, and the value recorded in `OnCreate` has no
  // effect.
  bool ContinuousCollisionDetection() const override { return !IsKinematic(); }
  void SetContinuousCollisionDetection(bool use) override {}
  RigidbodyConstraints Constraints() const override { return Rigidbody().constraints; }
  void SetConstraints(RigidbodyConstraints constraints) override { Rigidbody().constraints = constraints; }
  bool Simulated() const override { return Rigidbody().IsEnabled(); }
  // Being simulated is the same as the body component being enabled, so switching either one
  // switches the other.
  void SetSimulated(bool simulated) override { Rigidbody().SetEnabled(simulated); }
  void SetTimeScale(float scale) override { Rigidbody().timeScale = scale; }

  Vec3 Position() const override { return Rigidbody().Position(); }
  void SetPosition(Vec3 position) override { Rigidbody().SetPosition(position); }
  Quat Rotation() const override { return Rigidbody().Rotation(); }
  void SetRotation(Quat rotation) override;
  Vec3 Velocity() const override { return Rigidbody().velocity; }
  void SetVelocity(Vec3 velocity) override { Rigidbody().velocity = velocity; }
  Vec3 AngularVelocity() const override { return Rigidbody().angularVelocity; }
  void SetAngularVelocity(Vec3 velocity) override { Rigidbody().angularVelocity = velocity; }
  Vec3 GetPointVelocity(Vec3 point) const override { return Rigidbody().GetPointVelocity(point); }
  void ShowAt(Vec3 point) override { Rigidbody().ShowAt(point); }

  HitInfo Sweep(Vec3 position, Vec3 direction, float distance) override;
  void Interpolate(Vec3 position) override { Rigidbody().MovePosition(position); }
  // Takes effect at once instead of over the next step, so `Rotate` does the same for kinematic
  // and dynamic bodies.
  void Interpolate(Quat rotation) override { SetRotation(rotation); }
  void AddForceToRigidbody(Vec3 force, ForceMode mode) override { Rigidbody().AddForce(force, mode); }

 private:
  void SetBodyType(bool kinematic) override { Rigidbody().isKinematic = kinematic; }

  // Filled on first use, even from const getters, hence mutable.
  mutable Ref<Rigidbody3D> rigidbody;
};
