#pragma once

#include <map>

#include "map/rooms/layout_map_configuration.h"

class BaseEnemy;
class SurvivalTable;
struct Damage;
struct EnemySpawned;

/// What both kinds of survival room share. It keeps the crew, the sum of the living enemies' points, within a band that
/// changes with time, by bursts of spawns with a pause between them. Its waves are roles, and each activation of one
/// brings a single enemy.
class CrewMapConfiguration : public LayoutMapConfiguration {
 public:
  static constexpr int kCrewWave = 0;
  static constexpr int kExtraWave = 1;
  static constexpr int kBossWave = 2;
  static constexpr int kBuffWave = 3;

  /// Starts to count the crew. The timers are the derived room's.
  void Init(bool withoutEnemy) override;
  /// Moves on to the next band when its time has come.
  void OnUpdate(float battleTime) override;

  float coolDownDuration = 2;  // between two bursts
  int crewPointSpawn = 15;     // what a burst adds, unless the band ends sooner
  int timeIntervalSpawn = 5;   // between batches of extra enemies
  int totalExtraSpawn = 5;
  int timeIntervalSpawnBuff = 15;
  FIELDS(CrewMapConfiguration, coolDownDuration, crewPointSpawn, timeIntervalSpawn, totalExtraSpawn,
         timeIntervalSpawnBuff)

 protected:
  virtual const SurvivalTable& SurvivalConfig() const = 0;
  const RoomLayoutTable& Table() const final;
  EnemyPoolConfig GetEnemyPool(const std::string& poolId) const override;
  bool ReusesWaves() const final { return true; }

  /// Spawns the wave's next enemy in turn, at any of its places. After the last, it goes on from its loop point.
  void ActiveWave(int indexWave) override;
  /// Makes that point the only active one, at a random place.
  static void RandomSpawnPoint(RemoteWaveEnemy& wave, int poolId);
  /// Activates the wave and waits for an enemy of it. False if none could be spawned.
  Task<bool> SpawnOne(int waveIndex, CancelToken token);

  void UpdateThreshold(int time);
  void UpdateCrewPoint(const BaseEnemy& enemy, bool reduce);
  void CheckCrewPoint();
  void ResetValue();
  /// While this is false, a burst ends at once.
  virtual bool CanRefill() const { return true; }
  virtual void HandleEnemySpawnedMsg(const EnemySpawned& message);
  virtual void HandleEnemyDeath(const Damage& damage);
  void StopCoolDown() { _coolDownTrigger.Renew(); }

  int _minCrewPoint = 0;
  int _maxCrewPoint = 0;
  int _currentCrewPoint = 0;
  int _indexTimeCap = 0;
  int _nextTimeCap = 0;
  float _battleTime = 0;
  bool _isPauseCoolDown = false;  // a change of band has stopped the refill
  bool _canCoolDown = false;
  std::map<int, int> _poolIdData;  // each wave's next point
  CancelSource _spawnTokenSource;

 private:
  bool HasWave(int index) const;
  Task<> Refill();
  Task<> TriggerSpawn(int waveIndex);
  void StartCoolDown();
  void EndCoolDown();

  CancelSource _coolDownTrigger;
};
