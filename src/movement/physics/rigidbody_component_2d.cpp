/*
 * Implements the parts of the 2D wrapper that need more than one call to the body: finding it,
 * translating its three freeze flags to and from `RigidbodyConstraints`, and sweeping its
 * colliders along a path.
 */
#include "movement/physics/rigidbody_component_2d.h"

#include "platform/math/geometry.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(RigidbodyComponent2D)

using enum RigidbodyConstraints;

// Looks the body up when the cached reference is empty, so the other methods can use the result
// without a null check.
Rigidbody2D& RigidbodyComponent2D::Rigidbody() const {
  if (!rigidbody) rigidbody = Owner().GetOrAddComponent<Rigidbody2D>();
  return *rigidbody;
}

RigidbodyConstraints RigidbodyComponent2D::Constraints() const {
  const Rigidbody2D& body = Rigidbody();
  // Two frozen axes are reported as a named value, because `SetConstraints` compares with named
  // values and doesn't test bits.
  if (body.freezeX && body.freezeY) return body.freezeRotation ? FreezeAll : FreezePosition;
  return (body.freezeX ? FreezePositionX : None) | (body.freezeY ? FreezePositionY : None) |
         (body.freezeRotation ? FreezeRotationZ : None);
}

// Overwrites all three flags, so earlier constraints don't add up with the new ones.
void RigidbodyComponent2D::SetConstraints(RigidbodyConstraints constraints) {
  Rigidbody2D& body = Rigidbody();
  const bool pinned = constraints == FreezePosition || constraints == FreezeAll;
  body.freezeX = pinned || constraints == FreezePositionX;
  body.freezeY = pinned || constraints == FreezePositionY;
  body.freezeRotation = constraints == FreezeRotationZ || constraints == FreezeRotation || constraints == FreezeAll;
}

Vec3 RigidbodyComponent2D::Position() const { return {Rigidbody().Position(), GetTransform().Position().z}; }

// Casts each solid collider's shapes separately, shifted by the gap between `position` and where
// the body is now. The strict comparison keeps the earlier hit on a tie, and the result is empty
// when nothing is met.
HitInfo RigidbodyComponent2D::Sweep(Vec3 position, Vec3 direction, float distance) {
  RaycastHit2D first;
  for (Collider2D* own : Rigidbody().Colliders()) {
    if (!own->IsSolid()) continue;
    for (const ConvexShape& shape : own->WorldShapes()) {
      Physics2D::CastAll(shape.Moved(Vec2(position - Position())), Vec2(direction), distance,
                         {own->CollisionMask(), false, false}, sweepBuffer);
      for (const RaycastHit2D& hit : sweepBuffer) {
        // Copied by value, since the next shape's cast reuses the buffer.
        if (own->CanTouch(*hit.collider) && (!first || hit.distance < first.distance)) first = hit;
      }
    }
  }
  return {first, Math::Normalized(direction)};
}
