#pragma once

#include <vector>

#include "platform/core/event.h"
#include "platform/math/vector.h"

/// One place where two solid colliders touch.
struct ContactPoint {
  Vec3 point{0};
  Vec3 normal{0};         // away from the other collider
  Vec3 pointVelocity{0};  // of the other collider, at that place
};

/// Two solid colliders in contact, as one of them sees it.
template <class ColliderType>
struct Collision {
  ColliderType& own;
  ColliderType& other;
  Vec3 relativeVelocity{0};            // of the other collider, before the two acted on each other
  std::vector<ContactPoint> contacts;  // none on exit
};

/// What a collider, or a whole object, is told about the things it touches. A touch enters in its first physics step
/// and stays in each later one. Trigger handlers get the other collider.
template <class ColliderType>
struct TouchEvents {
  Event<ColliderType&> OnTriggerEnter;
  Event<ColliderType&> OnTriggerStay;
  Event<ColliderType&> OnTriggerExit;
  Event<const Collision<ColliderType>&> OnCollisionEnter;
  Event<const Collision<ColliderType>&> OnCollisionStay;
  Event<const Collision<ColliderType>&> OnCollisionExit;
};
