/*
 * Turns timers and deaths into the single firing of a point, and ties a spawned enemy back to the
 * point that asked for it. SetEnemy forwards the enemy's death to OnDeath, which other points may
 * be counting through FireAfterDeaths. Waits and subscriptions hang on cancel tokens, so renewing
 * a source ends them.
 */
#include "map/waves/spawn_point.h"

#include "ai/brains/enemy_brain_configs.h"
#include "combat/actors/character.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/wait.h"

Subscription WhenKilled(Character& enemy, Object& owner, std::function<void(const Damage&)> handler) {
  const CancelSource life = CancelSource::Linked({enemy.RentalToken()});
  const auto once = [life, handler = std::move(handler)](const Damage& damage) {
    // Cancelled before the handler runs, so a second kill event raised from within it is not
    // passed on.
    life.Cancel();
    handler(damage);
  };
  return enemy.vitals->OnKilled.Subscribe(&owner, once).Until(life.Token());
}

void ISpawnPoint::SetEnemy(Character& enemy) {
  WhenKilled(enemy, dynamic_cast<Object&>(*this), [this](const Damage& damage) {
    OnDeath(damage);
  }).Until(released.Token());
  if (const auto configs = enemy.GetComponentInChildren<EnemyBrainConfigs>()) {
    configs->SetBoundPatrol(!CanNotPatrol, UseBoundPatrol, HorizontalBoundPatrol, BoundPatrolStart, BoundPatrolEnd);
  }
}

void ISpawnPoint::OnDestroy() { released.Renew(); }

void ISpawnPoint::Fire() {
  if (IsTrigged) return;
  OnTrigger(*this);
  IsTrigged = true;
}

Task<> ISpawnPoint::FireAfter(float seconds) { return FireAfter(this, seconds, released.Token()); }

Task<> ISpawnPoint::FireAfter(Ref<ISpawnPoint> point, float seconds, CancelToken token) {
  // The point may be gone after the wait, hence the Ref and the test before firing.
  if (!co_await Delay(seconds, token).WasCancelled() && point) point->Fire();
}

void ISpawnPoint::FireAfterDeaths(const std::vector<Ref<ISpawnPoint>>& watched, float seconds) {
  const CancelToken token = watching.Renew();
  _enemiesTrigger.clear();
  const auto count = [this, seconds, awaited = watched.size()](const Damage& damage) {
    const int lifeId = damage.Target->Vitals()->LifeId();
    // Each life counts once: with two points watched, deaths of lives 7, 7 and 9 start the pause
    // at 9.
    if (IsTrigged || std::ranges::count(_enemiesTrigger, lifeId) > 0) return;
    _enemiesTrigger.push_back(lifeId);
    if (_enemiesTrigger.size() == awaited) FireAfter(seconds).Forget();
  };
  for (const Ref<ISpawnPoint>& point : watched) point->OnDeath.Subscribe(this, count).Until(token);
}
