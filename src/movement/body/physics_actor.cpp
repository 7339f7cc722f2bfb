/*
 * Drives a body through each physics step and shows it smoothly in the frames between. First
 * `SyncBody` puts the transform at the last target, which becomes the new start. `PreSimulate`
 * then does the actor's work before the simulation, and `PostSimulate` records the new target
 * after it. `OnFrame` blends from start to target, unless a reset flag asks for a jump. Since the
 * transform may show a blend, `Position` and `Rotation` give the real state, and changes made from
 * outside are detected by comparing with it.
 */
#include "movement/body/physics_actor.h"

#include "movement/body/animator_link.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(PhysicsActorSync)

namespace {

constexpr Vec3 kDepthAxis(0, 0, 1);

/// Takes the rounding error out of an upright left or right facing, which thousands of turns would otherwise pile up.
Quat SnappedToFacing(Quat rotation) {
  // Only rotations purely about the vertical axis are touched. A `w` of 1e-8 with a `y` of -1
  // becomes exactly (0, 0, 1, 0), the same half turn; a quarter turn passes through unchanged.
  constexpr float kNoise = 1e-6f;
  if (std::abs(rotation.x) > kNoise || std::abs(rotation.z) > kNoise) return rotation;
  if (std::abs(rotation.y) < kNoise) return {1, 0, 0, 0};
  return std::abs(rotation.w) < kNoise ? Quat(0, 0, 1, 0) : rotation;
}

}  // namespace

void PhysicsActorSync::OnPhysicsStep() {
  if (actor && actor->IsActiveAndEnabled()) actor->SyncBody();
}

bool PhysicsActor::IsAnimatorValid() const {
  return animator && animator->Controller() && animator->Owner().IsActive();
}

void PhysicsActor::ResetIKWeights() {
  if (animatorLink) animatorLink->ResetIKWeights();
}

float PhysicsActor::DeltaTime() const { return Clock::DeltaTime() * timeScale; }

float PhysicsActor::FixedDeltaTime() const { return Clock::PhysicsStep() * timeScale; }

// Place and facing

void PhysicsActor::SetPosition(Vec3 position) {
  GetRigidbodyComponent().SetPosition(position);
  // Read back from the body, because `FollowOutsideChanges` compares exactly and would take any
  // difference in the stored value for an outside move.
  targetPosition = Position();
}

Quat PhysicsActor::Rotation() const {
  const Quat shown = GetTransform().Rotation();
  // While the transform reads what the actor last showed, perhaps a blend, the target is the true
  // rotation. Any other reading means that something else turned it, and that wins.
  return shown == shownRotation ? targetRotation : shown;
}

void PhysicsActor::SetRotation(Quat rotation) {
  targetRotation = SnappedToFacing(glm::normalize(rotation));
  ShowRotation(targetRotation);
}

void PhysicsActor::Teleport(Vec3 position, Quat rotation) {
  SetRotation(rotation);
  SetPosition(position);
  // Must follow both setters, since it copies the new place and facing into the start of the
  // blend.
  RestartInterpolation();
  OnTeleport(Position(), Rotation());
}

void PhysicsActor::Teleport(const Transform& reference) { Teleport(reference.Position(), reference.Rotation()); }

void PhysicsActor::SetForward(Vec3 forward) {
  // Every half turn is as short as any other, and only the one about `Up` leaves it on its feet.
  if (Math::Approximately(Math::Normalized(forward), -Forward())) return RotateYaw(180);
  Turn(Forward(), forward);
}

void PhysicsActor::SetRotation(Vec3 forward, Vec3 up) { SetRotation(Math::LookRotation(forward, up)); }

void PhysicsActor::RotateAround(Quat deltaRotation, Vec3 pivot) {
  const Vec3 toPivot = pivot - Position();
  SetRotation(deltaRotation * Rotation());
  // Turning 180 degrees about the depth axis around a pivot 1 above the actor turns `toPivot` from
  // (0, 1, 0) to (0, -1, 0), so the actor ends 2 higher.
  SetPosition(pivot - deltaRotation * toPivot);
}

