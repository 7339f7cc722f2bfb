/*
 * Carries a wave from its start to the report that its enemies are gone. SpawnEnemies arms the
 * points; a point that fires leads through EnemyDeathOnTrigger to SpawnEnemy, and the enemy that
 * arrives is bound to point and wave in Adopt. Deaths and failed spawns meet in
 * CheckCompletedWave, which each kind of wave defines for itself. The points must be in place
 * before Init counts them.
 */
#include "map/waves/wave.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "config/setup/game_setup.h"
#include "domain/messages/battle_messages.h"
#include "foundation/logging/debug.h"
#include "map/rooms/room_search.h"
#include "map/waves/scene_spawn_points.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"

REGISTER_COMPONENT(WaveEnemy)
REGISTER_COMPONENT(BaseMapLayoutEnemy)
REGISTER_COMPONENT(RemoteMapLayoutEnemy)

void IWaveEnemy::Init(int indexWave, std::function<void(int)> onKillAllEnemy) {
  CountEnemies();
  WaveId = indexWave;
  _onKillAllEnemy = std::move(onKillAllEnemy);
}

int IWaveEnemy::CountEnemies() {
  // The stored number is what a table's wave measures its deaths against, so it has to be counted
  // again if a point is switched on or off.
  return CountEnemyPoints = std::ranges::count_if(Points, [](const auto& point) { return point->IsActive; });
}

void IWaveEnemy::SpawnEnemies() {
  // A deactivated wave leaves before the flag is set, so it can still be spawned once it is
  // activated again.
  if (IsDeactivated || std::exchange(IsSpawned, true)) return;
  for (const Ref<ISpawnPoint>& point : Points) {
    if (!point->IsActive) continue;
    if (point->IsTrigged) {
      // It fired before anyone listened, as an ambush that the hero walked into during an earlier wave.
      EnemyDeathOnTrigger(*point);
      continue;
    }
    // Subscribed before Init, so that a point which fires while it is being armed is still heard.
    point->OnTrigger.Subscribe(this, &IWaveEnemy::EnemyDeathOnTrigger);
    point->Init().Forget();
  }
}

void IWaveEnemy::KillAllEnemy() const {
  if (_onKillAllEnemy) _onKillAllEnemy(WaveId);
}

// Deaths are also watched under this token, so enemies left alive no longer count towards the
// wave.
void IWaveEnemy::Dispose() { cts.Renew(); }

void IWaveEnemy::EnemyDeathOnTrigger(ISpawnPoint& point) {
  // Dropping the listeners keeps a point from bringing a second enemy to this wave.
  point.OnTrigger.Clear();
  if (!IsDeactivated && point.IsActive && point.position) SpawnEnemy(this, point).Forget();
}

Task<> IWaveEnemy::SpawnEnemy(Ref<IWaveEnemy> wave, Ref<ISpawnPoint> point) {
  // Taken before the wait, because a later Dispose gives the source a new token and this spawn
  // must answer to the old one.
  const CancelToken token = wave->cts.Token();
  Ref<Character> enemy;
  try {
    enemy = co_await wave->unitManager->SpawnEnemy(point->EnemyName, point->position->Position(), /*showFx=*/true)
                .WithCancellation(token);
  } catch (const std::exception&) {
    // Outside test mode the error passes silently; either way the enemy stays empty and the
    // failure is counted below.
    if (GameSetup::Instance()->IsTest) Log::Exception("a wave's spawn");
  }
  // The wave may have been destroyed during the wait.
  if (!wave) co_return;
  if (enemy) {
    wave->Adopt(*point, *enemy);
  } else {
    ++wave->NumberFailedSpawns;
    wave->CheckCompletedWave();
  }
}

void IWaveEnemy::Adopt(ISpawnPoint& point, Character& enemy) {
  point.SetEnemy(enemy);
  // It makes its entrance facing him, and some wind up their first shot in it.
  if (unitManager->hero) enemy.characterActor->FacingTarget(unitManager->hero->MidPosition());
  WhenKilled(enemy, dynamic_cast<Object&>(*this), [this](const Damage&) { CheckCompletedWave(); }).Until(cts.Token());
  // The boss keeps this callback and may outlive the wave, so it holds a Ref and checks it.
  const auto release = [wave = Ref(this)] {
    if (wave) wave->KillAllEnemyChild();
  };
  if (auto* foe = dynamic_cast<BaseEnemy*>(&enemy); foe && foe->HoldsWave(release)) IsBossSpawnChild = true;
  ++NumberEnemySpawn;
}

