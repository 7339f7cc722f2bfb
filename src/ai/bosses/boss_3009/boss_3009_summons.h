#pragma once

#include <vector>

#include "ai/abilities/touch_hazard.h"
#include "ai/bosses/boss_3009/boss_3009_leaps.h"

class UnitManager;

/// A lightning strike, which goes by itself.
class Enemy3009Lightning : public TouchHazard {
 public:
  void Initialized(const Ref<Character>& source, float totalDamage) override;

 private:
  float despawnTime = 1;
  FIELDS(Enemy3009Lightning, despawnTime)
};

/// Leaps to the far wall, and calls lightning down at the hero's, of which each strike hatches a young one. They all
/// die with him.
class Enemy3009Summon : public Enemy3009SkillBase {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;

  Task<> StartJump(Vec3 targetPosition, CancelToken cancellationToken);
  std::optional<Vec3> CalculateJumpPosition(Vec3 target) override;
  /// All strikes, until the last has fallen.
  Task<> StartLightningAttack(CancelToken cancelToken);
  /// On the side of the last leap's target.
  Vec3 CalculateLightningPosition(int lightningIndex) const;

 private:
  Task<> ExecuteLightningAttack(int lightningIndex, CancelToken cancelToken);
  Task<> SummonBabyBoss(Vec3 targetPosition);
  Task<> HandleEventKill();

  float distanceToWall = 5;
  float jumpDuration = 1;
  AssetRef lightningPrefab;
  AssetRef warningPrefab;
  int totalLightning = 3;
  std::vector<float> chargeTime{0, 0, 0};               // of each strike, before its warning
  std::vector<float> lightningDistanceToWall{2, 2, 2};  // of each strike
  float lightningWarnTime = 0.5f;
  AssetRef babyBossPrefab;
  float babyBossDelayAttack = 1;
  FIELDS(Enemy3009Summon, distanceToWall, jumpDuration, lightningPrefab, warningPrefab, totalLightning, chargeTime,
         lightningDistanceToWall, lightningWarnTime, babyBossPrefab, babyBossDelayAttack)

  Ref<UnitManager> unitManager;
  bool _isOnTheLeft = false;
};

/// A wall of earth that runs through the hero to the wall of the room.
class Enemy3009WallVFX : public Enemy3009Projectile {
 public:
  void Initialize(float damageAmount, Vec3 start, Vec3 end, float speed) override;

 private:
  float despawnTime = 0;  // if it is to go sooner
  FIELDS(Enemy3009WallVFX, despawnTime)
};

/// Digs him through to the middle of the room, and sends walls of earth to both sides.
class Enemy3009MovingWall : public EnemyActionBase {
 public:
  void Move() const;
  /// On the floor, half-way between the walls.
  std::optional<Vec3> CalculateCenterPoint() const;
  /// One from each point. The first runs to his back, and all others ahead.
  Task<> SpawnWall();

 private:
  std::shared_ptr<const Enemy3009Config> config;
  std::vector<Ref<Transform>> wallSpawnPoints;
  AssetRef wallPrefab;
  float wallSpeed = 5;
  FIELDS(Enemy3009MovingWall, config, wallSpawnPoints, wallPrefab, wallSpeed)
};
