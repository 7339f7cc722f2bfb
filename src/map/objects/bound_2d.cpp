/*
 * Keeps a transform within an upright rectangle, and derives such a rectangle in world space from
 * a box collider.
 */
#include "map/objects/bound_2d.h"

#include "foundation/logging/debug.h"
#include "platform/math/scalar.h"
#include "platform/physics/collider_2d.h"
#include "platform/scene/transform.h"

// Each axis is clamped by itself, and z is kept. With x from -2 to 2, a transform at x = 5 ends at
// x = 2.
void Bound2D::BoundMap(Transform& transform) const {
  const Vec3 position = transform.Position();
  transform.SetPosition({Math::Clamp(position.x, XLow, XHigh), Math::Clamp(position.y, YLow, YHigh), position.z});
}

Bound2D ColliderExtensions::ToBound2D(const BoxCollider2D* collider) {
  if (!collider) {
    Debug::LogError("Collider is null");
    return Bound2D::zero;
  }
  const Transform& transform = collider->GetTransform();
  const Vec3 center = transform.TransformPoint(ToVec3(collider->offset));
  // A size of 4 by 2 at a world scale of 0.5 gives half extents of 1 and 0.5.
  const Vec2 half = collider->size * ToVec2(transform.WorldScale()) / 2.0f;
  return {center.x - half.x, center.x + half.x, center.y - half.y, center.y + half.y};
}
