/*
 * Keeps the summed points of the living enemies within a band that changes with battle time. Spawn
 * messages add an enemy's points and its death takes them off. Below the minimum a refill starts
 * at once, while a death inside the band starts a pause first. A refill spawns one enemy at a time
 * until the burst's target or the maximum is reached. `OnUpdate` supplies the time and loads the
 * bands, and needs `Init` to have reset the counters.
 */
#include "map/rooms/crew_map_configuration.h"

#include "combat/actors/base_enemy.h"
#include "combat/vitals/damage.h"
#include "config/modes/survival_tables.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "map/waves/wave.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"

void CrewMapConfiguration::Init(bool withoutEnemy) {
  LayoutMapConfiguration::Init(withoutEnemy);
  // `InitMap` must have built the waves by now. They get an empty handler, because points and not
  // cleared waves bring the next enemies.
  InitWaves({});
  Bus::Subscribe<EnemySpawned>(this, &CrewMapConfiguration::HandleEnemySpawnedMsg);
  ResetValue();
}

void CrewMapConfiguration::OnUpdate(float battleTime) {
  _battleTime = battleTime;
  // With three bands the index reaches 3 once the third is loaded, and loading stops. Index 0
  // never counts as the last, so the first update loads the band of time 0.
  const bool isInLastBand = _indexTimeCap > 0 && _indexTimeCap >= std::ssize(SurvivalConfig().CapEnemies);
  if (battleTime >= _nextTimeCap && !isInLastBand) UpdateThreshold(_nextTimeCap);
}

const RoomLayoutTable& CrewMapConfiguration::Table() const { return SurvivalConfig(); }

EnemyPoolConfig CrewMapConfiguration::GetEnemyPool(const std::string& poolId) const {
  const EnemyPoolConfig* pool = nullptr;
  if (SurvivalConfig().TryGetEnemyPool(poolId, pool)) return *pool;
  throw std::out_of_range("Get enemy pool " + poolId + " from survival config failed !");
}

// Waves without points are kept in this kind of room, so that an index goes on meaning the same
// role. They have to be tested for here.
bool CrewMapConfiguration::HasWave(int index) const {
  return index < std::ssize(m_WaveEnemies) && !m_WaveEnemies[index]->Points.empty();
}

void CrewMapConfiguration::ActiveWave(int indexWave) {
  if (!HasWave(indexWave)) return Log::Warning("{} has no wave {}", Owner().name, indexWave);
  RemoteWaveEnemy& wave = *m_WaveEnemies[indexWave];
  int& next = _poolIdData[indexWave];
  RandomSpawnPoint(wave, next);
  // With five points and a loop point of 2, the turns run 0, 1, 2, 3, 4, 2, 3, 4.
  next = next + 1 < std::ssize(wave.Points) ? next + 1 : wave.loopPoint;
  wave.SpawnEnemies();
}

void CrewMapConfiguration::RandomSpawnPoint(RemoteWaveEnemy& wave, int poolId) {
  for (const Ref<ISpawnPoint>& other : wave.Points) other->IsActive = false;
  ISpawnPoint& point = *wave.Points.at(poolId);
  point.position = Random::Pick(wave.places);
  point.IsActive = true;
  // The same point and wave serve again and again, so the marks of their last turn are cleared.
  point.IsTrigged = false;
  wave.IsSpawned = false;
}

Task<bool> CrewMapConfiguration::SpawnOne(int waveIndex, CancelToken token) {
  ActiveWave(waveIndex);
  if (!HasWave(waveIndex)) co_return false;
  const IWaveEnemy& wave = *m_WaveEnemies[waveIndex];
  const int spawned = wave.NumberEnemySpawn;
  const int failed = wave.NumberFailedSpawns;
  // A failed spawn ends the wait as well. Otherwise a burst would hang on an enemy that never
  // comes.
  co_await WaitWhile([&] { return wave.NumberEnemySpawn == spawned && wave.NumberFailedSpawns == failed; },
                     token | DestroyToken());
  co_return wave.NumberEnemySpawn != spawned;
}

void CrewMapConfiguration::UpdateThreshold(int time) {
  const SurvivalTable& table = SurvivalConfig();
  int min = 0, max = 0;
  if (!table.TryGetCrewPointThreshold(time, min, max)) return Log::Warning("Threshold not found for this time");
  _minCrewPoint = min;
  _maxCrewPoint = max;
  if (++_indexTimeCap >= std::ssize(table.CapEnemies)) return;

  _nextTimeCap = table.CapEnemies[_indexTimeCap].time;
  // The crew already meets the new minimum while a burst or a pause is under way. The burst is
  // cancelled, and the flag makes a running pause end without a refill.
  if (_currentCrewPoint >= _minCrewPoint && !_canCoolDown) {
    _isPauseCoolDown = true;
    _spawnTokenSource.Renew();
    Log::Info("### Stop Cool Down ##");
  }
  // This follows the renewal above, so that a new refill takes a token that is not yet cancelled.
  CheckCrewPoint();
}

