#pragma once

#include "combat/damage/enemy_damage_event_processor.h"
#include "platform/core/event.h"

class Collider2D;

/// The shield bearer's reaction: a hit on the shield shows "BLOCK" and neither shakes nor moves it.
class Enemy1005DamageEventProcessor : public EnemyDamageEventProcessor {
 public:
  /// True as a flinch starts, false as it ends.
  Event<bool> OnHurt;

 protected:
  Task<> DoGetHurt(Damage message) override;
  Task<> KnockBack(Damage message) override;
  void ShowTextDamage(const Damage& message) override;

 private:
  bool ShieldFaces(Vec3 point) const;
  bool ShieldFacesSource(const Damage& message) const;

  Ref<Collider2D> shieldCollider;
  FIELDS(Enemy1005DamageEventProcessor, shieldCollider)
};
