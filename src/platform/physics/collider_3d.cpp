/*
 * Describes each 3D collider as a rounded box in the world, worked out at each call instead of
 * stored. WorldShape takes the scaled shape from the subclass, then sets its place and turn, and
 * GetBounds builds on that. The body is also looked up each time, so a change of parent counts at
 * once.
 */
#include "platform/physics/collider_3d.h"

#include "platform/physics/physics_world_3d.h"
#include "platform/physics/rigidbody_3d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(BoxCollider3D)
REGISTER_COMPONENT(SphereCollider3D)
REGISTER_COMPONENT(CapsuleCollider3D)

Rigidbody3D* Collider3D::AttachedRigidbody() const { return GetComponentInParent<Rigidbody3D>().Get(); }

Vec3 Collider3D::GetPointVelocity(Vec3 point) const {
  const Rigidbody3D* body = AttachedRigidbody();
  return body ? body->GetPointVelocity(point) : Vec3(0);
}

RoundedBox Collider3D::WorldShape() const {
  const Transform& transform = GetTransform();
  // The absolute scale keeps sizes positive under mirroring; the center below goes through the
  // full transform instead.
  RoundedBox shape = Scaled(glm::abs(transform.WorldScale()));
  shape.center = transform.TransformPoint(center);
  shape.rotation = transform.Rotation();
  // Moves the shape by as much as the body differs from its transform: a body at 5 shown at 4.8
  // shifts it by 0.2.
  if (const Rigidbody3D* body = AttachedRigidbody()) shape.center += body->Position() - body->GetTransform().Position();
  return shape;
}

Bounds Collider3D::GetBounds() const {
  const RoundedBox shape = WorldShape();
  return {shape.center, shape.BoundsSize()};
}

const SceneObject& Collider3D::Carrier() const {
  const Rigidbody3D* body = AttachedRigidbody();
  return body ? body->Owner() : Owner();
}

void Collider3D::OnEnable() { PhysicsWorld3D::Get().Add(*this); }

void Collider3D::OnDisable() { PhysicsWorld3D::Get().Remove(*this); }

RoundedBox BoxCollider3D::Scaled(Vec3 scale) const { return RoundedBox::Box(Vec3(0), size * scale); }

RoundedBox SphereCollider3D::Scaled(Vec3 scale) const {
  return RoundedBox::Sphere(Vec3(0), radius * std::max({scale.x, scale.y, scale.z}));
}

RoundedBox CapsuleCollider3D::Scaled(Vec3 scale) const {
  const float scaledRadius = radius * std::max(scale.x, scale.z);
  // The core reaches this far each way and the radius is added around it. Height 2 and radius 0.5
  // give a core of 0.5, so 1 each way in all. At an x scale of 3 the radius is 1.5, the core is
  // held at 0, and a sphere remains.
  return {.halfSize = {0, std::max(height * scale.y / 2 - scaledRadius, 0.0f), 0}, .radius = scaledRadius};
}
