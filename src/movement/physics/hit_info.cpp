/*
 * Flattens a 2D or 3D cast result into one record, so that callers need not know the dimension.
 * The collider's transform, body and layer are copied only for a hit.
 */
#include "movement/physics/hit_info.h"

#include "movement/physics/spaces.h"
#include "platform/scene/transform.h"

HitInfo::HitInfo(const RaycastHit2D& met, Vec3 castDirection)
    : normal(met.normal, 0), direction(castDirection), distance(met.distance), hit(met), collider2D(met.collider) {
  // A miss has no collider to ask, so the lines below must not run.
  if (!hit) return;
  transform = met.collider->GetTransform();
  point = Vec3(met.point, 0);
  rigidbody2D = met.collider->AttachedRigidbody();
  layer = met.collider->Layer();
}

HitInfo::HitInfo(const RaycastHit3D& met, Vec3 castDirection)
    : normal(met.normal),
      point(met.point),
      direction(castDirection),
      distance(met.distance),
      hit(met),
      collider3D(met.collider) {
  if (!hit) return;
  transform = met.collider->GetTransform();
  rigidbody3D = met.collider->AttachedRigidbody();
  layer = met.collider->Layer();
}

bool HitInfo::IsKinematicRigidbody() const { return IsKinematic(rigidbody2D.Get()) || IsKinematic(rigidbody3D.Get()); }

bool HitInfo::IsDynamicRigidbody() const {
  // A 2D body must be of the Dynamic type, so a static one does not count; a 3D body must merely
  // not be kinematic. No body gives false.
  return rigidbody2D ? rigidbody2D->bodyType == BodyType::Dynamic : rigidbody3D && !rigidbody3D->isKinematic;
}

Ref<ColliderBase> HitInfo::AnyCollider() const { return collider2D ? Ref<ColliderBase>(collider2D) : collider3D; }
