/*
 * Finds and caches the 3D body, turns it by way of its transform, and sweeps the solid colliders
 * of the object and its children to find the first contact.
 */
#include "movement/physics/rigidbody_component_3d.h"

#include "platform/math/geometry.h"
#include "platform/physics/physics_3d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(RigidbodyComponent3D)

Rigidbody3D& RigidbodyComponent3D::Rigidbody() const {
  if (!rigidbody) rigidbody = Owner().GetOrAddComponent<Rigidbody3D>();
  return *rigidbody;
}

// Goes through the transform, whereas `SetPosition` goes through the body.
void RigidbodyComponent3D::SetRotation(Quat rotation) { GetTransform().SetRotation(rotation); }

HitInfo RigidbodyComponent3D::Sweep(Vec3 position, Vec3 direction, float distance) {
  RaycastHit3D first;
  for (const Ref<Collider3D>& own : GetComponentsInChildren<Collider3D>()) {
    if (!own->IsSolid()) continue;
    RoundedBox shape = own->WorldShape();
    // Moves the shape as if the body already stood at `position`, keeping each collider's offset
    // from it.
    shape.center += position - Position();
    for (const RaycastHit3D& hit :
         Physics3D::CastAll(shape, direction, distance, {own->CollisionMask(), false, false})) {
      if (own->CanTouch(*hit.collider) && (!first || hit.distance < first.distance)) first = hit;
    }
  }
  return {first, Math::Normalized(direction)};
}
