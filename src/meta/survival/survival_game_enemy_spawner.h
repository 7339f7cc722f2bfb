#pragma once

#include "config/modes/survival_tables.h"
#include "map/waves/wave.h"

class IGameController;

/// A map's layout that follows the battle's clock through bands of crew points. Whoever gives it a battle starts it;
/// the event's own room counts its crew by itself.
class SurvivalGameEnemySpawner : public BaseMapLayoutEnemy {
 public:
  /// Until `cts` is cancelled.
  void Initialize();
  /// The band in force.
  int CurrentIndexCapEnemies() const { return currentIndexCapEnemies; }

  CancelSource cts;
  Ref<IGameController> gameController;
  bool isPause = false;

 private:
  Task<> FollowClock(CancelToken token);

  std::vector<EnemyCrewpointConfig> CrewpointConfigs;
  std::vector<ValueTimeWithMaxConfig> CapEnemiesConfigs;
  FIELDS(SurvivalGameEnemySpawner, CrewpointConfigs, CapEnemiesConfigs)

  int currentIndexCapEnemies = 0;
};
