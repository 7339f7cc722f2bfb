#pragma once

#include "platform/core/ref.h"
#include "platform/math/vector.h"
#include "platform/physics/touch_events.h"

class Collider2D;
class Collider3D;
class ColliderBase;
class SceneObject;
class Transform;

/// One point at which a body touches something solid.
struct Contact {
  Contact() = default;
  Contact(bool firstContact, const ContactPoint& at, const Collision<Collider2D>& collision);
  Contact(bool firstContact, const ContactPoint& at, const Collision<Collider3D>& collision);
  Contact(Vec3 point, Vec3 normal, Vec3 pointVelocity, Vec3 relativeVelocity)
      : point(point), normal(normal), relativeVelocity(relativeVelocity), pointVelocity(pointVelocity) {}

  bool firstContact = false;  // from the collision's first step
  Vec3 point{0};
  Vec3 normal{0};
  Ref<Collider2D> collider2D;
  Ref<Collider3D> collider3D;
  bool isRigidbody = false;
  bool isKinematicRigidbody = false;
  Vec3 relativeVelocity{0};
  Vec3 pointVelocity{0};
  Ref<SceneObject> gameObject;
};

/// A trigger that a body is inside of. Two are the same when they are on the same object.
struct Trigger {
  void Set(bool isFirstContact, ColliderBase& collider);

  bool operator==(const Trigger& other) const { return gameObject == other.gameObject; }
  bool operator==(const ColliderBase* collider) const;

  bool firstContact = false;
  Ref<Collider2D> collider2D;
  Ref<Collider3D> collider3D;
  Ref<SceneObject> gameObject;
  Ref<Transform> transform;
  double fixedTime = 0;  // of the step in which it was first touched
};

template <>
struct std::hash<Trigger> {
  size_t operator()(const Trigger& trigger) const { return std::hash<Ref<SceneObject>>()(trigger.gameObject); }
};
