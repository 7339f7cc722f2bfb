/*
 * Picks random points from the rectangle of a collider's bounds, not from its exact shape.
 */
#include "foundation/helpers/collider_2d_extensions.h"

#include "platform/math/random.h"
#include "platform/physics/collider_2d.h"

namespace Collider2DExtensions {

Vec2 GetRandomPointInBounds(Collider2D& boxCollider) {
  const Rect area = boxCollider.GetBounds().ToRect();
  return {Random::Range(area.x, area.XMax()), Random::Range(area.y, area.YMax())};
}

Vec2 GetRandomTopPointInBounds(Collider2D& boxCollider, float offset) {
  const Rect area = boxCollider.GetBounds().ToRect();
  // With x from 0 to 10 and an offset of 2, the point falls between 2 and 8.
  return {Random::Range(area.x + offset, area.XMax() - offset), area.YMax()};
}

}  // namespace Collider2DExtensions
