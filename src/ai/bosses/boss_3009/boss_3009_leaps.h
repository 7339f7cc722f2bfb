#pragma once

#include <memory>
#include <optional>

#include "ai/abilities/enemy_action_base.h"
#include "ai/abilities/straight_missile.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/task.h"
#include "platform/math/curve.h"

class DamageOnTouch;

// Glutroot's leaps, which his actions call and await. They switch his weight off before.

/// What his leaps share.
class Enemy3009SkillBase : public EnemyActionBase {
 public:
  /// Where a leap at the target lands. Nowhere without a floor there.
  virtual std::optional<Vec3> CalculateJumpPosition(Vec3 target) = 0;

  /// In an arc whose middle is half of `jumpHeight` above the straight way.
  Task<> JumpCurve(Vec3 endPosition, float jumpHeight, float duration, CancelToken cancellation) const;
  Task<> JumpCurve(Vec3 endPosition, float duration, CancelToken cancellation) const {
    return JumpCurve(endPosition, heightCurve, duration, std::move(cancellation));
  }
  /// Above a floor, with no wall within two steps.
  bool IsSafePosition(Vec3 position) const;

  std::shared_ptr<const Enemy3009Config> config;
  float rayWallHitDistance = 500;
  float heightCurve = 4;
  FIELDS(Enemy3009SkillBase, config, rayWallHitDistance, heightCurve)

 protected:
  std::optional<Vec3> FloorBelow(Vec3 position) const;
  /// His attack with that bonus on top.
  float DamageWith(float Enemy3009Config::* bonus) const;
};

/// Leaps beside the hero, and lunges. The young one uses it too.
class Enemy3009NormalStrike : public Enemy3009SkillBase {
 public:
  void OnStart() override;
  /// None if the target is near already.
  Task<> StartJumping(Vec3 targetPosition, CancelToken cancellationToken);
  /// On the safe side of the target; if both are, on his own.
  std::optional<Vec3> CalculateJumpPosition(Vec3 targetPosition) override;
  /// A step the way he faces.
  Task<> Move(CancelToken cancellationToken);

 private:
  void HandleOnTouch(Collider2D& other);

  Ref<DamageOnTouch> damageOnTouch;
  float jumpDuration = 0.5f;
  float thresholdDistance = 15;  // from the target to where he lands
  float moveStep = 2;
  float durationMove = 0.5f;
  bool isEnemy3010 = false;
  FIELDS(Enemy3009NormalStrike, damageOnTouch, jumpDuration, thresholdDistance, moveStep, durationMove, isEnemy3010)
};

/// A root that runs along the floor and through the hero, to the wall.
class Enemy3009Projectile : public StraightMissile {
 public:
  Enemy3009Projectile() {
    pierces = true;
    arrivalDistance = 1;
  }
  Damage ConfigDamageData(Ref<Character> target) const override {
    return EnemyProjectileBase::ConfigDamageData(target);
  }
};

/// Leaps high over the hero, and comes straight down. Roots run both ways from where he lands.
class Enemy3009SuperHeroLanding : public Enemy3009SkillBase {
 public:
  Task<> StartJumping(Vec3 targetPosition, CancelToken cancellation);
  std::optional<Vec3> CalculateJumpPosition(Vec3 targetPosition) override;
  Task<> StartSlam(CancelToken cancellation);
  /// The first runs to the left, and all others to the right.
  Task<> Shoot(CancelToken cancellationToken);
  Task<> ShowSlamWarningVFX(CancelToken cancellation);

 private:
  AssetRef slamWarningAsset;
  AssetRef projectilePrefab;
  Ref<Transform> projectileSpawnPoint;
  float distance = 20;  // of the top above the floor
  float durationJump = 0.5f;
  float durationSlam = 0.15f;
  Curve slamSpeedCurve = Curve::EaseInOut();
  float projectileSpeed = 20;
  int projectileQuantity = 2;
  FIELDS(Enemy3009SuperHeroLanding, slamWarningAsset, projectilePrefab, projectileSpawnPoint, distance, durationJump,
         durationSlam, slamSpeedCurve, projectileSpeed, projectileQuantity)

  std::optional<Vec3> _targetPosition;  // on the floor, below the top of the last leap
};
