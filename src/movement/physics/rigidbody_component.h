#pragma once

#include "movement/physics/hit_info.h"
#include "platform/core/event.h"
#include "platform/physics/force_mode.h"
#include "platform/physics/rigidbody_3d.h"
#include "platform/scene/component.h"

/// An object's rigid body, whether it is a 2D or a 3D one.
class RigidbodyComponent : public Component {
 public:
  /// Wraps the body that the object has; empty when it has none.
  static Ref<RigidbodyComponent> CreateInstance(SceneObject& object);

  virtual bool Is2D() const = 0;
  virtual float Mass() const = 0;
  virtual void SetMass(float mass) = 0;
  virtual float LinearDrag() const = 0;
  virtual void SetLinearDrag(float drag) = 0;
  virtual float AngularDrag() const = 0;
  virtual void SetAngularDrag(float drag) = 0;
  virtual bool IsKinematic() const = 0;
  void SetKinematic(bool kinematic);
  virtual bool UseGravity() const = 0;
  virtual void SetUseGravity(bool use) = 0;
  virtual bool UseInterpolation() const = 0;
  virtual void SetUseInterpolation(bool use) = 0;
  virtual bool ContinuousCollisionDetection() const = 0;
  virtual void SetContinuousCollisionDetection(bool use) = 0;
  bool IsUsingContinuousCollisionDetection() const { return ContinuousCollisionDetection(); }
  virtual RigidbodyConstraints Constraints() const = 0;
  virtual void SetConstraints(RigidbodyConstraints constraints) = 0;
  virtual bool Simulated() const = 0;
  virtual void SetSimulated(bool simulated) = 0;
  /// How fast the body's own time runs.
  virtual void SetTimeScale(float scale) = 0;

  /// A 2D body keeps its transform's depth.
  virtual Vec3 Position() const = 0;
  virtual void SetPosition(Vec3 position) = 0;
  virtual Quat Rotation() const = 0;
  virtual void SetRotation(Quat rotation) = 0;
  virtual Vec3 Velocity() const = 0;
  virtual void SetVelocity(Vec3 velocity) = 0;
  /// A 2D body's is in degrees about z, a 3D body's in radians.
  virtual Vec3 AngularVelocity() const = 0;
  virtual void SetAngularVelocity(Vec3 velocity) = 0;
  virtual Vec3 GetPointVelocity(Vec3 point) const = 0;
  /// Puts the transform somewhere without moving the body.
  virtual void ShowAt(Vec3 point) = 0;

  /// What the body's solid colliders would meet first if it set off from `position`.
  virtual HitInfo Sweep(Vec3 position, Vec3 direction, float distance) = 0;

  /// The body travels there during the next step.
  virtual void Interpolate(Vec3 position) = 0;
  virtual void Interpolate(Quat rotation) = 0;
  /// A kinematic body goes there; a dynamic one gets the velocity that would take it there in a frame, or in the time
  /// given. No time gives no velocity.
  void Move(Vec3 position);
  void Move(Vec3 position, float deltaTime);
  /// Like `Move`, but a dynamic body keeps its vertical velocity.
  void PlanarMove(Vec3 position, float deltaTime);
  void Rotate(Quat rotation);
  void MoveAndRotate(Vec3 position, Quat rotation);
  void SetPositionAndRotation(Vec3 position, Quat rotation);

  /// Changes the velocity at once: by force ÷ mass, and with `useImpulse` by only a physics step's worth of that. Every
  /// knock-back is tuned to this.
  void AddForce(Vec3 force, bool ignoreMass = false, bool useImpulse = false);
  /// Pushes away from `center`, less with distance and not at all beyond `radius`. `upwardsModifier` lowers the centre.
  void AddExplosionForce(float force, Vec3 center, float radius, float upwardsModifier = 0);
  void AddTorque(Vec3 torque, bool ignoreMass = false);
  /// Leaves the force to the simulation, with its usual units.
  virtual void AddForceToRigidbody(Vec3 force, ForceMode mode = ForceMode::Force) = 0;
  void AddExplosionForceToRigidbody(float force, Vec3 center, float radius, float upwardsModifier = 0);

  void OnCreate() override { previousContinuousCollisionDetection = ContinuousCollisionDetection(); }

  Event<> OnBodyTypeChange;

 private:
  virtual void SetBodyType(bool kinematic) = 0;
  Vec3 VelocityToReach(Vec3 position, float deltaTime) const;
  Vec3 Blast(float force, Vec3 center, float radius, float upwardsModifier) const;

  bool previousContinuousCollisionDetection = false;
};
