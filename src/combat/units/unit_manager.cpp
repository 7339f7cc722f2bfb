/*
 * Runs units through their lives, from spawn to death or clearing away. Both ways of spawning an
 * enemy get an object from the pool, reset it in `StartLife`, register it in `Enlist` and start
 * its brain last. `enemies` keeps the dead, while `enemiesLife` and `enemiesCanHitMark` lose an
 * enemy as soon as it is killed. `OnKilled` and `OnDespawned` undo what `Enlist` did, and
 * whichever comes first leaves the other nothing to remove from the living. `SetUp` must have
 * given it the team manager before any enemy is enlisted.
 */
#include "combat/units/unit_manager.h"

#include <limits>

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/units/enemy_brain.h"
#include "combat/units/team_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/vitals/living_foe.h"
#include "config/core/config_constants.h"
#include "domain/messages/combat_messages.h"
#include "foundation/helpers/list_extensions.h"
#include "foundation/pools/pool_manager.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/draw/drawable.h"

REGISTER_COMPONENT(UnitManager)

namespace {

constexpr Vec3 kAppearOffset{0, 2, 0};
constexpr int kHeroSortingOrder = 1000;  // as in the heroes' template

void StartBrain(const BaseEnemy& enemy) {
  if (const Ref<IEnemyBrain> brain = enemy.GetComponentInChildren<IEnemyBrain>()) brain->Initialize();
}

}  // namespace

void UnitManager::Inject(Scope& scope) { Resolver = scope; }

Task<bool> UnitManager::Herald(Vec3 position, bool showFx) {
  // Only the effect depends on `showFx`; the delay runs either way. A cancelled delay means that
  // this component was destroyed, and yields false.
  if (showFx) FXWrapper::ShowVFXAppearSmall(position + kAppearOffset);
  co_return !co_await Delay(timeDelaySpawnFx, DestroyToken()).WasCancelled();
}

Task<Ref<Character>> UnitManager::SpawnEnemy(std::string enemyName, Vec3 position, bool showFx,
                                             SpawnAction spawnAction) {
  if (showFx && !co_await Herald(position, true)) co_return nullptr;
  const auto request = co_await PoolManager::CreateSpawnRequest(enemyName).SetPosition(position).CallRequest();
  // The battle may have ended while the pool was loading, so the members must not be touched
  // before this check.
  if (!IsAlive()) co_return nullptr;
  if (!request.IsSuccess()) {
    Log::Error("Failed to spawn enemy with key {}! See error messages below. \n {}", enemyName, request.ErrorMessages);
    co_return nullptr;
  }
  const Ref<BaseEnemy> enemy = request.Result->GetComponentInChildren<BaseEnemy>();
  if (!enemy) {
    Log::Error("Failed to spawn enemy: {}. Enemy component not found.", enemyName);
    co_return nullptr;
  }

  StartLife(*enemy, enemyName);
  Enlist(*enemy, enemyName != enemy3003);
  NewEnemySpawn.Set(enemy);
  if (spawnAction) spawnAction(enemy);
  StartBrain(*enemy);
  co_return enemy;
}

Task<Ref<Character>> UnitManager::SpawnByReference(AssetRef enemyName, Vec3 position, bool showFx) {
  if (!co_await Herald(position, showFx)) co_return nullptr;
  const Ref<SceneObject> object = co_await PoolManager::Spawn(enemyName, {.position = position});
  if (!IsAlive()) co_return nullptr;
  const Ref<BaseEnemy> enemy = object->GetComponent<BaseEnemy>();

  StartLife(*enemy, enemyName.key);
  NewEnemySpawn.Set(enemy);
  Enlist(*enemy, true);
  StartBrain(*enemy);
  co_return enemy;
}

// Resets an object that may have lived before, and only then reads its life id. An id of 1003
// gives sorting order 3, while the name still ends in 1003.
void UnitManager::StartLife(BaseEnemy& enemy, const std::string& key) {
  enemy.Initialize();
  enemy.attributes->Initialize();
  enemy.ReInitialize();
  const int lifeId = enemy.vitals->LifeId();
  // Each is drawn over those before it, and none over a hero, however many there have been.
  enemy.meshRenderer->sortingOrder = lifeId % kHeroSortingOrder;
  enemy.Owner().name = fmt::format("{}_{}", key, lifeId);
  enemies.push_back(enemy);
}

