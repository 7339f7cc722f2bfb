#pragma once

#include <cmath>

#include "platform/core/task.h"
#include "platform/math/geometry.h"
#include "platform/math/rect.h"
#include "platform/scene/transform.h"

/// Distances, room bounds, aiming and shapes. Angles are in degrees.
namespace MathUtils {

/// Strictly closer than the distance.
inline bool InDistance(Vec2 offset, float distance) { return Math::SqrLength(offset) < distance * distance; }
inline bool InDistance(Vec2 pos1, Vec2 pos2, float distance) { return InDistance(pos2 - pos1, distance); }
inline float DistanceWidth(Vec2 pos1, Vec2 pos2) { return std::abs(pos1.x - pos2.x); }
inline float DistanceHeight(Vec2 pos1, Vec2 pos2) { return std::abs(pos1.y - pos2.y); }

inline float GetMinWidth(const Bounds& bounds) { return bounds.Min().x; }
inline float GetMaxWidth(const Bounds& bounds) { return bounds.Max().x; }
inline float GetMinHeight(const Bounds& bounds) { return bounds.Min().y; }
inline float GetMaxHeight(const Bounds& bounds) { return bounds.Max().y; }
/// Empty bounds mean that a room was never measured, so they are logged as an error.
bool IsEmptyBound(const Bounds& bounds);
bool IsInBound(const Bounds& bounds, Vec3 verifyPosition);
/// Empty bounds leave the position as it is.
Vec2 ClampToBound(Vec2 modifyPosition, const Bounds& bounds);

/// Points the x axis that way, by a turn about z.
void Rotate2DTowardsDirection(Transform& transform, Vec2 direction);
void Rotate2DTowardsTarget(Transform& transform, Vec2 targetPosition);
/// Turns a share of the way in each frame, until it points there or is cancelled.
Task<> SmoothRotate2DTowardsDirection(Ref<Transform> transform, Vec2 direction, float rotateSpeed,
                                      CancelToken cancellationToken = {});
Task<> SmoothRotate2DTowardsTarget(Ref<Transform> transform, Vec2 targetPosition, float rotateSpeed,
                                   CancelToken cancellationToken = {});

inline Vec3 GetForwardDirection(Quat rotation) { return rotation * Vec3(0, 0, 1); }
inline Vec3 GetBackDirection(Quat rotation) { return rotation * Vec3(0, 0, -1); }
inline Vec3 GetUpDirection(Quat rotation) { return rotation * Vec3(0, 1, 0); }
inline Vec3 GetDownDirection(Quat rotation) { return rotation * Vec3(0, -1, 0); }
inline Vec3 GetRightDirection(Quat rotation) { return rotation * Vec3(1, 0, 0); }
inline Vec3 GetLeftDirection(Quat rotation) { return rotation * Vec3(-1, 0, 0); }
/// The rotation that looks along the direction.
inline Quat GetForwardDirection(Vec3 direction) { return Math::LookRotation(direction); }
inline Vec3 RotatePointAroundPivot(Vec3 point, Vec3 pivot, Quat rotation) { return pivot + rotation * (point - pivot); }
inline Vec3 RotatePointAroundPivot(Vec3 point, Vec3 pivot, Vec3 angles) {
  return RotatePointAroundPivot(point, pivot, EulerDegrees(angles));
}
Vec3 NearestPointOnLineSegment(Vec3 lineStart, Vec3 lineEnd, Vec3 subject);
Vec3 NearestPointOnLine(Vec3 lineStart, Vec3 lineDirection, Vec3 subject);

/// The edge counts as inside.
inline bool CircleContains(Vec2 center, float radius, Vec2 point) { return radius >= glm::distance(center, point); }
inline bool SphereContains(Vec3 center, float radius, Vec3 point) { return radius >= glm::distance(center, point); }
bool EllipseContains(Vec2 center, float xRadius, float yRadius, Vec2 point);
bool EllipsoidContains(Vec3 center, float xRadius, float yRadius, float zRadius, Vec3 point);
/// Clockwise from straight up.
Vec2 GetPointOnEllipse(Vec2 center, float xRadius, float yRadius, float angle);
inline Vec2 GetPointOnCircle(Vec2 center, float radius, float angle) {
  return GetPointOnEllipse(center, radius, radius, angle);
}

}  // namespace MathUtils
