#pragma once

#include "config/layouts/room_layout.h"
#include "map/waves/spawn_point.h"

/// A spawn point built from a table's row, on a place that it borrows from the room. It draws its enemy once.
class BaseEnemySpawnPointCSharp : public Object, public ISpawnPoint {
 public:
  explicit BaseEnemySpawnPointCSharp(const EnemyPoolConfig& enemyPool) : EnemyPool(enemyPool) {
    EnemyName = EnemyPool.GetRandomEnemy();
  }

  const EnemyPoolConfig EnemyPool;
};

/// Fires some time after its wave has started.
class DelayEnemySpawnPointCSharp : public BaseEnemySpawnPointCSharp {
 public:
  DelayEnemySpawnPointCSharp(int identity, float timeDelay, const EnemyPoolConfig& pool)
      : BaseEnemySpawnPointCSharp(pool), timeDelay(timeDelay) {
    Identity = identity;
  }

  Task<> Init() override { return FireAfter(timeDelay); }

  float timeDelay;
};

/// Fires sooner than that if the enemies that it waits for are dead.
class DelayEnemyDeathSpawnPointCSharp : public DelayEnemySpawnPointCSharp {
 public:
  using DelayEnemySpawnPointCSharp::DelayEnemySpawnPointCSharp;

  void AddEnemiesKilled(Ref<ISpawnPoint> point) { enemiesDeath.push_back(std::move(point)); }

  Task<> Init() override {
    FireAfterDeaths(enemiesDeath, kPauseAfterDeaths);
    return FireAfter(timeDelay);
  }

 private:
  std::vector<Ref<ISpawnPoint>> enemiesDeath;
};
