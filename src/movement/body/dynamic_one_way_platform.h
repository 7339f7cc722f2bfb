#pragma once

#include <unordered_map>

#include "platform/data/fields.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/component.h"

class CharacterActor;
class ColliderComponent;
class PhysicsComponent;
class RigidbodyComponent;

/// Goes on a one-way platform that moves, beside its rigid body. It picks up the airborne characters that it rises
/// into, whose own casts look only where they themselves are going.
class DynamicOneWayPlatform : public Component {
 public:
  LayerMask characterLayerMask = LayerMask::Everything();

  static bool ValidateOWPCollision(const CharacterActor& characterActor, Vec3 contactPoint);

  void OnCreate() override;
  void OnEnable() override;
  void OnPhysicsStep() override;

 private:
  void UpdatePlatform();

  Vec3 preSimulationPosition{0};
  std::unordered_map<Ref<Transform>, Ref<CharacterActor>> characters;
  Ref<ColliderComponent> colliderComponent;
  Ref<PhysicsComponent> physicsComponent;
  Ref<RigidbodyComponent> rigidbodyComponent;

  FIELDS(DynamicOneWayPlatform, characterLayerMask)
};
