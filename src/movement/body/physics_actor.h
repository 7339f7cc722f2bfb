#pragma once

#include <limits>

#include "movement/body/character_constants.h"
#include "movement/physics/rigidbody_component.h"
#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Animator;
class AnimatorLink;

ENUM(RootMotionVelocityType, SetVelocity, SetPlanarVelocity, SetVerticalVelocity)
ENUM(RootMotionRotationType, SetRotation, AddRotation)

/// A moving body with a clock of its own, which can be slowed or frozen while the battle goes on. It works before and
/// after each physics step, and shows its transform smoothly between steps. A 2D actor faces right when it is not
/// turned, and left after a half turn about its up direction.
class PhysicsActor : public Component {
 public:
  static constexpr int kExecutionOrder = CharacterActorOrder;

  bool interpolateActor = true;
  bool useContinuousCollisionDetection = true;
  /// Lets the animator's states move the body: see AnimatorLink.
  bool UseRootMotion = false;
  bool UpdateRootPosition = true;
  RootMotionVelocityType rootMotionVelocityType = RootMotionVelocityType::SetVelocity;
  bool UpdateRootRotation = true;
  RootMotionRotationType rootMotionRotationType = RootMotionRotationType::AddRotation;

  /// At 0.5 the actor keeps its velocity and covers half the distance. At 0 it is frozen.
  float timeScale = 1;

  virtual RigidbodyComponent& GetRigidbodyComponent() const = 0;
  /// The first on or below its object; empty when there is none.
  Ref<Animator> GetAnimator() const { return animator; }
  /// For a character whose visible part is exchanged.
  void SetAnimator(Ref<Animator> newAnimator);
  bool IsAnimatorValid() const;
  void ResetIKWeights();

  /// The frame's time and the step's, on the actor's clock.
  float DeltaTime() const;
  float FixedDeltaTime() const;

  bool Is2D() const { return GetRigidbodyComponent().Is2D(); }
  bool IsKinematic() const { return GetRigidbodyComponent().IsKinematic(); }
  void SetKinematic(bool kinematic) { GetRigidbodyComponent().SetKinematic(kinematic); }

  /// Where the body is. The transform may be up to a step behind.
  Vec3 Position() const { return GetRigidbodyComponent().Position(); }
  void SetPosition(Vec3 position);
  Quat Rotation() const;
  void SetRotation(Quat rotation);

  /// Each puts it there at once, with nothing shown in between.
  void Teleport(Vec3 position, Quat rotation);
  void Teleport(Vec3 position) { Teleport(position, Rotation()); }
  void Teleport(const Transform& reference);
  void ResetInterpolationPosition() { resetPositionFlag = true; }
  void ResetInterpolationRotation() { resetRotationFlag = true; }
  void ResetInterpolation() { resetPositionFlag = resetRotationFlag = true; }

  /// Heads for a place so as to be there after `DeltaTime()`, or the time given. Call it in each physics step.
  void Move(Vec3 position) { Move(position, DeltaTime()); }
  void Move(Vec3 position, float deltaTime) { GetRigidbodyComponent().Move(position, deltaTime); }
  void PlanarMove(Vec3 position) { GetRigidbodyComponent().PlanarMove(position, DeltaTime()); }
  void StopMove() { SetPlanarVelocity(Vec3(0)); }

  Vec3 Velocity() const { return GetRigidbodyComponent().Velocity(); }
  /// A frozen actor takes zero instead.
  void SetVelocity(Vec3 velocity) { GetRigidbodyComponent().SetVelocity(timeScale != 0 ? velocity : Vec3(0)); }
  /// The velocity across, and along, its up direction. Setting one keeps the other.
  Vec3 PlanarVelocity() const { return ToWorld(LocalPlanarVelocity()); }
  void SetPlanarVelocity(Vec3 velocity) { SetLocalPlanarVelocity(ToLocal(velocity)); }
  Vec3 VerticalVelocity() const { return ToWorld(LocalVerticalVelocity()); }
  void SetVerticalVelocity(Vec3 velocity) { SetLocalVerticalVelocity(ToLocal(velocity)); }
  /// The velocity in the actor's own directions.
  Vec3 LocalVelocity() const { return ToLocal(Velocity()); }
  void SetLocalVelocity(Vec3 velocity) { GetRigidbodyComponent().SetVelocity(ToWorld(velocity)); }
  Vec3 LocalPlanarVelocity() const { return LocalVelocity() * Vec3(1, 0, 1); }
  void SetLocalPlanarVelocity(Vec3 velocity) { SetLocalVelocity({velocity.x, LocalVelocity().y, velocity.z}); }
  Vec3 LocalVerticalVelocity() const { return {0, LocalVelocity().y, 0}; }
  void SetLocalVerticalVelocity(Vec3 velocity) { SetLocalVelocity(LocalPlanarVelocity() + Vec3(0, velocity.y, 0)); }
  bool IsFalling() const { return LocalVelocity().y < 0; }
  bool IsAscending() const { return LocalVelocity().y > 0; }

