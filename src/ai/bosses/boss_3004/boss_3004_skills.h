#pragma once

#include "ai/abilities/missile_shooter.h"
#include "ai/abilities/owned_effects.h"
#include "ai/abilities/straight_missile.h"
#include "platform/core/task.h"

class BaseEnemy;

// What the Hollow Hart's moves are made of. His actions find these on him, and drive them.

/// His aimed arrow, which ends at the hero or at a wall.
class Enemy3004Skill3Projectile : public StraightMissile {
 public:
  Enemy3004Skill3Projectile() { endsAtWall = true; }
};

/// Aims along red lines and looses arrows, each at an angle above the level, to the hero's side.
class Enemy3004Skill3 : public MissileShooter {
 public:
  Enemy3004Skill3() { distance = 999; }

  /// Shows the line until `ClearWarning`. It does nothing while `IsAiming` is set, which is the caller's to set.
  virtual Task<> StartAim(Vec3 target, float angle, CancelToken token);
  Task<> ArmAtTarget(Vec3 target, float angle, CancelToken token);
  using MissileShooter::Shoot;
  Task<> Shoot(Vec3 target, float angle, CancelToken token);
  void ClearWarning();

  bool IsAiming = false;

  void OnDisable() override { ClearWarning(); }

 private:
  /// The side of the target, which counts as the left if it is right above or below.
  Vec3 Direction(Vec3 target, float angle) const;

  OwnedEffects lasers;
};

/// The one for his ranged shot.
class Enemy3004Skill1 : public Enemy3004Skill3 {};

/// An arrow of the rain. It hurts whom it falls through, and breaks on the floor.
class Enemy3004Skill2Projectile : public EnemyProjectileBase {
 public:
  void SetData(const Ref<BaseEnemy>& source, Vec3 startPosition, float damage, float speed, float groundY);
  void HandleOnTouch(Collider2D& other) override;
  void OnFrame() override;
  void OnDisable() override { _isInit = false; }

 private:
  void Land();

  bool hasImpactVFX = true;
  AssetRef ImpactVFX;
  bool hasDelayOnAchieved = false;  // it stays in the floor for `bulletTime`, or until somebody touches it
  float bulletTime = 3;
  FIELDS(Enemy3004Skill2Projectile, hasImpactVFX, ImpactVFX, hasDelayOnAchieved, bulletTime)

  float _speed = 5;
  float _groundY = 0;
  bool _completed = false;
};

/// Calls an arrow down on the hero, and a row of smaller ones around it.
class Enemy3004Skill2 : public EnemyRangedShotBase {
 public:
  void Launch(Vec3 from, Vec3 targetPosition, float groundY);
  /// How many fall around the first: as many as fit, to the nearest, and of two the even one.
  int RainCount() const;

 private:
  Task<> SpawnWarning(Vec3 position);
  Task<> SpawnProjectile(Vec3 startPoint);
  Task<> SpawnProjectileVFX(Vec3 startPoint);
  Task<> Drop(AssetRef arrow, Vec3 startPoint, float damage, float speed);

  AssetRef projectilePrefab;
  AssetRef projectileVFX;
  AssetRef warningPrefab;
  float warningTime = 1;
  float projectileSpeed = 30;
  float projectileVFXSpeed = 30;
  float fallAreaRange = 10;  // the width of the rain
  float offset = 0.8f;       // from one to the next
  float startOffsetDelayMin = 0.1f;
  float startOffsetDelayMax = 0.2f;
  FIELDS(Enemy3004Skill2, projectilePrefab, projectileVFX, warningPrefab, warningTime, projectileSpeed,
         projectileVFXSpeed, fallAreaRange, offset, startOffsetDelayMin, startOffsetDelayMax)

  float _groundY = 0;
};
