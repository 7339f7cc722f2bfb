/*
 * Turns each 2D collider's fields and transform into convex shapes in the world, and answers point
 * and distance queries from them. Measure works out a placement, lets the subclass add its shapes
 * and joins their bounds. The queries go through WorldShapes, which has PhysicsWorld2D refresh the
 * collider first. The carrying body is a stored reference that is not looked up here.
 */
#include "platform/physics/collider_2d.h"

#include "platform/core/log.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_world_2d.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(BoxCollider2D)
REGISTER_COMPONENT(CircleCollider2D)
REGISTER_COMPONENT(CapsuleCollider2D)
REGISTER_COMPONENT(PolygonCollider2D)
REGISTER_COMPONENT(EdgeCollider2D)

Rigidbody2D* Collider2D::AttachedRigidbody() const {
  PhysicsWorld2D::Get().CatchUp();
  return body.Get();
}

Vec3 Collider2D::GetPointVelocity(Vec3 point) const {
  return body ? Vec3(body->GetPointVelocity(Vec2(point)), 0) : Vec3(0);
}

// The span views the collider's own list, which Measure clears, so it should not be kept past the
// next refresh.
std::span<const ConvexShape> Collider2D::WorldShapes() {
  PhysicsWorld2D::Get().Refresh(*this);
  return shapes;
}

Bounds Collider2D::GetBounds() {
  // Called for its effect: `bounds` is brought up to date along with the shapes.
  WorldShapes();
  return {Vec3(bounds.Center(), GetTransform().Position().z), Vec3(bounds.Size(), 0)};
}

// ClosestPoint hands back the point itself when there are no shapes, so that case is ruled out
// separately, after the refresh.
bool Collider2D::OverlapPoint(Vec2 point) { return ClosestPoint(point) == point && !shapes.empty(); }

Vec2 Collider2D::ClosestPoint(Vec2 point) {
  // The point goes in as a circle of radius zero, so the general separation test serves here too.
  const Separation gap = DistanceFrom(std::array{ConvexShape::Circle(point, 0)});
  return gap.distance <= 0 || shapes.empty() ? point : gap.point;
}

Separation Collider2D::DistanceFrom(std::span<const ConvexShape> others) {
  // Without shapes on either side the distance stays infinite.
  Separation nearest{Math::kInfinity};
  for (const ConvexShape& shape : WorldShapes()) {
    for (const ConvexShape& other : others) {
      if (const Separation gap = Shapes::Separate(other, shape); gap.distance < nearest.distance) nearest = gap;
    }
  }
  return nearest;
}

bool Collider2D::IsInPlay() const { return serial != 0 && (!body || body->simulated); }

const SceneObject& Collider2D::Carrier() const { return body ? body->Owner() : Owner(); }

void Collider2D::OnEnable() { PhysicsWorld2D::Get().Add(*this); }

void Collider2D::OnDisable() { PhysicsWorld2D::Get().Remove(*this); }

void Collider2D::OnLayerChanged() { PhysicsWorld2D::Get().Refresh(*this); }

void Collider2D::Measure() {
  const Transform& transform = GetTransform();
  // The axes carry turn, scale and mirroring. The origin then moves with the body: for a body at 5
  // shown at 4.8, a collider shown at 5.8 is placed at 5 + (5.8 - 4.8) = 6.
  Placement place{Vec2(transform.Position()), Vec2(transform.WorldAxes()[0]), Vec2(transform.WorldAxes()[1])};
  // Between steps a transform shows its body a little behind where it is.
  if (body) place.origin = body->Position() + (place.origin - Vec2(body->GetTransform().Position()));
  // The offset goes through the placement, so it turns and scales too: with x axis (0, 2), an
  // offset of (1, 0) moves the origin by (0, 2).
  place.origin = place(offset);

  shapes.clear();
  AddShapes(place, shapes);
  // A collider without shapes still gets an empty rectangle at its origin, so its bounds are never
  // stale.
  bounds = shapes.empty() ? Rect::FromCenter(place.origin, Vec2(0)) : shapes.front().GetBounds();
  for (size_t i = 1; i < shapes.size(); ++i) bounds = bounds.Union(shapes[i].GetBounds());
}

void BoxCollider2D::AddShapes(const Placement& place, std::vector<ConvexShape>& to) {
  const Vec2 half = size / 2.0f;
  to.push_back(
      ConvexShape::Polygon(std::array{place(-half), place({half.x, -half.y}), place(half), place({-half.x, half.y})}));
}

void CircleCollider2D::AddShapes(const Placement& place, std::vector<ConvexShape>& to) {
  // The axes' lengths are the scale: lengths 2 and 3 turn a radius of 0.5 into 1.5.
  const float scale = std::max(glm::length(place.xAxis), glm::length(place.yAxis));
  to.push_back(ConvexShape::Circle(place.origin, radius * scale));
}

void CapsuleCollider2D::AddShapes(const Placement& place, std::vector<ConvexShape>& to) {
  Vec2 across = place.xAxis * size.x;
  Vec2 along = place.yAxis * size.y;
  if (direction == CapsuleDirection2D::Horizontal) std::swap(across, along);
  const float radius = glm::length(across) / 2;
  // The distance from the middle to the centre of a round end. A size of (1, 2) gives radius 0.5
  // and 1 - 0.5 = 0.5, so the whole is 2 long; (3, 2) gives 1 - 1.5, held at 0, and so a circle.
  const Vec2 toEnd = Math::Normalized(along) * std::max(glm::length(along) / 2 - radius, 0.0f);
  to.push_back(ConvexShape::Capsule(place.origin - toEnd, place.origin + toEnd, radius));
}

void PolygonCollider2D::AddShapes(const Placement& place, std::vector<ConvexShape>& to) {
  // The outline is cut again only when its points change; moving the object just places the same
  // pieces anew. `cutFrom` is set before the cut, so an outline that throws leaves no pieces and
  // is not retried at every measuring.
  if (cutFrom != points) {
    cutFrom = points;
    pieces.clear();
    Guarded("a polygon collider", [&] { pieces = Shapes::CutIntoConvexPieces(points); });
  }
  for (const std::vector<Vec2>& piece : pieces) {
    // The transform below writes without a check, so a piece must have at most kMaxPoints corners.
    std::array<Vec2, ConvexShape::kMaxPoints> corners;
    std::ranges::transform(piece, corners.begin(), place);
    to.push_back(ConvexShape::Polygon({corners.data(), piece.size()}));
  }
}

void EdgeCollider2D::AddShapes(const Placement& place, std::vector<ConvexShape>& to) {
  // Each neighbouring pair gives a capsule of radius zero: three points make two, and fewer than
  // two make none.
  for (size_t i = 1; i < points.size(); ++i)
    to.push_back(ConvexShape::Capsule(place(points[i - 1]), place(points[i]), 0));
}
