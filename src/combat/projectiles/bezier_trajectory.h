#pragma once

#include <algorithm>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/data/enum.h"
#include "platform/math/vector.h"

class Transform;

ENUM(LinearInterpolatesType, Vector2, Vector3)

/// Curves through `Vec2` or `Vec3` points. `t` is held to the range from 0 to 1.
namespace BezierTrajectory {

template <class Point>
using Interpolation = Point (*)(Point, Point, float);

/// Throws std::bad_cast when the type is not that of the points.
template <class Point>
Interpolation<Point> InterpolateFunc(LinearInterpolatesType linearInterpolatesType) {
  using enum LinearInterpolatesType;
  if (linearInterpolatesType != Vector2 && linearInterpolatesType != Vector3) {
    throw std::out_of_range("linearInterpolatesType");
  }
  if ((linearInterpolatesType == Vector3) != std::is_same_v<Point, Vec3>) throw std::bad_cast();
  return [](Point a, Point b, float t) { return a + (b - a) * std::clamp(t, 0.0f, 1.0f); };
}

template <class Point>
Point Quadratic(Point p0, Point p1, Point p2, float t, Interpolation<Point> lerp) {
  return lerp(lerp(p0, p1, t), lerp(p1, p2, t), t);
}

/// Its control point is the middle of the chord, moved by the offset if the points have three dimensions.
template <class Point>
Point QuadraticAuto(Point p0, Point p2, float t, LinearInterpolatesType linearInterpolatesType, Vec3 controlOffset) {
  const auto lerp = InterpolateFunc<Point>(linearInterpolatesType);
  Point control = lerp(p0, p2, 0.5f);
  if constexpr (std::is_same_v<Point, Vec3>) control += controlOffset;
  return Quadratic(p0, control, p2, t, lerp);
}

template <class Point>
Point Cubic(Point p0, Point p1, Point p2, Point p3, float t, LinearInterpolatesType linearInterpolatesType) {
  const auto lerp = InterpolateFunc<Point>(linearInterpolatesType);
  return lerp(Quadratic(p0, p1, p2, t, lerp), Quadratic(p1, p2, p3, t, lerp), t);
}

}  // namespace BezierTrajectory

namespace BezierTrajectoryExtension {

/// Carries the object along an arc, at `speed` along the chord, and leaves it up to a frame short of `p2`. It also
/// succeeds when it is cancelled or the object goes.
Task<> MoveAsyncBezierCurve(Ref<Transform> transform, Vec3 p0, Vec3 p2, float speed, float height,
                            LinearInterpolatesType linearInterpolatesType, CancelToken tokenCancel);

}  // namespace BezierTrajectoryExtension
