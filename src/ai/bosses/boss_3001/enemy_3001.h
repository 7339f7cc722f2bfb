#pragma once

#include "combat/actors/base_enemy.h"
#include "combat/damage/enemy_damage_event_processor.h"

/// A boss whose hits show as blocked while it is not vulnerable. It can be hit from its first moment.
class Enemy3001 : public BaseEnemy {
 public:
  Enemy3001() { spawnProtection = 0; }

  void OnEnable() override { CanTakeDamage = true; }

  bool CanTakeDamage = false;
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
