/*
 * Two boons that act once per enemy life share the bookkeeping here. Each one subscribes to a
 * message for what happens later and also goes through the enemies already present, and both
 * routes end in Claim, which lets a life through once. A claim is dropped when its agent is
 * killed, so the set holds only lives still running.
 */
#include "combat/boons/handlers/once_per_life.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_handlers.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/status/clouds.h"
#include "combat/status/status_manager.h"
#include "combat/units/unit_manager.h"
#include "domain/messages/combat_messages.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"

REGISTER_BOON_HANDLER(ShockingThunder60Handler, BoonIds::_60ShockingThunder, &ShockingThunder60Handler::Initialize)
REGISTER_BOON_HANDLER(PoisonFireDuo61Handler, BoonIds::_61PoisonFireDuo)

void OncePerLifeHandler::Inject(Scope& scope) { unitManager = scope.TryResolve<UnitManager>(); }

// Without a unit manager the list is empty, and the handlers work from messages alone.
std::vector<Ref<IAgent>> OncePerLifeHandler::PresentEnemies() const {
  return unitManager ? unitManager->GetEnemies() : std::vector<Ref<IAgent>>();
}

bool OncePerLifeHandler::Claim(const Ref<IAgent>& agent) {
  const int lifeId = agent->Vitals()->LifeId();
  if (!claimedLives.insert(lifeId).second) return false;
  // The id is copied into the callback because the agent may have a new one later. Take(1) ends
  // the subscription with the first death, so later lives of the same agent do not pile up
  // callbacks.
  Observe(agent->Vitals()->OnKilled).Take(1).Subscribe(this, [this, lifeId] {
    claimedLives.erase(lifeId);
    OnClaimedLifeEnded(lifeId);
  });
  return true;
}

void ShockingThunder60Handler::OnStart() {
  Bus::Subscribe<EnemySpawned>(this, [this](const EnemySpawned& spawned) { Strike(spawned.Enemy).Forget(); });
  for (const Ref<IAgent>& enemy : PresentEnemies()) Strike(enemy).Forget();
}

Task<> ShockingThunder60Handler::Strike(Ref<IAgent> enemy) {
  const auto ability = FindAbility<ShockingThunder60Ability>(_source);
  // Claim comes last because it uses up the life: an enemy that appears while the ability is
  // missing is not marked as struck.
  if (!ability || !Claim(enemy)) co_return;
  co_await Delay(DELAY, DestroyToken());
  // The enemy may have been destroyed during the delay.
  if (!enemy) co_return;
  FXWrapper::ShowFXShockingThunder60(enemy);
  enemy->Vitals()->TakeDamage(
      BoonHit(_source, enemy, DamageType::Lightning, ability->ThunderstruckDamage, BoonIds::_60ShockingThunder));
}

void PoisonFireDuo61Handler::OnStart() {
  _owner = GetComponentInParent<Character>();
  Bus::Subscribe<OnStatusEffectChanged>(this, [this](const OnStatusEffectChanged& change) { Examine(change.onAgent); });
  for (const Ref<IAgent>& enemy : PresentEnemies()) Examine(enemy);
}

void PoisonFireDuo61Handler::Examine(const Ref<IAgent>& agent) {
  const Ref<Character> character = agent.As<Character>();
  // Status changes are reported for agents of any kind and state, so the dead and the inactive are
  // dropped before a life is claimed.
  if (!character || character->vitals->IsDead || !character->Owner().IsActive()) return;
  const StatusManager& statuses = StatusesOf(*character);
  if (!statuses.HasStatus(StatusIdentifier::Fire) || !statuses.HasStatus(StatusIdentifier::Poison)) return;
  // Either status may come first. The change that completes the pair claims the life, and later
  // changes stop here.
  if (!Claim(character)) return;
  SpawnCloud(character->MidPosition()).Forget();
  Debug::Log("<color=orange>PoisonFireDuo61Handler: Triggered poison fire cloud for " + character->Owner().name +
             "</color>");
}

Task<> PoisonFireDuo61Handler::SpawnCloud(Vec3 position) {
  const auto duo = FindAbility<PoisonFireDuo61Ability>(_owner);
  if (!duo) co_return;
  const auto cloud = (co_await FXWrapper::ShowFXPoisonFireCloud(position))->GetComponent<FirePoisonCloud>();
  // The owner may vanish while the effect loads. The cloud then gets no data but still expires.
  // Damage is a percentage, so 25 is passed as 0.25.
  if (_owner) cloud->SetData(_owner, _owner->attributes->GetAttack(), duo->IntervalTime, duo->Damage / 100);
  cloud->ExpireAfter(duo->Duration);
}

void PoisonFireDuo61Handler::OnClaimedLifeEnded(int lifeId) {
  Debug::Log(fmt::format("<color=orange>PoisonFireDuo61Handler: remove {}</color>", lifeId));
}
