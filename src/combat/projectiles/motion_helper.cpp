/*
 * Steers a rigid body by rewriting its velocity on physics steps. `SetTarget` only stores a goal
 * and marks it as new; `OnPhysicsStep` picks the destination, and `Arrive` freezes the body once
 * it is close, after which the event fires. It then stays frozen, even if a followed transform
 * moves on, until another `SetTarget` or a `Pause` that resumes it.
 */
#include "combat/projectiles/motion_helper.h"

#include "combat/vitals/agent.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_COMPONENT(MotionHelper)

namespace {

Quat Towards(Vec2 direction) { return RotationZ(Math::AngleOf(direction)); }

}  // namespace

void MotionHelper::OnBind() {
  if (!_rigidbody2D) _rigidbody2D = GetComponent<Rigidbody2D>();
}

MotionHelper& MotionHelper::SetSpeed(float speedValue) {
  _speed = speedValue;
  return *this;
}

MotionHelper& MotionHelper::SetTarget(Ref<Transform> newTarget) {
  _targetTransform = std::move(newTarget);
  _isChangeTarget = true;
  return *this;
}

MotionHelper& MotionHelper::SetTarget(Vec3 newTarget) {
  _targetPosition = newTarget;
  // The transform is emptied because it would take precedence over the point.
  return SetTarget(Ref<Transform>());
}

MotionHelper& MotionHelper::SetDirection(Vec2 direction, bool isFlipped) {
  const Vec2 from = Vec2(GetTransform().Position()) + castPosition;
  const RaycastHit2D wall = Physics2D::Raycast(from, direction, raycastDistance, wallLayerMask);
  if (!wall) return *this;
  SetTarget(ToVec3(wall.point));
  return isFlipped ? FlipToTarget(_targetPosition) : *this;
}

MotionHelper& MotionHelper::FlipToTarget(Vec3 target) {
  if (!rotatorTransform) return *this;
  const Vec3 scale = rotatorTransform->LocalScale();
  rotatorTransform->SetLocalScale({Math::Normalized(target - rotatorTransform->Position()).x, scale.y, scale.z});
  return *this;
}

MotionHelper& MotionHelper::RotateToDirection(Vec2 direction) {
  // A zero direction has no angle, so the rotation stays.
  if (direction != Vec2(0)) rotatorTransform->SetRotation(Towards(direction));
  return *this;
}

// Resuming clears all three freezes whatever `freezeOption` says, and pausing also releases those
// it does not name.
MotionHelper& MotionHelper::Pause(bool isResume, BodyConstraints freezeOption) {
  _rigidbody2D->freezeX = !isResume && HasFlag(freezeOption, BodyConstraints::FreezePositionX);
  _rigidbody2D->freezeY = !isResume && HasFlag(freezeOption, BodyConstraints::FreezePositionY);
  _rigidbody2D->freezeRotation = !isResume && HasFlag(freezeOption, BodyConstraints::FreezeRotation);
  return *this;
}

// Also ends a running `LookAtTarget`. A stored point survives and remains the goal unless
// `ResetTargetPosition` clears it.
MotionHelper& MotionHelper::ResetValue() {
  _isRotated = false;
  return SetTarget(Ref<Transform>());
}

MotionHelper& MotionHelper::ResetTargetPosition() {
  _targetPosition = Vec3(0);
  return *this;
}

Task<> MotionHelper::LookAtTarget(Ref<IAgent> target, CancelToken token) {
  for (_isRotated = true; _isRotated && target && !token.IsCancelled();) {
    GetTransform().SetRotation(Towards(Vec2(target->MidPosition() - GetTransform().Position())));
    co_await NextFrame(token | DestroyToken());
  }
}

void MotionHelper::OnPhysicsStep() {
  _destination = _targetTransform ? _targetTransform->Position() : _targetPosition;
  // Returns before the velocity is touched, so the body keeps the one it had.
  if (Math::SqrLength(_destination) < 1e-10f) return;
  if (_isChangeTarget && Arrive()) return OnReachedDestinationSubject(Owner());
  _rigidbody2D->velocity = Math::Normalized(Vec2(_destination) - _rigidbody2D->Position()) * _speed;
}

bool MotionHelper::Arrive() {
  const Vec2 gap = glm::abs(Vec2(_destination) - _rigidbody2D->Position());
  // Both axes must be close enough: a gap of (0.4, 0.6) against 0.5 still counts as travelling.
  _isChangeTarget = gap.x > minimumDistance || gap.y > minimumDistance;
  // On the way this resumes the body at each step, which also undoes a `Pause` made from
  // elsewhere.
  Pause(_isChangeTarget, BodyConstraints::FreezePosition);
  return !_isChangeTarget;
}
