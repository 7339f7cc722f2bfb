#pragma once

#include "platform/core/ref.h"
#include "platform/math/scalar.h"
#include "platform/math/vector.h"
#include "platform/physics/layer_mask.h"

class Collider2D;
class Collider3D;
class ColliderBase;
class Rigidbody2D;
class Rigidbody3D;
class Transform;
struct RaycastHit2D;
struct RaycastHit3D;

/// What a character's cast met, in either dimension.
struct HitInfo {
  HitInfo() = default;
  HitInfo(const RaycastHit2D& met, Vec3 castDirection);
  HitInfo(const RaycastHit3D& met, Vec3 castDirection);

  bool Is2D() const { return static_cast<bool>(collider2D); }
  bool IsRigidbody() const { return rigidbody2D || rigidbody3D; }
  bool IsKinematicRigidbody() const;
  bool IsDynamicRigidbody() const;
  /// Whichever of the two it has.
  Ref<ColliderBase> AnyCollider() const;

  Vec3 normal{0};
  Vec3 point{0};
  Vec3 direction{0};
  float distance = 0;
  bool hit = false;
  Ref<Transform> transform;
  Ref<Collider2D> collider2D;
  Ref<Collider3D> collider3D;
  Ref<Rigidbody2D> rigidbody2D;
  Ref<Rigidbody3D> rigidbody3D;
  int layer = 0;
};

/// Which hits count.
struct HitInfoFilter {
  LayerMask collisionLayerMask;
  bool ignoreRigidbodies = false;
  bool ignoreTriggers = true;
  /// Colliders on these layers are reported like any other, and from then on no longer block the one who asked.
  LayerMask ignorePhysicsLayerMask;
  float minimumDistance = 0;
  float maximumDistance = Math::kInfinity;
};
