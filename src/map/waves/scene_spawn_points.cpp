/*
 * Gives placed points their position and sets some of them listening for what fires them. An
 * ambush listens from the moment it is enabled, so it may fire before its wave starts, while death
 * watchers begin in OnStart.
 */
#include "map/waves/scene_spawn_points.h"

#include "domain/run/battle_data.h"
#include "map/objects/hero_touch.h"
#include "platform/core/scope.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(BaseSpawnPoint)
REGISTER_COMPONENT(BoxSpawnPoint)
REGISTER_COMPONENT(DelaySpawnPoint)
REGISTER_COMPONENT(EnemyDeathSpawnPoint)
REGISTER_COMPONENT(DelayEnemyDeathSpawnPoint)

void BaseSpawnPoint::SetReference(int index) {
  PointId = index;
  position = GetTransform();
}

void BoxSpawnPoint::SetReference(int index) {
  PointId = index;
  position = GetTransform().Child(0);
}

void BoxSpawnPoint::OnEnable() {
  WhenHeroEnters(*this, [this] { Fire(); });
}

// An empty entry would be counted among the awaited deaths and dereferenced when FireAfterDeaths
// subscribes.
void DeathWatchingSpawnPoint::SetReference() { std::erase(enemiesDeath, nullptr); }

void DeathWatchingSpawnPoint::Inject(Scope& scope) { battleData = scope.Resolve<BattleData>(); }

void DeathWatchingSpawnPoint::OnStart() {
  if (battleData->gameMode == GameMode::Tower) return;
  FireAfterDeaths({enemiesDeath.begin(), enemiesDeath.end()}, PauseAfterDeaths());
}
