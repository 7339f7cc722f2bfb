#pragma once

#include <span>
#include <vector>

#include "platform/math/rect.h"
#include "platform/physics/broad_phase.h"
#include "platform/physics/collider_base.h"
#include "platform/physics/convex_shape.h"
#include "platform/physics/touch_events.h"

class Rigidbody2D;

/// The outline by which an object blocks, triggers and is found by queries. It follows its object's position, turn,
/// scale and mirroring, and is carried by the nearest Rigidbody2D on or above its object. Its fields may be changed at
/// any time; see docs/physics.md for when the change is seen.
class Collider2D : public ColliderBase, public TouchEvents<Collider2D> {
 public:
  Vec2 offset{0};
  float friction = 0.4f;
  float bounciness = 0;

  /// Null for a collider that only its transform moves, and while it is switched off.
  Rigidbody2D* AttachedRigidbody() const;
  Vec3 GetPointVelocity(Vec3 point) const;

  /// Its shapes are measured afresh, whether or not it is switched on.
  std::span<const ConvexShape> WorldShapes();
  Bounds GetBounds();
  bool OverlapPoint(Vec2 point);
  Vec2 ClosestPoint(Vec2 point);
  /// The gap to `other`, or the depth of the overlap and the way out of it.
  Separation Distance(Collider2D& other) { return other.DistanceFrom(WorldShapes()); }
  /// `Distance`, as shapes that belong to no collider see this one.
  Separation DistanceFrom(std::span<const ConvexShape> others);

  bool IsInPlay() const override;
  const SceneObject& Carrier() const override;

  void OnEnable() override;
  void OnDisable() override;
  void OnLayerChanged() override;

 protected:
  /// Takes points from the collider's own space, where `offset` is the origin, into the world.
  struct Placement {
    Vec2 origin{0};
    Vec2 xAxis{0};
    Vec2 yAxis{0};

    Vec2 operator()(Vec2 point) const { return origin + xAxis * point.x + yAxis * point.y; }
  };

  virtual void AddShapes(const Placement& place, std::vector<ConvexShape>& to) = 0;

 private:
  friend class PhysicsWorld2D;

  void Measure();

  Ref<Rigidbody2D> body;
  std::vector<ConvexShape> shapes;
  Rect bounds;
  Vec2 motion{0};  // how far its body carried it in the step that is being worked out
  BroadPhase::Proxy proxy;
  int solverIndex = -1;

  FIELDS(Collider2D, offset, friction, bounciness)
};

using Collision2D = Collision<Collider2D>;

/// A rectangle around `offset`.
class BoxCollider2D : public Collider2D {
 public:
  Vec2 size{1};

 private:
  void AddShapes(const Placement& place, std::vector<ConvexShape>& to) override;

  FIELDS(BoxCollider2D, size)
};

/// Stays round under an uneven scale, of which it takes the larger.
class CircleCollider2D : public Collider2D {
 public:
  float radius = 0.5f;

 private:
  void AddShapes(const Placement& place, std::vector<ConvexShape>& to) override;

  FIELDS(CircleCollider2D, radius)
};

ENUM(CapsuleDirection2D, Vertical, Horizontal)

/// A rectangle with two round ends, all within `size`. One that is wider than it is long is a circle.
class CapsuleCollider2D : public Collider2D {
 public:
  Vec2 size{1, 2};
  CapsuleDirection2D direction = CapsuleDirection2D::Vertical;

 private:
  void AddShapes(const Placement& place, std::vector<ConvexShape>& to) override;

  FIELDS(CapsuleCollider2D, size, direction)
};

/// A filled outline, which may be concave but must not cross itself.
class PolygonCollider2D : public Collider2D {
 public:
  std::vector<Vec2> points;

 private:
  void AddShapes(const Placement& place, std::vector<ConvexShape>& to) override;

  std::vector<Vec2> cutFrom;  // `points`, as they were when `pieces` was made
  std::vector<std::vector<Vec2>> pieces;

  FIELDS(PolygonCollider2D, points)
};

/// An open line through `points`, solid from both sides.
class EdgeCollider2D : public Collider2D {
 public:
  std::vector<Vec2> points;

 private:
  void AddShapes(const Placement& place, std::vector<ConvexShape>& to) override;

  FIELDS(EdgeCollider2D, points)
};
