/*
 * Gives a character the capsule collider and rigid body that fit its size, of the 2D or 3D kind
 * according to `is2D`. The getters make each part on first request and keep it, so it doesn't
 * matter whether another component or `OnCreate` asks first. `OnCreate` then ensures that both
 * exist and passes on the mass.
 */
#include "movement/body/character_body.h"

#include "movement/body/character_actor.h"
#include "movement/physics/collider_shapes.h"
#include "movement/physics/rigidbody_component_2d.h"
#include "movement/physics/rigidbody_component_3d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(CharacterBody)

Vec3 CharacterBody::GetMidPosition() const { return GetTransform().Position() + Vec3(0, bodySize.y / 2, 0); }

RigidbodyComponent& CharacterBody::GetRigidbodyComponent() const {
  if (!rigidbodyComponent && is2D) rigidbodyComponent = Owner().GetOrAddComponent<RigidbodyComponent2D>();
  if (!rigidbodyComponent) rigidbodyComponent = Owner().GetOrAddComponent<RigidbodyComponent3D>();
  return *rigidbodyComponent;
}

ColliderComponent& CharacterBody::GetColliderComponent() const {
  if (!colliderComponent) {
    if (is2D) colliderComponent = Owner().GetOrAddComponent<CapsuleColliderComponent2D>();
    if (!is2D) colliderComponent = Owner().GetOrAddComponent<CapsuleColliderComponent3D>();
    // The default size of 1 by 2 gives a depth of 1 and lifts the centre by 1, which puts the foot
    // at the origin.
    colliderComponent->SetSize({bodySize, bodySize.x});
    colliderComponent->SetOffset({0, bodySize.y / 2, 0});
  }
  return *colliderComponent;
}

void CharacterBody::OnBind() {
  if (!characterActor) characterActor = GetComponent<CharacterActor>();
}

void CharacterBody::OnCreate() {
  GetColliderComponent();
  GetRigidbodyComponent().SetMass(mass);
}

void CharacterBody::AfterLoad() const {
  // A square body passes. Height needs no test of its own, since it can't be less than a positive
  // width.
  if (bodySize.x <= 0 || bodySize.x > bodySize.y)
    throw JsonError("bodySize needs a width above 0, and a height no less");
}
