#pragma once

#include "platform/math/vector.h"

class BoxCollider2D;
class Transform;

/// An upright rectangle by its four edges, all of which are inside.
struct Bound2D {
  static const Bound2D zero;

  void Set(float xLow, float xHigh, float yLow, float yHigh) { *this = {xLow, xHigh, yLow, yHigh}; }
  void Copy(const Bound2D& bounds) { *this = bounds; }
  float Width() const { return XHigh - XLow; }
  float Height() const { return YHigh - YLow; }
  float CenterX() const { return (XLow + XHigh) / 2; }
  Vec2 Center() const { return {CenterX(), (YLow + YHigh) / 2}; }
  bool Contains(Vec3 position) const {
    return position.x >= XLow && position.x <= XHigh && position.y >= YLow && position.y <= YHigh;
  }
  /// Moves the transform to the nearest point inside.
  void BoundMap(Transform& transform) const;

  float XLow = 0;
  float XHigh = 0;
  float YLow = 0;
  float YHigh = 0;
};

inline constexpr Bound2D Bound2D::zero{};

namespace ColliderExtensions {
/// In the world. Null is logged, and gives `zero`.
Bound2D ToBound2D(const BoxCollider2D* collider);
}  // namespace ColliderExtensions
