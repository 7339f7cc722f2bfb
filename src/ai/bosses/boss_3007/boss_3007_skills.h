#pragma once

#include <memory>
#include <vector>

#include "ai/abilities/owned_effects.h"
#include "ai/abilities/straight_missile.h"
#include "ai/abilities/tuned_hits.h"
#include "config/enemies/boss_configs.h"
#include "platform/math/curve.h"

// What Skyrend's moves are made of. His actions find these on him, and drive them.

/// The dash across the room: the lines that show its way, and what it does to the hero.
class Enemy3007CrossfireDash : public TunedContact<Enemy3007Config, &Enemy3007Config::crossfireDashDamage> {
 public:
  /// From him to the target, until `EndAim`. While it shows, another call changes nothing.
  Task<> ArmAtTarget(Vec3 target, CancelToken token);
  /// The way of a dash to come.
  Task<> NextAim(Vec3 startPosition, Vec3 target, CancelToken token);
  void EndAim() { warnings.DespawnAll(); }
  void HandleOnTouchPlayer(Ref<IAgent> player) override;

  AssetRef fxPrefab;  // round him as he dashes
  AssetRef warningPrefab;
  AssetRef fxImpact;
  FIELDS(Enemy3007CrossfireDash, fxPrefab, warningPrefab, fxImpact)

 private:
  OwnedEffects warnings;
};

/// A phantom feather, which hangs in the air until it is sent off.
class Enemy3007PhantomStrikeProjectile : public StraightMissile {
 public:
  Enemy3007PhantomStrikeProjectile() { endsAtWall = true; }
  void OnComplete() override;

 private:
  float delayComplete = 0.5f;  // it fades where it struck
  FIELDS(Enemy3007PhantomStrikeProjectile, delayComplete)
};

/// Three feathers that unfold over him, and fly at the hero one after another.
class Enemy3007PhantomStrike : public EnemyRangedShotBase {
 public:
  /// Has them unfold, in place of any earlier ones.
  Task<> Initialize(CancelToken token);
  /// Sends off the next.
  Task<> Shoot(Vec3 target, CancelToken token) override;
  void ClearProjectiles();

 private:
  std::shared_ptr<const Enemy3007Config> config;
  AssetRef projectilePrefab;
  std::vector<Ref<Transform>> startPositions;
  float distance = 150;
  float speed = 50;
  float delayspawnFXbullet = 0.35f;
  float delaybetweenFX = 0.1f;
  FIELDS(Enemy3007PhantomStrike, config, projectilePrefab, startPositions, distance, speed, delayspawnFXbullet,
         delaybetweenFX)

  std::vector<Rental> projectiles;
  size_t _nextPosition = 0;
};

/// The ball of storm. It rolls on through the hero, and hurts at each touch.
class Enemy3007RollingQuakeProjectile : public EnemyProjectileBase {
 public:
  void Initialize(const Ref<Character>& owner, float damageAmount);
  void HandleOnTouch(Collider2D& other) override;
};

/// His slam, and the ball that it sends to the wall.
class Enemy3007RollingQuake : public TunedContact<Enemy3007Config, &Enemy3007Config::rollingQuakeDamage> {
 public:
  /// Makes a ball, unless one is ready.
  Task<> Initialize(CancelToken token);
  /// Along x. Without a wall that way it stays where it is.
  void StartRoll(Vec3 direction);
  void OnPhysicsStep() override;
  void OnDisable() override { Projectile = {}; }
  void HandleOnTouchPlayer(Ref<IAgent> player) override;

  Rental Projectile;

 private:
  AssetRef rollingQuakePrefab;
  AssetRef wallImpactFX;
  Ref<Transform> projectileParent;
  float rollingSpeed = 70;
  Curve rollingSpeedCurve = Curve::Linear();  // by the share of the way; one that starts at 0 never moves it
  float projectileRadius = 3;
  FIELDS(Enemy3007RollingQuake, rollingQuakePrefab, wallImpactFX, projectileParent, rollingSpeed, rollingSpeedCurve,
         projectileRadius)

  bool _startRoll = false;
  Vec3 _targetPosition{0};
  float _distance = 0;
};
