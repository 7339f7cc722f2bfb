#pragma once

// A dash, three kinds of shot and a teleport, for a boss's actions to call and await.

#include <memory>
#include <vector>

#include "ai/abilities/enemy_action_base.h"
#include "platform/core/task.h"
#include "platform/math/curve.h"

class Collider2D;
struct Enemy3014Config;

/// Loads its damage bonuses whenever it is enabled, and deals nothing until it has them.
class TunedExecutor : public EnemyActionBase {
 public:
  void OnEnable() override { LoadConfig().Forget(); }

  bool isClone = false;  // it keeps the record that it has been given
  std::shared_ptr<const Enemy3014Config> config;
  FIELDS(TunedExecutor, isClone, config)

 protected:
  /// The enemy's attack with that bonus on top.
  float DamageWith(float Enemy3014Config::* bonus) const;
  Vec2 Facing() const;

 private:
  Task<> LoadConfig();
};

/// A forward dash, whose effect carries the trigger that hurts.
class EnemyDash : public TunedExecutor {
 public:
  /// Ahead by its x and up by its y, within the room.
  Vec3 CalculateEndPoint(Vec3 dashDistance) const;
  Task<> Dash(Vec3 endPoint, float dashDuration, Curve dashAccelerationCurve, CancelToken token);
  void ActivateHologramEffect() const;

  AssetRef dashAssetVFX;
  float fadeInDuration = 0;
  Curve fadeInCurve = Curve::EaseInOut();
  FIELDS(EnemyDash, dashAssetVFX, fadeInDuration, fadeInCurve)

 private:
  Task<> ShowDash(CancelToken token);
  void HandleOnTouch(Collider2D& other);
};

/// Fires the missiles of room_missiles.h the way that the enemy faces.
class EnemyShoot : public TunedExecutor {
 public:
  Task<> ShootBeams(float beamSpeed, CancelToken token);
  /// One of a series of `shootTurn`, which leave together `activeTime` after the last. A cancellation ends it quietly.
  Task<> ShootProjectiles(int shootTurn, float projectileSpeed, float activeTime, CancelToken token);
  /// One from each barrel.
  Task<> ShootBullets(float bulletSpeed, CancelToken token);
  void DespawnProjectiles(float activeTime);
  void ActivateHologramEffect() const;
  void OnDisable() override { lstProjectile.clear(); }

  AssetRef beamAssetObj;
  AssetRef projectileAssetObj;
  AssetRef bulletAssetObj;
  AssetRef warningBulletAsset;  // for the actions
  Ref<SceneObject> projectileSpawner;
  float projectileScale = 10;
  std::vector<Ref<SceneObject>> gunHolders;
  float hologramDuration = 0;
  Curve holoFadeInCurve = Curve::EaseInOut();
  FIELDS(EnemyShoot, beamAssetObj, projectileAssetObj, bulletAssetObj, warningBulletAsset, projectileSpawner,
         projectileScale, gunHolders, hologramDuration, holoFadeInCurve)

 private:
  std::vector<Rental> lstProjectile;
};

/// Puts the enemy by a wall or under the middle of the ceiling.
class EnemyTeleport : public EnemyActionBase {
 public:
  void OnStart() override;

  /// Given the hero's side: in front of the opposite wall, and above the floor.
  Vec3 CalculateEndPoint(bool isLeftSide, Vec3 distanceToWall) const;
  Vec3 CenterPoint() const;
  bool IsLeftSide(Vec3 targetPosition) const { return IsOnLeftSide(targetPosition); }
  /// It leaves its effect behind.
  void Teleport(Vec3 endPoint);

  AssetRef teleportVFX;
  FIELDS(EnemyTeleport, teleportVFX)

 private:
  Task<> ShowTeleport();
  void HandleOnKilled();

  Rental _tpVFX;
};
