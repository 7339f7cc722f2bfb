/*
 * Answers 3D queries by testing a shape against each collider of the `PhysicsWorld3D` in turn.
 * Rays, spheres and overlaps are all turned into `CastAll`, which filters, sweeps and sorts, so a
 * change to its rules affects every query here.
 */
#include "platform/physics/physics_3d.h"

#include "platform/math/geometry.h"
#include "platform/physics/physics_world_3d.h"

namespace Physics3D {

RaycastHit3D Raycast(Vec3 origin, Vec3 direction, float distance, QueryFilter filter) {
  const std::vector<RaycastHit3D> hits = SphereCastAll(origin, 0, direction, distance, filter);
  return hits.empty() ? RaycastHit3D{} : hits.front();
}

std::vector<RaycastHit3D> CastAll(const RoundedBox& shape, Vec3 direction, float distance, QueryFilter filter) {
  std::vector<RaycastHit3D> hits;
  for (Collider3D* collider : PhysicsWorld3D::Get().Colliders()) {
    if (!filter.layers.Contains(collider->Layer()) || collider->listensOnly) continue;
    if (collider->isTrigger && !filter.hitsTriggers) continue;
    const auto impact = Shapes::Sweep(shape, Math::Normalized(direction), distance, collider->WorldShape());
    // An impact at distance 0 means that the shapes touched from the start, which counts only if
    // the filter asks for it.
    if (impact && (filter.hitsAtStart || impact->distance > 0)) {
      hits.push_back({collider, impact->point, impact->normal, impact->distance});
    }
  }
  // Stable, so that hits at equal distances keep the order of the world's colliders.
  std::ranges::stable_sort(hits, {}, &RaycastHit3D::distance);
  return hits;
}

std::vector<RaycastHit3D> SphereCastAll(Vec3 origin, float radius, Vec3 direction, float distance, QueryFilter filter) {
  return CastAll(RoundedBox::Sphere(origin, radius), direction, distance, filter);
}

std::vector<Ref<Collider3D>> Overlap(const RoundedBox& shape, QueryFilter filter) {
  // Everything an overlap finds is at distance 0, so `CastAll` would drop it all without this. The
  // filter is a copy, and the caller's stays as it was.
  filter.hitsAtStart = true;
  std::vector<Ref<Collider3D>> colliders;
  for (const RaycastHit3D& hit : CastAll(shape, Vec3(0), 0, filter)) colliders.push_back(hit.collider);
  return colliders;
}

std::vector<Ref<Collider3D>> OverlapSphere(Vec3 center, float radius, QueryFilter filter) {
  return Overlap(RoundedBox::Sphere(center, radius), filter);
}

TouchEvents<Collider3D>& TouchesOf(SceneObject& object) { return PhysicsWorld3D::Get().touches.EventsOf(object); }

}  // namespace Physics3D
