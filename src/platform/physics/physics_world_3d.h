#pragma once

#include <vector>

#include "platform/core/object.h"
#include "platform/physics/collider_3d.h"
#include "platform/physics/touch_tracker.h"

/// Keeps the 3D colliders and bodies that are switched on. It steps between `Physics2D::BeforeStep` and `AfterStep`,
/// so those serve both worlds.
class PhysicsWorld3D : public Object {
 public:
  static PhysicsWorld3D& Get();

  void Add(Collider3D& collider);
  void Remove(Collider3D& collider);
  void Add(Rigidbody3D& body) { bodies.push_back(&body); }
  void Remove(Rigidbody3D& body) { std::erase(bodies, &body); }
  const std::vector<Collider3D*>& Colliders() const { return colliders; }

  void Step();

  TouchTracker<Collider3D> touches;

 private:
  void Slide(Rigidbody3D& body, Vec3 motion);
  void FindTouch(Collider3D& a, Collider3D& b);

  std::vector<Collider3D*> colliders;
  std::vector<Rigidbody3D*> bodies;
  uint64_t lastSerial = 0;
};
