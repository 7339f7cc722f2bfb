#pragma once

#include <memory>

#include "ai/abilities/missile_shooter.h"
#include "ai/abilities/owned_effects.h"
#include "ai/abilities/straight_missile.h"
#include "config/enemies/boss_configs.h"

// Old Fathom's gun, in three ways to fire it. His actions find these on him, and drive them.

class Enemy3005Projectile : public StraightMissile {
 public:
  Enemy3005Projectile() { endsAtWall = true; }
};

class Enemy3005Shooter : public MissileShooter {
 public:
  std::shared_ptr<const Enemy3005Config> config;
  Ref<Transform> targetBone;  // turned to what he aims at; optional
  FIELDS(Enemy3005Shooter, config, targetBone)

 protected:
  /// His attack with that bonus on top.
  Task<> Fire(Vec3 from, Vec3 direction, float Enemy3005Config::* bonus, CancelToken token) const;
  void LookAt(Vec3 target) const;
};

/// One level harpoon to the hero's side, along a line that is shown before. With the hero right above the muzzle it has
/// nowhere to go, and stays there.
class Enemy3005RangedShoot : public Enemy3005Shooter {
 public:
  /// Shows the line until `ClearWarning`. It does nothing while `IsAiming` is set, which is the caller's to set.
  virtual Task<> StartAim(Vec3 target, CancelToken token);
  Task<> ArmAtTarget(Vec3 target, CancelToken token);
  Task<> Shoot(Vec3 target, CancelToken token) override;
  void ClearWarning();
  void OnDisable() override { ClearWarning(); }

  bool IsAiming = false;

 private:
  Vec3 Level(Vec3 target) const;

  AssetRef warningPrefab;  // with a line renderer
  FIELDS(Enemy3005RangedShoot, warningPrefab)

  OwnedEffects warning;
};

/// Straight at the target.
class Enemy3005MachineGunShoot : public Enemy3005Shooter {
 public:
  Task<> Shoot(Vec3 target, CancelToken token) override;
};

/// Five at once from his middle: level, straight up, and between.
class Enemy3005Ultimate : public Enemy3005Shooter {
 public:
  Task<> Shoot(CancelToken token) override;

 private:
  float firstAngle = 30;
  float secondAngle = 150;
  FIELDS(Enemy3005Ultimate, firstAngle, secondAngle)
};