void PhysicsActor::SetYaw(Vec3 forward) {
  const Vec3 heading = Math::Normalized(Math::ProjectOnPlane(forward, Up()));
  if (heading == Vec3(0)) return;
  // The sine gives the turn its sign. Facing (0, 0, 1) with a heading of (1, 0, 0) and `Up` along
  // y gives sine 1 and cosine 0, a turn of +90 degrees.
  const float sine = glm::dot(glm::cross(Forward(), heading), Up());
  Turn(std::atan2(sine, glm::dot(Forward(), heading)) * Math::kRadToDeg, Up());
}

void PhysicsActor::RotateYaw(float degrees, Vec3 pivot) { RotateAround(Math::AngleAxis(degrees, Up()), pivot); }

void PhysicsActor::RotatePitch(float degrees, Vec3 pivot) { RotateAround(Math::AngleAxis(degrees, Right()), pivot); }

void PhysicsActor::RotateRoll(float degrees, Vec3 pivot) { RotateAround(Math::AngleAxis(degrees, Forward()), pivot); }

void PhysicsActor::TurnAround() {
  // Makes the frames show the new facing at once instead of blending towards it.
  ResetInterpolationRotation();
  RotateYaw(180);
}

void PhysicsActor::Turn(Vec3 from, Vec3 to) {
  if (from != to) SetRotation(Math::FromToRotation(from, to) * Rotation());
}

void PhysicsActor::Turn(float degrees, Vec3 axis) {
  if (degrees != 0) SetRotation(Math::AngleAxis(degrees, axis) * Rotation());
}

// Life and steps

void PhysicsActor::OnCreate() {
  Owner().GetOrAddComponent<PhysicsActorSync>();
  SetAnimator(GetComponentInChildren<Animator>(Inactive::Include));
}

void PhysicsActor::SetAnimator(Ref<Animator> newAnimator) {
  // The old animator may live on, and its events must no longer move this actor.
  if (animatorLink) {
    animatorLink->OnAnimatorMoveEvent.UnsubscribeAll(this);
    animatorLink->OnAnimatorIKEvent.UnsubscribeAll(this);
  }
  animator = std::move(newAnimator);
  animatorLink = animator ? animator->Owner().GetOrAddComponent<AnimatorLink>() : nullptr;
  if (animator) animator->updateMode = AnimatorUpdateMode::Physics;
  if (IsActiveAndEnabled()) ListenToAnimator();
}

void PhysicsActor::ListenToAnimator() {
  if (!animatorLink) return;
  animatorLink->OnAnimatorMoveEvent.Subscribe(this, &PhysicsActor::ApplyRootMotion).Until(DisableToken());
  animatorLink->OnAnimatorIKEvent.Subscribe(this, [this](int layer) { OnAnimatorIKEvent(layer); })
      .Until(DisableToken());
}

void PhysicsActor::OnEnable() {
  Physics2D::AfterStep()
      .Subscribe(this, [this] { Guarded("an actor after the physics step", [&] { PostSimulate(); }); })
      .Until(DisableToken());
  ListenToAnimator();
  RestartInterpolation();
}

void PhysicsActor::OnStart() {
  GetRigidbodyComponent().SetContinuousCollisionDetection(useContinuousCollisionDetection);
  // `OnFrame` does the smoothing, and a second smoothing by the body would compete with it for the
  // transform.
  GetRigidbodyComponent().SetUseInterpolation(false);
  RestartInterpolation();
}

void PhysicsActor::OnPhysicsStep() {
  // With root motion, `ApplyRootMotion` calls `PreSimulate` instead, once the animator's movement
  // is in.
  if (!UseRootMotion) PreSimulate();
}

void PhysicsActor::PreSimulate() {
  const float dt = FixedDeltaTime();
  GetRigidbodyComponent().SetTimeScale(timeScale);
  PreSimulationUpdate(dt);
  OnPreSimulation(dt);
  if (!IsActiveAndEnabled() || !Is2D()) return;
  // Brings a 2D actor back into its plane after any tilt out of it, keeping the side it faces: +z
  // is right and -z is left.
  SetRight(Right().z > 0 ? kDepthAxis : -kDepthAxis);
}

