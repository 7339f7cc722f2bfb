#pragma once

#include <deque>

#include "ai/abilities/enemy_action_base.h"
#include "ai/enemies/room_missiles.h"
#include "config/enemies/boss_configs.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/task.h"
#include "platform/physics/collider_2d.h"

/// A crystal needle, whose tip points down. It hangs harmless until it is released, and sticks where the room ends.
class Enemy3011Projectiles : public RoomMissile {
 public:
  void Initialized(const Bounds& mapBound, const Ref<Character>& source, float totalDamage, float needleSpeed);
  void ShowWay() const { way->SetActive(true); }
  /// The way that it points. It leaves after its lifetime.
  void StartRelease(float lifetime);
  /// It stops.
  void OnComplete() override;

 private:
  bool HasArrived() const override;

  Ref<BoxCollider2D> boxCollider2D;
  Ref<SceneObject> way;  // its warning
  AssetRef needleImpactVFX;
  float thresholdMapBoundYAxis = 10;  // how far above the room it may fly
  FIELDS(Enemy3011Projectiles, boxCollider2D, way, needleImpactVFX, thresholdMapBoundYAxis)
};

/// Hangs a row of needles in the air, which turn to the hero, and looses them one by one.
class Enemy3011HomingSwords : public EnemyActionBase {
 public:
  /// One at a time. What still hangs there from before goes.
  Task<> SpawnNeedle(int totalNeedle, Vec3 needleCenterPosition, float distancePerNeedle, float needleSpeed,
                     float delaySpawnTime, CancelToken cancelToken);
  /// The third stands in the middle.
  static Vec3 CalculateNeedlePosition(int needleID, Vec3 centerPosition, float distancePerNeedle);
  bool HasNeedleInQueue() const { return !needleQueue.empty(); }
  void AimNeedlesAtPlayer(const Character& target) const;
  void ShowWays() const;
  /// They all leave so long after the last has flown.
  Task<> ReleaseNeedle(float delayDespawn, float needleDelayReleaseTime, CancelToken cancelToken);
  void DespawnQueue();

 private:
  std::shared_ptr<const Enemy3011Config> config;
  AssetRef needlePrefab;
  FIELDS(Enemy3011HomingSwords, config, needlePrefab)

  std::deque<Rental> needleQueue;
};
