#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class CharacterActor;
class ColliderComponent;
class RigidbodyComponent;

/// A character's size and mass. It gives its object an upright capsule and a rigid body to match, with the foot at the
/// object's origin.
class CharacterBody : public Component {
 public:
  bool is2D = true;
  Vec2 bodySize{1, 2};  // width and height; no wider than it is tall
  float mass = 50;

  bool Is2D() const { return is2D; }
  Vec2 BodySize() const { return bodySize; }
  float Mass() const { return mass; }
  Vec3 GetMidPosition() const;

  /// Each is made when it is first needed, so that other components can use them in any order.
  RigidbodyComponent& GetRigidbodyComponent() const;
  ColliderComponent& GetColliderComponent() const;

  void OnBind() override;
  void OnCreate() override;

  Ref<CharacterActor> characterActor;

 private:
  void AfterLoad() const;

  mutable Ref<RigidbodyComponent> rigidbodyComponent;
  mutable Ref<ColliderComponent> colliderComponent;

  FIELDS(CharacterBody, is2D, bodySize, mass, characterActor)
};
