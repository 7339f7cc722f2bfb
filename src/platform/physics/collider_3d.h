#pragma once

#include "platform/math/rect.h"
#include "platform/physics/collider_base.h"
#include "platform/physics/rounded_box.h"
#include "platform/physics/touch_events.h"

class Rigidbody3D;

/// A solid or a trigger in the 3D world, which the 2D world knows nothing of.
class Collider3D : public ColliderBase, public TouchEvents<Collider3D> {
 public:
  Vec3 center{0};

  /// The nearest on or above its object, or null.
  Rigidbody3D* AttachedRigidbody() const;
  Vec3 GetPointVelocity(Vec3 point) const;
  RoundedBox WorldShape() const;
  Bounds GetBounds() const;

  bool IsInPlay() const override { return serial != 0; }
  const SceneObject& Carrier() const override;

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class PhysicsWorld3D;

  /// Its shape at this scale, with no place or turn.
  virtual RoundedBox Scaled(Vec3 scale) const = 0;

  FIELDS(Collider3D, center)
};

using Collision3D = Collision<Collider3D>;

/// A box around `center`.
class BoxCollider3D : public Collider3D {
 public:
  Vec3 size{1};

 private:
  RoundedBox Scaled(Vec3 scale) const override;

  FIELDS(BoxCollider3D, size)
};

/// Stays round under an uneven scale, of which it takes the largest.
class SphereCollider3D : public Collider3D {
 public:
  float radius = 0.5f;

 private:
  RoundedBox Scaled(Vec3 scale) const override;

  FIELDS(SphereCollider3D, radius)
};

/// Stands along its object's y axis. `height` includes the round ends.
class CapsuleCollider3D : public Collider3D {
 public:
  float radius = 0.5f;
  float height = 2;

 private:
  RoundedBox Scaled(Vec3 scale) const override;

  FIELDS(CapsuleCollider3D, radius, height)
};
