#pragma once

#include "map/waves/spawn_point.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BaseSpawnPoint;
class UnitManager;

/// Enemies that come together. It spawns one for each point that fires, counts their deaths and tells the room when
/// they are gone. A spawn that fails counts as a death. The classes that derive from it are Objects.
class IWaveEnemy {
 public:
  virtual ~IWaveEnemy() = default;

  /// The callback, which may be empty, is given the wave's index.
  void Init(int indexWave, std::function<void(int)> onKillAllEnemy);
  /// The active points.
  int CountEnemies();
  /// Arms the active points, once.
  void SpawnEnemies();
  void KillAllEnemy() const;
  /// Abandons the spawns that are under way, and lets go of the enemies.
  void Dispose();

  std::vector<Ref<ISpawnPoint>> Points;
  int WaveId = 0;
  int CountEnemyPoints = 0;
  int numberEnemyDeath = 0;
  int NumberEnemySpawn = 0;
  int NumberFailedSpawns = 0;
  bool IsSpawned = false;
  bool IsDeactivated = false;
  /// A boss that splits holds the wave open until its children are dead.
  bool IsBossSpawnChild = false;

 protected:
  /// Counts one death.
  virtual void CheckCompletedWave() = 0;

  Ref<UnitManager> unitManager;

 private:
  static Task<> SpawnEnemy(Ref<IWaveEnemy> wave, Ref<ISpawnPoint> point);

  void EnemyDeathOnTrigger(ISpawnPoint& point);
  void Adopt(ISpawnPoint& point, Character& enemy);
  void KillAllEnemyChild();

  std::function<void(int)> _onKillAllEnemy;
  CancelSource cts;
};

/// A wave placed in a room, with its spawn points below it.
class WaveEnemy : public Component, public IWaveEnemy {
 public:
  void SetReference();
  void DeactivateWave(bool deactivate);
  void BeforeInitSpawnPoint(const std::function<void(int, BaseSpawnPoint&)>& action) const;
  /// Throws: its points are those of its template.
  void AddSpawnPoint(Ref<BaseSpawnPoint> point);

  void CheatLogEnemy() const;
  void CheatVictory();
  void CheatNextMap();

  void Inject(Scope& scope) override;
  void OnEnable() override;
  void OnDisable() override { Dispose(); }

  std::vector<Ref<BaseSpawnPoint>> EnemyPoints;

 private:
  void CheckCompletedWave() override;
};

/// A wave built from the rows of a table.
class RemoteWaveEnemy : public Object, public IWaveEnemy {
 public:
  void Add(std::shared_ptr<ISpawnPoint> point);
  void Inject(Scope& scope) override;

  /// Where its points stood when they were built.
  std::vector<Ref<Transform>> places;
  /// The point from which a survival room repeats it.
  int loopPoint = 0;

 private:
  void CheckCompletedWave() override;

  std::vector<std::shared_ptr<ISpawnPoint>> ownPoints;
};

/// One of a room's sets of places, which a table's rows fill with enemies.
class BaseMapLayoutEnemy : public Component {
 public:
  void SetReferences(int layoutId);

  int LayoutId = 0;
  std::vector<Ref<WaveEnemy>> Waves;
};

class RemoteMapLayoutEnemy : public BaseMapLayoutEnemy {};