void IWaveEnemy::KillAllEnemyChild() {
  IsBossSpawnChild = false;
  KillAllEnemy();
}

void WaveEnemy::SetReference() {
  EnemyPoints = SwitchedOnBelow<BaseSpawnPoint>(Owner());
  for (int index = 0; const Ref<BaseSpawnPoint>& point : EnemyPoints) {
    // The index runs over the switched-on places in hierarchy order, including those whose
    // IsActive is false. It must be given before the second call, which lets a point tidy its own
    // references.
    point->SetReference(index++);
    point->SetReference();
  }
  Points.assign(EnemyPoints.begin(), EnemyPoints.end());
}

void WaveEnemy::DeactivateWave(bool deactivate) {
  IsDeactivated = deactivate;
  if (!deactivate || !IsSpawned) return;
  // Enemies already spawned stay bound to the wave; only points that have yet to fire are
  // silenced.
  for (const Ref<ISpawnPoint>& point : Points) point->OnTrigger.UnsubscribeAll(this);
}

void WaveEnemy::BeforeInitSpawnPoint(const std::function<void(int, BaseSpawnPoint&)>& action) const {
  if (!action) return;
  // The index equals the PointId that SetReference gave, as both walk the same list.
  for (int index = 0; const Ref<BaseSpawnPoint>& point : EnemyPoints) action(index++, *point);
}

void WaveEnemy::AddSpawnPoint(Ref<BaseSpawnPoint>) { throw std::logic_error("A placed wave takes no further points"); }

void WaveEnemy::CheatLogEnemy() const {
  std::string line = "enemy not trigger: ";
  for (const Ref<BaseSpawnPoint>& point : EnemyPoints) {
    if (point->IsActive && !point->IsTrigged) line += point->Owner().name + "-" + point->EnemyName;
  }
  Debug::Log(line);
}

void WaveEnemy::CheatVictory() {
  // With five points, all active, the check raises the count to six and does not report, so the
  // report is made explicitly.
  numberEnemyDeath = CountEnemies();
  CheckCompletedWave();
  KillAllEnemy();
}

void WaveEnemy::CheatNextMap() {
  Dispose();
  // One short of the total, since CheckCompletedWave adds the last death itself.
  numberEnemyDeath = CountEnemies() - 1;
  CheckCompletedWave();
}

void WaveEnemy::Inject(Scope& scope) { unitManager = scope.Resolve<UnitManager>(); }

void WaveEnemy::OnEnable() {
  numberEnemyDeath = 0;
  IsBossSpawnChild = false;
  IsSpawned = false;
}

void WaveEnemy::CheckCompletedWave() {
  ++numberEnemyDeath;
  Bus::Publish(RefreshUIBattle{});
  if (numberEnemyDeath == std::ssize(Points) && !IsBossSpawnChild) KillAllEnemy();
}

void RemoteWaveEnemy::Add(std::shared_ptr<ISpawnPoint> point) {
  // Points only refers to the point; ownPoints keeps it alive. The move comes last because the
  // position is still read from it.
  Points.emplace_back(point);
  places.push_back(point->position);
  ownPoints.push_back(std::move(point));
}

void RemoteWaveEnemy::Inject(Scope& scope) { unitManager = scope.Resolve<UnitManager>(); }

void RemoteWaveEnemy::CheckCompletedWave() {
  // With three active points the third death reports, and so does each later one unless a boss
  // holds the wave.
  if (++numberEnemyDeath >= CountEnemyPoints && !IsBossSpawnChild) KillAllEnemy();
  Bus::Publish(RefreshUIBattle{});
}

void BaseMapLayoutEnemy::SetReferences(int layoutId) {
  LayoutId = layoutId;
  // Waves that are switched off are included, unlike the points below them, which SwitchedOnBelow
  // filters.
  Waves = GetComponentsInChildren<WaveEnemy>(Inactive::Include);
  for (const Ref<WaveEnemy>& wave : Waves) wave->SetReference();
}
