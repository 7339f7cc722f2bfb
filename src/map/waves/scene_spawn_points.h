#pragma once

#include "map/waves/spawn_point.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BattleData;
class Collider2D;

/// A spawn point placed in a room. A plain one never fires: it is a place for the rows of a table.
class BaseSpawnPoint : public Component, public ISpawnPoint {
 public:
  virtual void SetReference(int index);
  virtual void SetReference() {}

  void OnDestroy() override { ISpawnPoint::OnDestroy(); }

  FIELDS(BaseSpawnPoint, Identity, Named("IsActivePoint", IsActive), Named("enemyName", EnemyName),
         Named("canNotPatrol", CanNotPatrol), Named("useBoundPatrol", UseBoundPatrol),
         Named("horizontalBoundPatrol", HorizontalBoundPatrol), Named("boundPatrolStart", BoundPatrolStart),
         Named("boundPatrolEnd", BoundPatrolEnd))
};

/// An ambush: it fires when the hero enters its trigger, and the enemy appears at its first child.
class BoxSpawnPoint : public BaseSpawnPoint {
 public:
  using BaseSpawnPoint::SetReference;
  void SetReference(int index) override;

  void OnEnable() override;
};

/// Fires some time after its wave has started.
class DelaySpawnPoint : public BaseSpawnPoint {
 public:
  Task<> Init() override { return FireAfter(timeDelay); }

  float timeDelay = 0;
  FIELDS(DelaySpawnPoint, timeDelay)
};

/// A point that waits for the deaths of other points' enemies, except in the tower.
class DeathWatchingSpawnPoint : public BaseSpawnPoint {
 public:
  using BaseSpawnPoint::SetReference;
  void SetReference() override;

  void Inject(Scope& scope) override;
  void OnStart() override;

  std::vector<Ref<BaseSpawnPoint>> enemiesDeath;
  FIELDS(DeathWatchingSpawnPoint, enemiesDeath)

 private:
  virtual float PauseAfterDeaths() const = 0;

  Ref<BattleData> battleData;
};

/// Fires only when they are dead.
class EnemyDeathSpawnPoint : public DeathWatchingSpawnPoint {
  float PauseAfterDeaths() const override { return delaySpawn; }

  float delaySpawn = 0;
  FIELDS(EnemyDeathSpawnPoint, delaySpawn)
};

/// Fires when they are dead or its time is up, whichever comes first.
class DelayEnemyDeathSpawnPoint : public DeathWatchingSpawnPoint {
 public:
  Task<> Init() override { return FireAfter(timeDelay); }

 private:
  float PauseAfterDeaths() const override { return kPauseAfterDeaths; }

  float timeDelay = 0;
  FIELDS(DelayEnemyDeathSpawnPoint, timeDelay)
};
