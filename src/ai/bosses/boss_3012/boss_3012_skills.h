#pragma once

#include <memory>
#include <vector>

#include "ai/abilities/enemy_action_base.h"
#include "ai/abilities/skill_bases.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"

class SceneObject;

// What Vainglass and his double, Seven Years, are made of. Their actions find these on them, and call them.

/// Marks a hit box of theirs.
class Enemy3012Hitbox : public Component {};

/// What their skills share. The double's tuning record adds to that of Vainglass.
class Enemy3012SkillBase : public EnemyActionBase {
 public:
  using EnemyActionBase::LimitedToMapBound;
  /// She never comes to rest halfway in a wall.
  Vec3 LimitedToMapBound(float xAxis) const override;
  Vec3 LimitedToMapBound(float xAxis, float yAxis) const override;
  std::shared_ptr<const Enemy3012Config> config;
  FIELDS(Enemy3012SkillBase, config)

 protected:
  /// Straight to there, through anything.
  Task<> MoveTo(Vec3 end, float duration, CancelToken token) const;
  /// Hurts the hero by their attack with that bonus on top, whenever he enters a hit box on or below the object.
  void HurtOnTouch(const SceneObject& hitBox, float Enemy3012Config::* bonus, const CancelToken& until);
  /// Vainglass's attack, or the double's, with that bonus on top.
  float DamageWith(float Enemy3012Config::* bonus) const;
  float FacingSign() const;
  float FloorY() const { return _mapBound.Min().y; }
};

/// A dash along the floor. A cut opens on its way a moment later.
class Enemy3012Dash : public Enemy3012SkillBase {
 public:
  /// The point so far past the target, but not beyond the room.
  Vec3 CalculateEndpoint(Vec3 targetPosition, float extraDistance) const;
  Task<> Dash(Vec3 endPoint, float dashDuration, CancelToken cancelToken) const;
  Task<> ActivateHitbox(Vec3 previousPosition, Vec3 presentPosition, CancelToken cancellationToken);
  Task<> SpawnWarningVFX(Vec3 previousPosition, Vec3 presentPosition, CancelToken cancelToken) const;

 private:
  /// Stretched over the way. Nothing if there was none.
  Task<Ref<SceneObject>> SpawnStrip(AssetRef strip, Vec3 start, Vec3 end, CancelToken token) const;

  // One unit wide, and centred.
  AssetRef hitboxVFX;
  AssetRef warningVFX;
  FIELDS(Enemy3012Dash, hitboxVFX, warningVFX)
};

class Enemy3016Dash : public Enemy3012Dash {};

/// Up to where he hangs in the air.
class Enemy3012Jump : public Enemy3012SkillBase {
 public:
  /// Straight up if the hero is near, and else that far short of him.
  Vec3 CalculateEndPointPosition(Vec3 targetPosition, bool isInRanged, float jumpHeight, float distanceToTarget) const;
  Task<> Jump(Vec3 endPoint, float duration, CancelToken cancelToken) const;
};

/// Straight down, blades first.
class Enemy3012Slam : public Enemy3012SkillBase {
 public:
  void OnStart() override;
  Task<> Slam(float slamDuration, CancelToken cancelToken) const;

 private:
  Ref<Component> damageOnTouch;
  AssetRef slamVFX;
  FIELDS(Enemy3012Slam, damageOnTouch, slamVFX)
};

/// Out of one mirror and into another.
class Enemy3012Teleport : public Enemy3012SkillBase {
 public:
  /// Between the hero and the middle of the room.
  Vec3 CalculateTeleportPosition(Vec3 targetPosition, Vec3 distanceToTarget) const;
  /// Whether the target is that far from the room's corner: the lower left one, or the upper right one.
  bool IsOverThresholdDistance(Vec3 targetPosition, float thresholdDistance) const;
  Vec3 CalculateEndPoint(Vec3 targetPosition, float extraDistance) const {
    return LimitedToMapBound(targetPosition.x + extraDistance);
  }
  void Teleport(Vec3 teleportPosition) const;
};

/// A dagger. It flies the way it points, until it meets the hero or leaves the room. A burst of it goes with its
/// thrower.
class Enemy3012DraggerProjectile : public EnemyProjectileBase {
 public:
  void Initialized(const Bounds& mapBound, const Ref<Character>& source, float totalDamage, float speed,
                   float impactDamage);
  void StartRelease() { _isRelease = true; }
  bool IsOutOffBound() const;
  void HandleOnTouch(Collider2D& other) override;
  void OnPhysicsStep() override;
  void OnDisable() override { _isInit = _isRelease = false; }

 private:
  /// An impact with a box collider hurts by its own damage.
  void SpawnImpact(bool isUsed, const AssetRef& effect) const;

  bool isUsingImpactVFX = false;
  AssetRef impactVFX;
  bool isUseOutBoundImpactVFX = false;
  AssetRef impactOutBoundVFX;  // where it leaves the room, if impacts hurt
  // The edges of the room that end it. With neither, only the hero does.
  bool isCheckHorizontal = false;
  bool isCheckVertical = false;
  FIELDS(Enemy3012DraggerProjectile, isUsingImpactVFX, impactVFX, isUseOutBoundImpactVFX, impactOutBoundVFX,
         isCheckHorizontal, isCheckVertical)

  Bounds _mapBound;
  float _impactDamage = 0;
  float _speed = 0;
  bool _isRelease = false;
};

/// Throws daggers from his middle. Angles are in degrees, from the right.
class Enemy3012ThrowDragger : public Enemy3012SkillBase {
 public:
  /// Level, the way he faces.
  Task<> ThrowDragger(float draggerSpeed, CancelToken cancelToken) const;
  /// At this angle. The double's daggers burst where they leave the room.
  Task<> ThrowDragger(float angle, float draggerSpeed, CancelToken cancelToken) const;
  /// Out of the double's fan, behind him. At 0 degrees it is level.
  Task<> ThrowDagger(float angle, float speed, CancelToken cancelToken) const;
  /// Points the warning of a volley.
  void Aim(float angle) const;

 private:
  Task<> Throw(float angle, float speed, float damage, float impactDamage, CancelToken token) const;
  const Enemy3016Config* OfDouble() const { return dynamic_cast<const Enemy3016Config*>(config.get()); }

  AssetRef draggerAsset;
  Ref<Transform> aim;  // optional
  FIELDS(Enemy3012ThrowDragger, draggerAsset, aim)
};

/// A cut with a step forward, and spikes of ice in front of him.
class Enemy3012Melee : public Enemy3012SkillBase {
 public:
  void OnStart() override;
  /// Takes along the ice that has come up since the last step.
  Task<> Move(float moveDuration, float moveStep, CancelToken cancellation);
  Task<> SpawnVFX(CancelToken cancelToken);

 private:
  Ref<Component> damageOnTouch;
  AssetRef iceBergVFX;
  float extraDistance = 0;  // to the ice
  FIELDS(Enemy3012Melee, damageOnTouch, iceBergVFX, extraDistance)

  Rental _iceBerg;
};
