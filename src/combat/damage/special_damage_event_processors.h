#pragma once

#include "combat/damage/enemy_damage_event_processor.h"
#include "platform/core/event.h"

class Collider2D;
class Enemy3001;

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

/// Shows "BLOCK" in place of the number while the boss cannot be hurt.
class Enemy3001DamageEventProcessor : public EnemyDamageEventProcessor {
 public:
  void OnBind() override;

 protected:
  void ShowTextDamage(const Damage& message) override;

 private:
  Ref<Enemy3001> enemy3001;
  FIELDS(Enemy3001DamageEventProcessor, enemy3001)
};

/// A silent enemy that never flinches, though every weapon hit pushes it.
class Enemy3004DamageEventProcessor : public EnemyDamageEventProcessor {
 protected:
  void OnDamageRecieved(const Damage& message) override;
};
