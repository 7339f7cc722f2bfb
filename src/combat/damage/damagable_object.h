#pragma once

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/component.h"

/// A hazard that strikes once where it stands, as lightning from a trap:
///
///     bolt->SetDamage(40).SetMaxTarget(1).SetLayerTarget(Layers::PlayerMask).SetPosition(at).DealDamage();
class DamagableObject : public Component {
 public:
  DamagableObject& SetDamage(float damage);
  DamagableObject& SetMaxTarget(int target);
  DamagableObject& SetLayerTarget(LayerMask target);
  DamagableObject& SetPosition(Vec2 target);
  /// Hits the agents among the first ten colliders in its circle, until it has hit `maxTarget`.
  void DealDamage();

  float radius = 0;

 private:
  float damage = 0;
  int maxTarget = 0;
  LayerMask layerMask;
  FIELDS(DamagableObject, radius, damage, maxTarget, layerMask)
};

/// Marks something as a dealer of damage.
struct DamageDealer {};
