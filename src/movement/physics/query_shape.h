#pragma once

#include <optional>

#include "platform/math/vector.h"

/// A shape to cast or to test for overlaps, before it is known in which dimension. The 2D world drops the depth.
struct QueryShape {
  static QueryShape Sphere(Vec3 center, float radius) { return {center, center, radius}; }
  static QueryShape Point(Vec3 point) { return Sphere(point, 0); }
  /// Around the line between the centres of its two ends.
  static QueryShape Capsule(Vec3 bottom, Vec3 top, float radius) { return {bottom, top, radius}; }
  static QueryShape Box(Vec3 center, Vec3 size, Quat rotation) { return {center, center, 0, size, rotation}; }

  Vec3 bottom{0};
  Vec3 top{0};
  float radius = 0;
  std::optional<Vec3> boxSize;
  Quat rotation;
};
