#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "platform/math/rect.h"
#include "platform/math/vector.h"

/// A convex outline grown by a radius. Every collider and every query is made of these: a circle is one point with a
/// radius, a capsule two, a box four without one.
struct ConvexShape {
  static constexpr int kMaxPoints = 8;

  std::array<Vec2, kMaxPoints> points{};  // anticlockwise
  int count = 1;
  float radius = 0;

  static ConvexShape Circle(Vec2 center, float radius);
  /// Around the line between the centres of its two ends.
  static ConvexShape Capsule(Vec2 from, Vec2 to, float radius);
  static ConvexShape Box(Vec2 center, Vec2 size, float degrees = 0);
  /// From the corners of a convex outline in either winding. An outline without area becomes a line or a point.
  static ConvexShape Polygon(std::span<const Vec2> corners);

  std::span<const Vec2> Points() const { return {points.data(), static_cast<size_t>(count)}; }
  Rect GetBounds() const;
  ConvexShape Moved(Vec2 offset) const;
  ConvexShape Grown(float margin) const;

  friend bool operator==(const ConvexShape&, const ConvexShape&) = default;
};

/// How far one shape is from another.
struct Separation {
  float distance = 0;  // negative by the depth of an overlap
  Vec2 normal{0};      // the way the first shape gets away from the second
  Vec2 point{0};       // on the surface of the second
};

/// Where a moving shape first touches another.
struct Impact {
  float distance = 0;
  Vec2 normal{0};  // of the surface that was met
  Vec2 point{0};
};

/// Exact tests between shapes. Box2D's own are good to its slop of 0.005, which is as large as the margins that
/// characters keep from walls and use to tell a ledge from a floor.
namespace Shapes {

Separation Separate(const ConvexShape& shape, const ConvexShape& other);

/// `direction` is a unit vector. Shapes that touch from the start meet at distance 0, facing against the motion.
std::optional<Impact> Sweep(const ConvexShape& moving, Vec2 direction, float maxDistance, const ConvexShape& target);

/// Cuts an outline that does not cross itself into pieces that `ConvexShape::Polygon` accepts.
std::vector<std::vector<Vec2>> CutIntoConvexPieces(std::vector<Vec2> outline);

}  // namespace Shapes