void PhysicsActor::PostSimulate() {
  const float dt = FixedDeltaTime();
  PostSimulationUpdate(dt);
  OnPostSimulation(dt);
  // The update or a listener may have disabled the actor.
  if (!IsActiveAndEnabled()) return;
  targetPosition = Position();
  // Takes in a turn made from outside and makes it the target.
  SetRotation(Rotation());
  if (resetPositionFlag) startingPosition = targetPosition;
  if (resetRotationFlag) startingRotation = targetRotation;
}

// Root motion

void PhysicsActor::ApplyRootMotion() {
  if (!UseRootMotion) return;
  OnAnimatorMoveEvent();
  const AnimatorLink& link = *animatorLink;
  if (UpdateRootPosition)
    IsKinematic() ? UpdateKinematicRootMotionPosition(link) : UpdateDynamicRootMotionPosition(link);
  if (UpdateRootRotation)
    IsKinematic() ? UpdateKinematicRootMotionRotation(link) : UpdateDynamicRootMotionRotation(link);
  PreSimulate();
}

void PhysicsActor::UpdateKinematicRootMotionPosition(const AnimatorLink& link) {
  SetPosition(Position() + link.DeltaPosition());
}

void PhysicsActor::UpdateKinematicRootMotionRotation(const AnimatorLink& link) {
  const bool sets = rootMotionRotationType == RootMotionRotationType::SetRotation;
  // Multiplying on the right applies the animation's turn in the actor's own axes.
  SetRotation(sets ? link.RootRotation() : Rotation() * link.DeltaRotation());
}

void PhysicsActor::UpdateDynamicRootMotionPosition(const AnimatorLink& link) {
  // A dynamic body is sent towards the place through the simulation, not put there as a kinematic
  // one is.
  GetRigidbodyComponent().Move(Position() + link.DeltaPosition());
}

// Interpolation

void PhysicsActor::RestartInterpolation() {
  startingPosition = targetPosition = Position();
  // Settles `targetRotation` first, as the next line copies it.
  SetRotation(Rotation());
  startingRotation = targetRotation;
  ResetInterpolation();
}

/// Whoever moves or turns the transform, or the rigid body, instead of the actor is obeyed all the same.
void PhysicsActor::FollowOutsideChanges() {
  if (Position() != targetPosition) startingPosition = targetPosition = Position();
  if (Rotation() != targetRotation) startingRotation = targetRotation = Rotation();
}

void PhysicsActor::SyncBody() {
  FollowOutsideChanges();
  GetRigidbodyComponent().ShowAt(startingPosition = targetPosition);
  ShowRotation(startingRotation = targetRotation);
  // Several steps may run before one frame. A reset asked for in the first must last until a frame
  // has shown it, so the flags are cleared only if `OnFrame` has run since they were last cleared.
  if (std::exchange(internalResetFlag, false)) resetPositionFlag = resetRotationFlag = false;
}

void PhysicsActor::OnFrame() {
  if (interpolateActor && wasInterpolatingActor) {
    FollowOutsideChanges();
    const float blend = Clock::PhysicsBlend();
    GetRigidbodyComponent().ShowAt(resetPositionFlag ? targetPosition
                                                     : Math::Lerp(startingPosition, targetPosition, blend));
    // Half way through turning round, a flat figure and its hit boxes would be seen edge on.
    const bool flips =
        Is2D() && glm::dot(startingRotation * kDepthAxis, targetRotation * kDepthAxis) < 1 - Math::kTinyLength;
    // A tilt within the plane leaves the depth axis alone and is blended. Turning from right to
    // left reverses the axis, for a dot product of -1, and is shown at once.
    const bool blends = !resetRotationFlag && !flips && startingRotation != targetRotation;
    ShowRotation(blends ? Math::Slerp(startingRotation, targetRotation, blend) : targetRotation);
  } else if (interpolateActor) {
    // Interpolation has just been switched on, so the blend waits for a later frame.
    ResetInterpolation();
  }
  internalResetFlag = true;
  wasInterpolatingActor = interpolateActor;
}

void PhysicsActor::ShowRotation(Quat rotation) {
  Transform& transform = GetTransform();
  if (transform.Rotation() != rotation) transform.SetRotation(rotation);
  // Read back because `Rotation` compares exactly, and a value altered in storage would look like
  // an outside turn.
  shownRotation = transform.Rotation();
}
