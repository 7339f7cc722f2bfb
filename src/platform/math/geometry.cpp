/*
 * Works out angles, rotations and damped movement. The conversions here take and give degrees and
 * use radians only inside. Directions that define no rotation, such as zero or parallel vectors,
 * get a fallback of their own.
 */
#include "platform/math/geometry.h"

namespace Math {
namespace {

const Quat kNoRotation(1, 0, 0, 0);

}  // namespace

float SignedAngle(Vec2 from, Vec2 to) { return Angle(from, to) * Sign(Cross(from, to)); }

// The axis only decides the sign; the angle is measured directly between the vectors, not in the
// plane across the axis.
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis) {
  return Angle(from, to) * Sign(glm::dot(axis, glm::cross(from, to)));
}

float AngleOf(Vec2 direction) { return std::atan2(direction.y, direction.x) * kRadToDeg; }

Vec2 DirectionAt(float degrees) { return {std::cos(degrees * kDegToRad), std::sin(degrees * kDegToRad)}; }

Vec2 Rotate(Vec2 vector, float degrees) {
  const Vec2 turn = DirectionAt(degrees);
  return vector * turn.x + Perpendicular(vector) * turn.y;
}

Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  Vec3 inPlane(velocity, 0);
  const Vec3 next = SmoothDamp(Vec3(current, 0), Vec3(target, 0), inPlane, smoothTime, maxSpeed, deltaTime);
  velocity = Vec2(inPlane);
  return Vec2(next);
}

Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  // No time has passed, so the velocity is left alone too.
  if (deltaTime <= 0) return current;
  smoothTime = std::max(smoothTime, 0.0001f);
  const float frequency = 2 / smoothTime;
  const float decay = std::exp(-frequency * deltaTime);

  // The spring pulls towards a point no further away than the speed limit allows.
  const Vec3 stretch = ClampLength(current - target, maxSpeed * smoothTime);
  const Vec3 drift = (velocity + frequency * stretch) * deltaTime;
  // A critically damped spring, solved exactly for the step. From 10 to 0 at rest, with a smooth
  // time of 0.2 and a step of 0.1, the decay is 0.368 and the result 7.36.
  const Vec3 next = current - stretch + (stretch + drift) * decay;
  velocity = (velocity - frequency * drift) * decay;

  // Past the target, what is left points the same way as the whole path did. Stopping there
  // prevents a swing back.
  const bool overshot = glm::dot(target - current, next - target) > 0;
  if (!overshot) return next;
  velocity = Vec3(0);
  return target;
}

Quat AngleAxis(float degrees, Vec3 axis) {
  axis = Normalized(axis);
  return axis == Vec3(0) ? kNoRotation : glm::angleAxis(degrees * kDegToRad, axis);
}

Quat FromToRotation(Vec3 from, Vec3 to) {
  from = Normalized(from);
  to = Normalized(to);
  const Vec3 axis = glm::cross(from, to);
  const float sine = glm::length(axis);
  const float cosine = glm::dot(from, to);
  // `atan2` of both stays accurate near 0 and 180 degrees, where an arc cosine would not.
  if (sine > kTinyLength) return glm::angleAxis(std::atan2(sine, cosine), axis / sine);
  if (cosine >= 0) return kNoRotation;
  // Opposite vectors leave the axis open. Z is preferred, so (1, 0, 0) to (-1, 0, 0) turns within
  // the xy plane; y serves when `from` lies along z.
  const Vec3 nearZ = ProjectOnPlane(Vec3(0, 0, 1), from);
  return AngleAxis(180, Approximately(nearZ, Vec3(0)) ? Vec3(0, 1, 0) : nearZ);
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  forward = Normalized(forward);
  const Vec3 right = Normalized(glm::cross(up, forward));
  // `up` is parallel to `forward` and cannot settle the roll.
  if (right == Vec3(0)) return FromToRotation(Vec3(0, 0, 1), forward);
  // The second column is a new up vector, as the given one need not be at right angles to
  // `forward`.
  return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

float Angle(Quat from, Quat to) {
  const Quat between = glm::conjugate(from) * to;
  // A quaternion and its negative are the same rotation; `abs` picks the shorter way, at most 180
  // degrees.
  return 2 * std::atan2(glm::length(Vec3(between.x, between.y, between.z)), std::abs(between.w)) * kRadToDeg;
}

Quat Slerp(Quat from, Quat to, float t) { return glm::normalize(glm::slerp(from, to, Clamp01(t))); }

Quat RotateTowards(Quat current, Quat target, float maxDegrees) {
  const float angle = Angle(current, target);
  // With 90 degrees to go and a limit of 30, this goes a third of the way. For a limit of zero or
  // more, equal rotations return early and never divide by zero.
  return angle <= maxDegrees ? target : Slerp(current, target, maxDegrees / angle);
}

}  // namespace Math
