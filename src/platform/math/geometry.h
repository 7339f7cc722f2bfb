#pragma once

#include <concepts>

#include "platform/math/scalar.h"
#include "platform/math/vector.h"

/// Vector and rotation arithmetic that stays finite for zero-length input, where glm's would give NaN.
/// Angles are in degrees, and a positive turn about z is anticlockwise.
namespace Math {

template <class T>
concept Vector = std::same_as<T, Vec2> || std::same_as<T, Vec3>;

/// A vector no longer than this has no direction.
inline constexpr float kTinyLength = 1e-5f;

template <Vector V>
float SqrLength(V vector) {
  return glm::dot(vector, vector);
}

/// The unit vector, or zero for a vector without direction.
template <Vector V>
V Normalized(V vector) {
  const float length = glm::length(vector);
  return length > kTinyLength ? vector / length : V(0);
}

/// Closer together than kTinyLength.
template <Vector V>
bool Approximately(V a, V b) {
  return SqrLength(a - b) < kTinyLength * kTinyLength;
}

template <Vector V>
V LerpUnclamped(V from, V to, float t) {
  return from + (to - from) * t;
}

template <Vector V>
V Lerp(V from, V to, float t) {
  return LerpUnclamped(from, to, Clamp01(t));
}

template <Vector V>
V ClampLength(V vector, float maxLength) {
  return SqrLength(vector) > maxLength * maxLength ? vector * (maxLength / glm::length(vector)) : vector;
}

/// Steps towards `target` by at most `maxDistance`, and never past it.
template <Vector V>
V MoveTowards(V current, V target, float maxDistance) {
  const float distance = glm::distance(current, target);
  if (distance == 0 || distance <= maxDistance) return target;
  return current + (target - current) / distance * maxDistance;
}

/// The share of `vector` along `axis`, which may have any length.
template <Vector V>
V Project(V vector, V axis) {
  const float sqrLength = SqrLength(axis);
  return sqrLength > 0 ? axis * glm::dot(vector, axis) / sqrLength : V(0);
}

/// `vector` without its share along `normal`.
template <Vector V>
V ProjectOnPlane(V vector, V normal) {
  return vector - Project(vector, normal);
}

/// The angle between two directions, in [0, 180]; 0 when either is zero.
template <Vector V>
float Angle(V from, V to) {
  const float lengths = std::sqrt(SqrLength(from) * SqrLength(to));
  return lengths < 1e-15f ? 0 : std::acos(Clamp(glm::dot(from, to) / lengths, -1, 1)) * kRadToDeg;
}

/// The turn that takes one direction to another, in [-180, 180].
float SignedAngle(Vec2 from, Vec2 to);
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis);

/// The angle of a direction from the x axis, and back.
float AngleOf(Vec2 direction);
Vec2 DirectionAt(float degrees);

Vec2 Rotate(Vec2 vector, float degrees);

/// `vector` after a quarter turn anticlockwise.
inline Vec2 Perpendicular(Vec2 vector) { return {-vector.y, vector.x}; }
inline float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

/// See the scalar form.
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float maxSpeed, float deltaTime);
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float maxSpeed, float deltaTime);

Quat AngleAxis(float degrees, Vec3 axis);

/// The shortest rotation that takes one direction to another. Opposite directions in the xy plane turn about z.
Quat FromToRotation(Vec3 from, Vec3 to);

/// The rotation that points z along `forward`, with y as near to `up` as it can be.
Quat LookRotation(Vec3 forward, Vec3 up = Vec3(0, 1, 0));

/// The angle between two rotations, in [0, 180].
float Angle(Quat from, Quat to);

/// Blends along the shortest arc, with `t` clamped to [0, 1].
Quat Slerp(Quat from, Quat to, float t);
Quat RotateTowards(Quat current, Quat target, float maxDegrees);

}  // namespace Math
