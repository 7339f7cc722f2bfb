#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/reactive.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class BaseEnemy;
class Character;
class Hero;
class IAgent;
class TeamManager;
struct Damage;

/// The battle's register of units. It spawns the hero and the enemies, announces their arrivals and deaths, and
/// answers who is still standing. The battle's scope hands it out.
class UnitManager : public Component {
 public:
  /// The small enemy that a splitting boss leaves. The hit mark never picks it.
  static constexpr const char* enemy3003 = "3003";

  using SpawnAction = std::function<void(Ref<IAgent>)>;

  void Inject(Scope& scope) override;
  void SetUp(std::shared_ptr<TeamManager> team) { teamManager = std::move(team); }

  /// With `showFx` an effect announces it, and it comes `timeDelaySpawnFx` later. `spawnAction` runs before its brain
  /// starts. Gives nothing if it could not be spawned, which is logged, or if the battle ended meanwhile.
  Task<Ref<Character>> SpawnEnemy(std::string enemyName, Vec3 position, bool showFx = false,
                                  SpawnAction spawnAction = {});
  /// By reference it always waits, and a failure fails the task.
  Task<Ref<Character>> SpawnEnemy(const std::same_as<AssetRef> auto& enemyName, Vec3 position, bool showFx = false) {
    return SpawnByReference(enemyName, position, showFx);
  }
  /// The caller initialises the hero and files it in its team.
  Task<Ref<IAgent>> SpawnPlayer(std::string key, Vec3 position);

  /// The living, in the order of their spawns. One that the pool has handed out before is listed once for each spawn.
  std::vector<Ref<IAgent>> GetEnemies(bool ignoreBoos = false) const;
  /// Has the hero hit each for more than its health, which defence or immunity can still stop.
  void KillAllEnemy(bool ignoreBoos = false);
  /// The living enemy nearest to the source, other than itself.
  Ref<IAgent> ScanNearestAgent(const Ref<IAgent>& source) const;

  float timeDelaySpawnFx = 0.5f;
  /// One entry for every spawn of the battle.
  std::vector<Ref<BaseEnemy>> enemies;
  std::vector<Ref<BaseEnemy>> enemiesLife;
  std::vector<Ref<BaseEnemy>> enemiesCanHitMark;
  /// The player's, the first to be spawned.
  Ref<Hero> hero;
  std::vector<Ref<Hero>> heroes;
  /// The enemy, whether it came or died, and how many now live.
  Event<Ref<BaseEnemy>, bool, int> OnChangeEnemiesLife;
  std::shared_ptr<TeamManager> teamManager;
  Vec3 LastPositionEnemyKilled{0};
  Ref<Scope> Resolver;
  ReactiveProperty<Ref<Character>> NewEnemySpawn;
  FIELDS(UnitManager, timeDelaySpawnFx)

 private:
  Task<Ref<Character>> SpawnByReference(AssetRef enemyName, Vec3 position, bool showFx);
  /// False if the battle ended meanwhile.
  Task<bool> Herald(Vec3 position, bool showFx);
  void StartLife(BaseEnemy& enemy, const std::string& key);
  void Enlist(BaseEnemy& enemy, bool canBeMarked);
  void OnKilled(const Damage& damage);
  /// Forgets one that is cleared away alive, as a bomb is with its room.
  void OnDespawned(const Ref<BaseEnemy>& enemy);
};
