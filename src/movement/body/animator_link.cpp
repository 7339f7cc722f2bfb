/*
 * Turns per-state velocities into movement for one physics step, and raises events for root motion
 * and for posing limbs. The motion is looked up by the current state's name; a state without an
 * entry yields none.
 */
#include "movement/body/animator_link.h"

#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(AnimatorLink)

void AnimatorLink::OnCreate() { _animator = GetComponent<Animator>(); }

AnimatorLink::RootMotion AnimatorLink::CurrentMotion() const {
  const AnimatorState* state = _animator ? _animator->CurrentState() : nullptr;
  const auto found = state ? rootMotion.find(state->name) : rootMotion.end();
  if (found == rootMotion.end()) return {};
  // Follows the playback rate: a velocity of 2 at animator speed 1.5 becomes 3.
  return {found->second.velocity * _animator->speed, found->second.spin * _animator->speed};
}

Vec3 AnimatorLink::DeltaPosition() const {
  return GetTransform().WorldAxes() * CurrentMotion().velocity * Clock::PhysicsStep();
}

Quat AnimatorLink::DeltaRotation() const { return EulerDegrees(CurrentMotion().spin * Clock::PhysicsStep()); }

Quat AnimatorLink::RootRotation() const { return GetTransform().Rotation() * DeltaRotation(); }

void AnimatorLink::OnPhysicsStep() { OnAnimatorMoveEvent(); }

void AnimatorLink::OnLateFrame() {
  for (int layer = 0; _animator && _animator->Controller() && layer < std::ssize(_animator->Controller()->layers);
       ++layer) {
    // The flag falls on the first layer, so weights that a handler sets there survive the later
    // layers.
    if (std::exchange(_resetIKWeightsFlag, false)) ikPositionWeights.fill(0);
    OnAnimatorIKEvent(layer);
  }
}