void CrewMapConfiguration::UpdateCrewPoint(const BaseEnemy& enemy, bool reduce) {
  const EnemyType rank = RankOf(enemy.enemyType);
  int points = 0;
  if (!SurvivalConfig().TryGetCrewPoint(rank, points)) {
    return Log::Error("Crew point not found for enemy type: {0}", rank);
  }
  _currentCrewPoint += reduce ? -points : points;
  Bus::Publish(CrewPointData{_currentCrewPoint});
  // With a band of 10 to 20, a death that takes the crew from 12 to 9 refills at once, and one
  // from 16 to 14 starts a pause. A spawn that leaves it inside the band does neither.
  if (_currentCrewPoint < _minCrewPoint) {
    CheckCrewPoint();
  } else if (reduce) {
    StartCoolDown();
  }
}

void CrewMapConfiguration::CheckCrewPoint() {
  if (_currentCrewPoint < _maxCrewPoint) return Refill().Forget();
  _isPauseCoolDown = false;
  _canCoolDown = true;
}

void CrewMapConfiguration::ResetValue() {
  _currentCrewPoint = _indexTimeCap = _nextTimeCap = 0;
  _poolIdData.clear();
  _spawnTokenSource.Renew();
}

void CrewMapConfiguration::HandleEnemySpawnedMsg(const EnemySpawned& message) {
  const Ref<BaseEnemy> enemy = message.Enemy.As<BaseEnemy>();
  if (!enemy) return Log::Warning("EnemySpawned message received with null BaseEnemy.");
  UpdateCrewPoint(*enemy, false);
  // The points are taken off by the same rank lookup that added them, so the sum stays right only
  // if the enemy's type does not change while it lives.
  WhenKilled(*enemy, *this, [this](const Damage& damage) { HandleEnemyDeath(damage); });
}

void CrewMapConfiguration::HandleEnemyDeath(const Damage& damage) {
  const Ref<BaseEnemy> enemy = damage.Target.As<BaseEnemy>();
  if (!enemy) return Log::Warning("EnemyDeath message received with null BaseEnemy.");
  UpdateCrewPoint(*enemy, true);
}

Task<> CrewMapConfiguration::Refill() {
  const bool wasCancelled = co_await TriggerSpawn(kCrewWave).WasCancelled();
  // The flags are set after a cancelled burst too, so that a later death can start a pause. Only a
  // burst that ran its course starts one itself.
  _isPauseCoolDown = false;
  _canCoolDown = true;
  Log::Info("### Trigger Spawn Done ##");
  if (!wasCancelled) StartCoolDown();
}

Task<> CrewMapConfiguration::TriggerSpawn(int waveIndex) {
  const CancelToken token = _spawnTokenSource.Token();
  // The target is fixed when the burst starts. From a crew of 8 with a burst of 15 and a maximum
  // of 20, it is 23, so the maximum ends the burst. The last enemy may carry the crew past the
  // limit, as its points count only once it has spawned.
  const int target = _currentCrewPoint + crewPointSpawn;
  while (_currentCrewPoint < std::min(target, _maxCrewPoint) && CanRefill() && !token.IsCancelled()) {
    // A failed spawn adds no points, so going on could repeat it without end.
    if (!co_await SpawnOne(waveIndex, token)) break;
  }
}

void CrewMapConfiguration::StartCoolDown() {
  if (!_canCoolDown || _currentCrewPoint >= _maxCrewPoint) return;
  // The change of band checks the crew itself.
  if (_battleTime < _nextTimeCap && _nextTimeCap - _battleTime < coolDownDuration) return;
  Log::Info("### Start Cool Down ##");
  // Marks a pause as running, so that further deaths do not start its timer afresh.
  _canCoolDown = false;
  if (CanRefill()) CallAfter(coolDownDuration, _coolDownTrigger.Renew() | DestroyToken(), [this] { EndCoolDown(); });
}

void CrewMapConfiguration::EndCoolDown() {
  if (_isPauseCoolDown) {
    _canCoolDown = true;
    return;
  }
  Log::Info("### End Cool Down ##");
  Refill().Forget();
}
