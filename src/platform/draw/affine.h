#pragma once

#include <cmath>

#include "platform/math/vector.h"

/// A 2D transform: where the unit axes and the origin end up. `a * b` applies `b` first.
struct Affine {
  Vec2 xAxis{1, 0};
  Vec2 yAxis{0, 1};
  Vec2 origin{0, 0};

  static Affine Translation(Vec2 offset) { return {{1, 0}, {0, 1}, offset}; }
  static Affine Scaling(Vec2 scale) { return {{scale.x, 0}, {0, scale.y}, {0, 0}}; }
  /// Scales, turns counter-clockwise, then moves.
  static Affine Of(Vec2 position, float degrees, Vec2 scale = {1, 1}) {
    const float cos = std::cos(glm::radians(degrees)), sin = std::sin(glm::radians(degrees));
    return {Vec2(cos, sin) * scale.x, Vec2(-sin, cos) * scale.y, position};
  }

  Vec2 Direction(Vec2 v) const { return {xAxis.x * v.x + yAxis.x * v.y, xAxis.y * v.x + yAxis.y * v.y}; }
  Vec2 operator*(Vec2 p) const {
    return {xAxis.x * p.x + yAxis.x * p.y + origin.x, xAxis.y * p.x + yAxis.y * p.y + origin.y};
  }
  Affine operator*(const Affine& first) const {
    return {Direction(first.xAxis), Direction(first.yAxis), *this * first.origin};
  }

  float Determinant() const { return xAxis.x * yAxis.y - xAxis.y * yAxis.x; }
  /// How much each local axis is stretched.
  Vec2 Stretch() const { return {std::hypot(xAxis.x, xAxis.y), std::hypot(yAxis.x, yAxis.y)}; }
  /// Not finite when the transform flattens the plane.
  Affine Inverse() const {
    const float determinant = Determinant();
    Affine inverse{Vec2(yAxis.y, -xAxis.y) / determinant, Vec2(-yAxis.x, xAxis.x) / determinant};
    inverse.origin = -inverse.Direction(origin);
    return inverse;
  }
};
