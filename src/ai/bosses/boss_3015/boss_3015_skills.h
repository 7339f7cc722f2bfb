#pragma once

#include <memory>
#include <vector>

#include "ai/abilities/enemy_action_base.h"
#include "ai/abilities/touch_hazard.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/task.h"
#include "platform/math/curve.h"

class DamageOnTouch;

// What Wickthroat's moves are made of.

/// Knows the room without a strip beside either wall.
class Enemy3015Skill : public EnemyActionBase {
 public:
  void SetupBounds() override;

  float deadZoneWidth = 16;  // of a strip
  FIELDS(Enemy3015Skill, deadZoneWidth)
};

class Enemy3015Jump : public Enemy3015Skill {
 public:
  /// Straight above him.
  Vec3 CalculateJumpPoint(float jumpHeight) const;
  /// On the floor, in front of the target's face.
  Vec3 CalculateJumpPoint(const Character& target, float distanceToTarget) const;
  Task<> Jump(Vec3 jumpPosition, float jumpDuration, CancelToken cancellation) const;
  /// In an arc that rises `jumpHeight` above the middle of the straight way.
  Task<> Jump(Vec3 jumpPosition, float jumpDuration, float jumpHeight, CancelToken cancellation) const;
};

class Enemy3015Move : public Enemy3015Skill {
 public:
  /// So far from the left end and from the right end.
  std::vector<Vec3> MappingRandomPoint(const std::vector<float>& distancesToBounds) const;
  /// One frame's step.
  void Move(Vec3 targetPosition, float moveSpeed) const;
};

/// Dives out of the air. His hit box hurts whom it meets.
class Enemy3015Rush : public Enemy3015Skill {
 public:
  Enemy3015Rush() { deadZoneWidth = 20; }
  void OnStart() override;

  /// On the floor below the target.
  Vec3 CalculateEndPoint(Vec3 targetPosition) const { return LimitedToMapBound(targetPosition.x); }
  Task<> Rush(Vec3 endPoint, float rushDuration, CancelToken cancellationToken) const;
  Task<> ShowWarningVFX(Vec3 endPoint, CancelToken cancellation) const;

 private:
  void HandleOnTouch(Collider2D& other);

  std::shared_ptr<const Enemy3015Config> config;
  Ref<DamageOnTouch> damageOnTouch;
  AssetRef warningRushVFX;
  FIELDS(Enemy3015Rush, config, damageOnTouch, warningRushVFX)
};

/// Spits fire, breathes it, and throws lanterns.
class Enemy3015Shoot : public Enemy3015Skill {
 public:
  /// A shot, the way that he faces.
  Task<> ShootFire(float fireSpeed, CancelToken cancelToken) const;
  /// The breath, which stays where it is.
  Task<> ShootFire(CancelToken cancelToken) const;
  /// The second falls on the target and the others beside it, by their spacings. Those beyond the ends of the room that
  /// he knows fall deeper. None if there is no spacing for each.
  std::vector<Vec3> CalculateGrenadesEndPoint(Vec3 targetPosition, int totalGrenade,
                                              const std::vector<float>& grenadesSpacing) const;
  Task<> ThrowGrenade(std::vector<Vec3> grenadesEndPoint, std::vector<float> grenadesHeight, float grenadeSpeed,
                      CancelToken cancellation) const;

 private:
  Task<> SpawnFire(AssetRef fire, Ref<Transform> holder, float Enemy3015Config::* bonus, float speed,
                   CancelToken token) const;
  float DamageWith(float Enemy3015Config::* bonus) const;

  std::shared_ptr<const Enemy3015Config> config;
  float deadZoneHeight = 10;  // how much deeper
  Ref<Transform> fireShotSpawnPoint;
  AssetRef fireShotAsset;
  Ref<Transform> fireBreathSpawnPoint;
  AssetRef fireBreathAsset;
  Ref<Transform> grenadeSpawnPoint;
  AssetRef grenadeAsset;
  FIELDS(Enemy3015Shoot, config, deadZoneHeight, fireShotSpawnPoint, fireShotAsset, fireBreathSpawnPoint,
         fireBreathAsset, grenadeSpawnPoint, grenadeAsset)
};

/// Flies in an arc, lies there for a while, and bursts.
class Enemy3015Grenade : public TouchHazard {
 public:
  using TouchHazard::Initialized;
  void Initialized(const Ref<Character>& source, float totalDamage, Vec3 endPoint, float height, float speed);

 private:
  Task<> StartThrow(Vec3 endPoint, float height, float speed);
  Task<> Throw(Vec3 endPosition, float baseSpeed, float maxHeight, CancelToken cancellationToken);
  Task<> Explore(Vec3 endPoint, CancelToken cancellation);

  Ref<Collider2D> circleCollider2D;
  AssetRef warningVFX;  // while it lies
  AssetRef exploreVFX;  // with a `TouchHazard`
  float delayActiveHitbox = 0;
  float chargedTime = 0;
  bool isUseAcceleration = false;
  Curve _speedCurve = Curve::Linear();
  FIELDS(Enemy3015Grenade, circleCollider2D, warningVFX, exploreVFX, delayActiveHitbox, chargedTime, isUseAcceleration,
         _speedCurve)
};