void UnitManager::Enlist(BaseEnemy& enemy, bool canBeMarked) {
  enemiesLife.push_back(enemy);
  // Bosses and healing boxes count among the living but cannot be marked, whatever the caller
  // passes.
  if (canBeMarked && enemy.enemyType != EnemyType::Boss && enemy.enemyType != EnemyType::BoxHealing) {
    enemiesCanHitMark.push_back(enemy);
  }
  // The count is taken after the change: a third living enemy announces 3, and its death announces
  // 2.
  OnChangeEnemiesLife(enemy, true, static_cast<int>(enemiesLife.size()));
  // A pooled enemy may still hold the subscription of its last life. Without this step one death
  // would run `OnKilled` twice.
  enemy.vitals->OnKilled.Unsubscribe(this, &UnitManager::OnKilled);
  enemy.vitals->OnKilled.Subscribe(this, &UnitManager::OnKilled);
  // The rental ends when the object goes back to the pool. By then this manager or the enemy may
  // be gone, so both are tested before use.
  enemy.RentalToken()
      .OnCancel([self = Ref(this), gone = Ref(&enemy)] {
        if (self && gone) self->OnDespawned(gone);
      })
      .Keep();
  // The team first, so that its buffs count towards the starting health.
  teamManager->AddActor(ConfigConstants::TeamEnemy, enemy);
  enemy.vitals->Initialize();
  Bus::Publish(EnemySpawned{enemy});
}

Task<Ref<IAgent>> UnitManager::SpawnPlayer(std::string key, Vec3 position) {
  // The wait ends with this component, so that no hero is created for a battle that is over.
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  const Ref<Hero> spawned = Instantiate<Hero>(key, {.position = position, .scope = Resolver.Get(), .active = true});
  heroes.push_back(spawned);
  if (!hero) hero = spawned;
  co_return spawned;
}

void UnitManager::OnKilled(const Damage& damage) {
  Bus::Publish(UnitKilled{.killer = damage.Source, .victim = damage.Target});
  // The handler is subscribed to enemies only, so the target is expected to be a `BaseEnemy`.
  const Ref<BaseEnemy> enemy = damage.Target.As<BaseEnemy>();
  ListExtensions::RemoveFirst(enemiesLife, enemy);
  ListExtensions::RemoveFirst(enemiesCanHitMark, enemy);
  OnChangeEnemiesLife(enemy, false, static_cast<int>(enemiesLife.size()));
  teamManager->RemoveActor(ConfigConstants::TeamEnemy, enemy);
  LastPositionEnemyKilled = enemy->MidPosition();
  enemy->HandlerPassive().DettachAll();
}

void UnitManager::OnDespawned(const Ref<BaseEnemy>& enemy) {
  // A dead enemy was already taken off the living lists and its team by `OnKilled`, and it keeps
  // its entry in `enemies`.
  if (enemy->vitals->IsDead) return;
  // Takes out every entry of this object, including those left by earlier lives from the pool.
  std::erase(enemies, enemy);
  if (std::erase(enemiesLife, enemy) == 0) return;  // it has blown itself up, which counted as a kill
  std::erase(enemiesCanHitMark, enemy);
  teamManager->RemoveActor(ConfigConstants::TeamEnemy, enemy);
}

std::vector<Ref<IAgent>> UnitManager::GetEnemies(bool ignoreBoos) const {
  std::vector<Ref<IAgent>> living;
  for (const Ref<BaseEnemy>& enemy : enemies) {
    // The list holds the dead and may hold empty references, so each entry is tested here.
    if (enemy && !enemy->vitals->IsDead && !(ignoreBoos && enemy->enemyType == EnemyType::Boss))
      living.push_back(enemy);
  }
  return living;
}

void UnitManager::KillAllEnemy(bool ignoreBoos) {
  // Walks a copy, because deaths and despawns change the manager's own lists during the loop. The
  // copy's entries can go stale in turn, hence the null test.
  for (const Ref<IAgent>& enemy : GetEnemies(ignoreBoos)) {
    if (!enemy) continue;
    // One point above its health: an enemy with 40 left is hit for 41. The hero is named as the
    // source, so these deaths are published as its kills.
    enemy->Vitals()->TakeDamage(Damage(enemy->Vitals()->Health + 1, Vec3(0), enemy->MidPosition(), DamageType::Kinetic,
                                       hero, enemy, SourceDamageType::Weapon));
  }
}

Ref<IAgent> UnitManager::ScanNearestAgent(const Ref<IAgent>& source) const {
  if (!source) return nullptr;
  // Distances are measured in the plane, so a difference in depth does not count.
  const Vec2 from(source->MidPosition());
  Ref<IAgent> nearest;
  float shortest = std::numeric_limits<float>::max();
  for (const Ref<BaseEnemy>& enemy : enemies) {
    if (!IsLivingFoe(enemy, source)) continue;
    // The comparison is strict, so of two enemies at the same distance the one listed first wins.
    // With no living foe the result stays null.
    if (const float distance = glm::distance(from, Vec2(enemy->MidPosition())); distance < shortest) {
      shortest = distance;
      nearest = enemy;
    }
  }
  return nearest;
}
