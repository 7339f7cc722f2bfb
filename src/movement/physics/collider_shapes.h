/*
 * Ties the wrappers to real colliders, with Space choosing 2D or 3D at compile time. The template
 * finds the collider, reads its offset and runs the overlap tests, while each final class
 * translates between its collider's own measures and a full Size. OverlapBody fills
 * FilteredOverlaps and ComputePenetration then walks that list, so a new query replaces the last
 * result. Boxes also override ShapeAround, because the inherited one builds a capsule.
 */
#pragma once

#include "movement/physics/collider_component.h"
#include "movement/physics/physics_utilities.h"

/// The part of a ColliderComponent that is the same for every shape. It adds the collider if the object has none.
template <class Space, class Shape>
class ColliderComponentOf : public ColliderComponent {
 public:
  using Wrapped = Shape;

  Shape& GetCollider() const override {
    // Looked up at the first use and kept, also from const methods, hence the mutable field.
    if (!collider) collider = Owner().template GetOrAddComponent<Shape>();
    return *collider;
  }

  Vec3 Offset() const override {
    if constexpr (Space::kIs2D) {
      return {GetCollider().offset, 0};
    } else {
      return GetCollider().center;
    }
  }
  void SetOffset(Vec3 offset) override {
    if constexpr (Space::kIs2D) {
      GetCollider().offset = Vec2(offset);
    } else {
      GetCollider().center = offset;
    }
  }
  Vec3 BoundsSize() const override { return GetCollider().GetBounds().size; }

  int OverlapBody(Vec3 position, Quat rotation, float bottomOffset) override {
    const Shape& own = GetCollider();
    // The shape may be tested where the body already stands, so its own collider is left out by
    // address.
    const auto isOther = [&](const typename Space::Collider& other) { return &other != &own; };
    return static_cast<int>(PhysicsUtilities<Space>::Overlap(ShapeAt(position, rotation, bottomOffset),
                                                             {own.CollisionMask(), false}, isOther, FilteredOverlaps));
  }

  bool ComputePenetration(Vec3& position, Quat& rotation, const PenetrationDelegate& action) override {
    // This call also fills the list for the loop below; action must not start another overlap
    // query on this component while the loop runs.
    if (OverlapBody(position, rotation, BottomOffset()) == 0) return false;
    for (const auto& other : FilteredOverlaps) {
      // Measured anew for each solid, since action may have moved position or rotation; one push
      // can clear the next overlap as well.
      const Gap3D gap = Space::Separate(ShapeAt(position, rotation, BottomOffset()), *other);
      // A negative distance is depth: -0.05 reaches action as 0.05 along the normal.
      if (gap.distance < 0 && action) action(position, rotation, other->GetTransform(), gap.normal, -gap.distance);
    }
    // True means that something overlapped at the start, even if action was empty.
    return true;
  }

  void OnCreate() override {
    if constexpr (Space::kIs2D) GetCollider().friction = GetCollider().bounciness = 0;
  }

  /// What the last `OverlapBody` found.
  typename PhysicsUtilities<Space>::Overlaps FilteredOverlaps;

 private:
  mutable Ref<Shape> collider;
};

template <class Shape>
using ColliderComponent2D = ColliderComponentOf<Space2D, Shape>;
template <class Shape>
using ColliderComponent3D = ColliderComponentOf<Space3D, Shape>;

/// The shape of every character in the game.
class CapsuleColliderComponent2D final : public ColliderComponent2D<CapsuleCollider2D> {
 public:
  Vec3 Size() const override { return {GetCollider().size, 0}; }
  void SetSize(Vec3 size) override { GetCollider().size = Vec2(size); }
  CapsuleDirection2D Direction() const { return GetCollider().direction; }
  void SetDirection(CapsuleDirection2D direction) { GetCollider().direction = direction; }
};

class BoxColliderComponent2D final : public ColliderComponent2D<BoxCollider2D> {
 public:
  Vec3 Size() const override { return {GetCollider().size, 0}; }
  void SetSize(Vec3 size) override { GetCollider().size = Vec2(size); }

 private:
  QueryShape ShapeAround(Vec3 center, Quat rotation) const override {
    return QueryShape::Box(center, Size(), rotation);
  }
};

class SphereColliderComponent2D final : public ColliderComponent2D<CircleCollider2D> {
 public:
  Vec3 Size() const override { return {Vec2(2 * GetCollider().radius), 0}; }
  // Only the width counts: a size of 1 by 2 gives radius 0.5, and Size then reads 1 by 1.
  void SetSize(Vec3 size) override { GetCollider().radius = size.x / 2; }
};

class CapsuleColliderComponent3D final : public ColliderComponent3D<CapsuleCollider3D> {
 public:
  Vec3 Size() const override { return {2 * GetCollider().radius, GetCollider().height, 2 * GetCollider().radius}; }
  void SetSize(Vec3 size) override {
    // The depth is ignored: 1 by 2 by 3 gives radius 0.5 and height 2, and Size then reads 1 by 2
    // by 1.
    GetCollider().radius = size.x / 2;
    GetCollider().height = size.y;
  }
};

class BoxColliderComponent3D final : public ColliderComponent3D<BoxCollider3D> {
 public:
  Vec3 Size() const override { return GetCollider().size; }
  void SetSize(Vec3 size) override { GetCollider().size = size; }

 private:
  QueryShape ShapeAround(Vec3 center, Quat rotation) const override {
    return QueryShape::Box(center, Size(), rotation);
  }
};

class SphereColliderComponent3D final : public ColliderComponent3D<SphereCollider3D> {
 public:
  Vec3 Size() const override { return Vec3(2 * GetCollider().radius); }
  void SetSize(Vec3 size) override { GetCollider().radius = size.x / 2; }
};
