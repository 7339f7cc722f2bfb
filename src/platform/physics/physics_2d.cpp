/*
 * Offers the queries, events and refresh of the one `PhysicsWorld2D` as free functions. The casts
 * funnel into the `CastAll` that fills a caller's list: a ray is a circle of radius 0, and a line
 * is a ray between two points. The overlap helpers build their shape and go through `Overlap` in
 * the same way.
 */
#include "platform/physics/physics_2d.h"

#include "platform/physics/physics_world_2d.h"

namespace Physics2D {

RaycastHit2D Raycast(Vec2 origin, Vec2 direction, float distance, QueryFilter filter) {
  return Cast(ConvexShape::Circle(origin, 0), direction, distance, filter);
}

Hits RaycastAll(Vec2 origin, Vec2 direction, float distance, QueryFilter filter, size_t limit) {
  return CastAll(ConvexShape::Circle(origin, 0), direction, distance, filter, limit);
}

RaycastHit2D Linecast(Vec2 from, Vec2 to, QueryFilter filter) {
  // The length is passed separately, since the direction is not a unit vector.
  return Raycast(from, to - from, glm::distance(from, to), filter);
}

RaycastHit2D Cast(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter) {
  // Hits come nearest first, so a limit of 1 leaves the one wanted.
  const Hits hits = CastAll(shape, direction, distance, filter, 1);
  return hits.empty() ? RaycastHit2D{} : hits.front();
}

Hits CastAll(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter, size_t limit) {
  Hits hits;
  CastAll(shape, direction, distance, filter, hits);
  // Without the minimum, `resize` would pad a short list with blank hits. The limit trims finished
  // results and does not shorten the search.
  hits.resize(std::min(hits.size(), limit));
  return hits;
}

void CastAll(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter, Hits& hits) {
  PhysicsWorld2D::Get().Cast(shape, direction, distance, filter, hits);
}

Colliders Overlap(const ConvexShape& shape, QueryFilter filter, size_t limit) {
  return PhysicsWorld2D::Get().Overlap(shape, filter, limit);
}

Colliders OverlapCircle(Vec2 center, float radius, QueryFilter filter, size_t limit) {
  return Overlap(ConvexShape::Circle(center, radius), filter, limit);
}

Colliders OverlapBox(Vec2 center, Vec2 size, float degrees, QueryFilter filter, size_t limit) {
  return Overlap(ConvexShape::Box(center, size, degrees), filter, limit);
}

TouchEvents<Collider2D>& TouchesOf(SceneObject& object) { return PhysicsWorld2D::Get().touches.EventsOf(object); }

Event<>& BeforeStep() { return PhysicsWorld2D::Get().beforeStep; }

Event<>& AfterStep() { return PhysicsWorld2D::Get().afterStep; }

void SyncTransforms() { PhysicsWorld2D::Get().RefreshAll(); }

}  // namespace Physics2D
