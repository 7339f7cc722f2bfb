#pragma once

#include <memory>

#include "ai/abilities/owned_effects.h"
#include "ai/abilities/tuned_hits.h"
#include "config/enemies/boss_configs.h"
#include "foundation/pools/spawn_options.h"

// What Saint Nobody hurts with. His clips switch the hit boxes of his fists.

/// The fists that land after his leap.
class Enemy3006GroundPound : public TunedContact<Enemy3006Config, &Enemy3006Config::normalAttackDamage> {
 public:
  void SetFollowerTarget(const Transform& target) const;

  AssetRef warningFx;               // below the point where he hangs
  Ref<Transform> jumpBoneFollower;  // put where the leap is going; optional
  FIELDS(Enemy3006GroundPound, warningFx, jumpBoneFollower)
};

/// The fists that he swings.
class Enemy3006Melee : public TunedContact<Enemy3006Config, &Enemy3006Config::skill2Damage> {};

/// On the template of a pillar. It hurts the hero at each touch while it stands, and sinks back by itself.
class Enemy3006Pillar : public EnemyProjectileBase {
 public:
  void SetSource(const Ref<IAgent>& source);
  void Initialize(float damageAmount, Vec3 position);
  void HandleOnTouch(Collider2D& other) override;
  virtual void OnComplete() { DespawnProjectile(); }
  virtual Task<> DelayDespawn(float delay);
  void OnDisable() override { _isInit = false; }

 private:
  float hurtingTime = 0.45f;
  float standingTime = 0.65f;
  FIELDS(Enemy3006Pillar, hurtingTime, standingTime)
};

/// Raises a pillar out of the floor that he stands on, at the x that it is given.
class Enemy3006PillarCaster : public EnemyRangedShotBase {
 public:
  /// The warning, until `ClearWarning`.
  Task<> ArmAtTarget(Vec3 target, CancelToken token);
  void ClearWarning() { warning.DespawnAll(); }
  Task<> Shoot(Vec3 target, CancelToken token) override;

  std::shared_ptr<const Enemy3006Config> config;
  AssetRef bulletPrefab;  // with an `Enemy3006Pillar`
  AssetRef warningPrefab;
  AssetRef bulletFX;
  float widthToFit = 0;   // that of its templates, which are then stretched from wall to wall
  float heightToFit = 0;  // theirs too, if a target above that is to stretch them
  FIELDS(Enemy3006PillarCaster, config, bulletPrefab, warningPrefab, bulletFX, widthToFit, heightToFit)

 private:
  SpawnOptions At(Vec3 target, CancelToken token) const;

  OwnedEffects warning;
};

/// A standing pillar.
class Enemy3006VerticalPillar : public Enemy3006PillarCaster {};
/// One that lies from wall to wall.
class Enemy3006HorizontalPillar : public Enemy3006PillarCaster {
 public:
  /// The warning, unless somebody holds an aim by `IsAiming`.
  virtual Task<> StartAim(Vec3 target, CancelToken token);

  bool IsAiming = false;
};
