#pragma once

#include "combat/actors/base_enemy.h"

class UnitManager;

/// The shield bearer, who can only be hurt from behind. It appears facing the hero, and needs no spawn protection.
class Enemy1005 : public BaseEnemy {
 public:
  Enemy1005() { spawnProtection = 0; }

  /// Whether the point lies in front of the shield.
  bool IsFacingShield(Vec3 position) const;
  using BaseEnemy::CanTakeDamageWithShield;
  bool CanTakeDamageWithShield(Vec3 position) const override { return !IsFacingShield(position); }

  void Inject(Scope& scope) override;
  void OnEnable() override { FaceHero().Forget(); }

 private:
  Task<> FaceHero();

  Ref<Transform> shield;
  Ref<UnitManager> unitManager;
  FIELDS(Enemy1005, shield)
};
