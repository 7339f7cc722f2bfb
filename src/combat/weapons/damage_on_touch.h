#pragma once

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Collider2D;

/// A hit box. It deals no damage itself: a weapon or an ability listens to what enters it.
class DamageOnTouch : public Component {
 public:
  Event<Collider2D&>& OnTriggerEnter() const;

  void OnStart() override;

  /// Any touch returns its object to the pool.
  bool destroyOnTouch = false;
  FIELDS(DamageOnTouch, destroyOnTouch)
};

/// Marks the hit box of a spear's point.
class SpearTipDamageOnTouch : public Component {};