  Vec3 ToWorld(Vec3 localDirection) const { return Rotation() * localDirection; }
  Vec3 ToLocal(Vec3 worldDirection) const { return glm::conjugate(Rotation()) * worldDirection; }

  /// In 2D `Forward` is the way it faces, and `Right` the depth axis. The setters take the shortest turn.
  virtual Vec3 Up() const { return ToWorld({0, 1, 0}); }
  virtual Vec3 Forward() const { return ToWorld(Is2D() ? Vec3(1, 0, 0) : Vec3(0, 0, 1)); }
  virtual Vec3 Right() const { return ToWorld(Is2D() ? Vec3(0, 0, 1) : Vec3(1, 0, 0)); }
  virtual void SetUp(Vec3 up) { Turn(Up(), up); }
  virtual void SetForward(Vec3 forward);
  virtual void SetRight(Vec3 right) { Turn(Right(), right); }

  virtual void SetRotation(Vec3 forward, Vec3 up);
  virtual void RotateAround(Quat deltaRotation, Vec3 pivot);
  /// Turns about `Up` to face that way. A zero direction changes nothing.
  virtual void SetYaw(Vec3 forward);
  void SetYaw(float degrees) { RotateYaw(degrees); }
  virtual void RotateYaw(float degrees) { Turn(degrees, Up()); }
  virtual void RotateYaw(float degrees, Vec3 pivot);
  virtual void RotatePitch(float degrees) { Turn(degrees, Right()); }
  virtual void RotatePitch(float degrees, Vec3 pivot);
  virtual void RotateRoll(float degrees) { Turn(degrees, Forward()); }
  virtual void RotateRoll(float degrees, Vec3 pivot);
  virtual void TurnAround();

  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnPhysicsStep() override;
  void OnFrame() override;

  /// Each with the step's length on the actor's clock, after the actor's own work.
  Event<float> OnPreSimulation;
  Event<float> OnPostSimulation;
  Event<Vec3, Quat> OnTeleport;
  Event<> OnAnimatorMoveEvent;
  Event<int> OnAnimatorIKEvent;

 protected:
  virtual void PreSimulationUpdate(float dt) {}
  virtual void PostSimulationUpdate(float dt) {}

  virtual void UpdateKinematicRootMotionPosition(const AnimatorLink& link);
  virtual void UpdateKinematicRootMotionRotation(const AnimatorLink& link);
  virtual void UpdateDynamicRootMotionPosition(const AnimatorLink& link);
  virtual void UpdateDynamicRootMotionRotation(const AnimatorLink& link) { UpdateKinematicRootMotionRotation(link); }

 private:
  friend class PhysicsActorSync;

  void Turn(Vec3 from, Vec3 to);
  void Turn(float degrees, Vec3 axis);
  void ListenToAnimator();
  void SyncBody();
  void ApplyRootMotion();
  void PreSimulate();
  void PostSimulate();
  void RestartInterpolation();
  void FollowOutsideChanges();
  void ShowRotation(Quat rotation);

  Ref<Animator> animator;
  Ref<AnimatorLink> animatorLink;

  Vec3 startingPosition{0};
  Vec3 targetPosition{0};
  Quat startingRotation;
  Quat targetRotation;
  Quat shownRotation;  // what the transform read after the actor last turned it
  bool wasInterpolatingActor = false;
  bool internalResetFlag = true;  // a frame has been shown since the two flags below were last cleared
  bool resetPositionFlag = false;
  bool resetRotationFlag = false;

  FIELDS(PhysicsActor, interpolateActor, useContinuousCollisionDetection, UseRootMotion, UpdateRootPosition,
         rootMotionVelocityType, UpdateRootRotation, rootMotionRotationType)
};

/// Puts an actor's transform back where its body is, before anything else in a physics step can read it. The actor adds
/// it.
class PhysicsActorSync : public Component {
 public:
  static constexpr int kExecutionOrder = std::numeric_limits<int>::min();

  void OnCreate() override { actor = GetComponent<PhysicsActor>(); }
  void OnPhysicsStep() override;

 private:
  Ref<PhysicsActor> actor;
};
