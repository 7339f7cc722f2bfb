#pragma once

#include <vector>

#include "movement/physics/contact.h"
#include "movement/physics/hit_info.h"
#include "movement/physics/query_shape.h"
#include "platform/physics/query_filter.h"
#include "platform/scene/component.h"

/// A body's senses, in either dimension: casts that leave out its own colliders, and lists of what it touches.
class PhysicsComponent : public Component {
 public:
  /// Of the dimension of the object's rigid body; empty when it has none.
  static Ref<PhysicsComponent> CreateInstance(SceneObject& object);

  /// The layers that its object's layer meets just now.
  LayerMask GetCollisionLayerMask() const;
  LayerMask CollisionLayerMask() const { return GetCollisionLayerMask(); }

  /// Between each of `Colliders` and the other collider, or every collider of the other object.
  void IgnoreCollision(ColliderBase& other, bool ignore);
  void IgnoreCollision(const HitInfo& hitInfo, bool ignore);
  void IgnoreCollision(const Transform& other, bool ignore);
  /// For every object on its layer.
  void IgnoreLayerCollision(int layer, bool ignore);
  void IgnoreLayerMaskCollision(LayerMask layers, bool ignore);

  /// Each gives the closest hit that the filter lets through, or an empty one. What the shape starts inside of is
  /// passed over.
  HitInfo Cast(const QueryShape& shape, Vec3 displacement, const HitInfoFilter& filter);
  HitInfo Raycast(Vec3 origin, Vec3 displacement, const HitInfoFilter& filter) {
    return Cast(QueryShape::Point(origin), displacement, filter);
  }
  HitInfo SphereCast(Vec3 center, float radius, Vec3 displacement, const HitInfoFilter& filter) {
    return Cast(QueryShape::Sphere(center, radius), displacement, filter);
  }
  HitInfo CapsuleCast(Vec3 bottom, Vec3 top, float radius, Vec3 displacement, const HitInfoFilter& filter) {
    return Cast(QueryShape::Capsule(bottom, top, radius), displacement, filter);
  }
  HitInfo BoxCast(Vec3 center, Vec3 size, Quat rotation, Vec3 displacement, const HitInfoFilter& filter) {
    return Cast(QueryShape::Box(center, size, rotation), displacement, filter);
  }
  /// The very first thing on the ray, by the filter's layers and triggers alone.
  HitInfo SimpleRaycast(Vec3 origin, Vec3 displacement, const HitInfoFilter& filter);
  /// Leaves every hit in `HitsBuffer`, by the filter's layers and triggers alone, and counts them.
  int BoxCastAll(Vec3 center, Vec3 size, Quat rotation, Vec3 displacement, const HitInfoFilter& filter);

  bool OverlapSphere(Vec3 center, float radius, const HitInfoFilter& filter) {
    return Overlap(QueryShape::Sphere(center, radius), filter);
  }
  bool OverlapCapsule(Vec3 bottom, Vec3 top, float radius, const HitInfoFilter& filter) {
    return Overlap(QueryShape::Capsule(bottom, top, radius), filter);
  }

  void ClearContacts() { Contacts.clear(); }
  /// Adds a trigger of this size that feels for `Triggers` and that nothing else notices.
  virtual ColliderBase& AddFeeler(Vec3 center, float radius) = 0;

  void OnCreate() override;
  void OnEnable() override;

  std::vector<HitInfo> HitsBuffer;  // of the last cast, nearest first
  std::vector<Contact> Contacts;    // since `ClearContacts`
  std::vector<Trigger> Triggers;
  std::vector<Ref<ColliderBase>> Colliders;  // of the object and its children

 protected:
  virtual void FillHitsBuffer(const QueryShape& shape, Vec3 displacement, QueryFilter filter) = 0;
  virtual bool Overlap(const QueryShape& shape, const HitInfoFilter& filter) = 0;
  /// Whether an overlapping collider counts.
  bool FilterOverlaps(ColliderBase& other, const HitInfoFilter& filter);
  void NoteTrigger(ColliderBase& other);
  void ForgetTrigger(ColliderBase& other) { std::erase(Triggers, &other); }

  /// For the step in which the body changes its type, whose contacts are those of the old one.
  bool ignoreCollisionMessages = false;

 private:
  HitInfo GetClosestHit(const HitInfoFilter& filter);
};
