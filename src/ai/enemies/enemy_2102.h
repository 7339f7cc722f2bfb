#pragma once

#include "ai/abilities/straight_missile.h"
#include "ai/actions/shoot_on_event_action.h"
#include "platform/physics/layer_mask.h"

// The moon knight's crescent, on which the quake warden's shock wave builds.

/// A level shot that passes through the hero, and ends at the wall.
class Enemy2102Projectile : public StraightMissile {
 public:
  static constexpr float THRESHOLD_DISTANCE = 1;

  Enemy2102Projectile();

  void Initialized(const Ref<IAgent>& source, Vec3 startPoint, Vec3 endPoint, float totalDamage, float speed);
  Damage ConfigDamageData(Ref<Character> target) const override {
    return EnemyProjectileBase::ConfigDamageData(target);
  }

 protected:
  virtual void Flip(Vec3 direction);
  virtual void StartLaunch() {}
};

/// Fires the way that the enemy faces, wherever its target is.
class Enemy2102RangedSkill : public EnemyRangedShotBase {
 public:
  static constexpr float RAY_DISTANCE = 500;

  void SetTarget(const Ref<IAgent>& target);
  Task<> Shoot(CancelToken token) override;

 protected:
  virtual float ModifyDamage() const;

 private:
  Vec3 CalculateEndPoint(Vec3 direction) const;
  void InitProjectile(const Ref<SceneObject>& projectile, Vec3 startPoint, Vec3 endPoint, float speed) const;

  AssetRef projectilePrefab;
  Ref<Transform> projectileSpawnPoint;
  float projectileSpeed = 20;
  LayerMask projectileHitLayer;
  FIELDS(Enemy2102RangedSkill, projectilePrefab, projectileSpawnPoint, projectileSpeed, projectileHitLayer)

  Ref<Character> _targetCharacter;
};

/// Fires a shot that takes no aim. It does not turn for it, and a flinch does not stop its clock.
class UnaimedShotAction : public ShootOnEventAction {
 public:
  void OnAnimationShootEvent() override;

 protected:
  void HandleGetHurt() override {}
};
