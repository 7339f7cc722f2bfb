/*
 * These handlers turn damage messages about enemies into boon effects. Each subscribes through
 * Watch when it starts, three of them only if their boon is found, and Watch sends a message to
 * OnEnemyHurt or OnEnemyKilled by whether the target is dead on delivery. The two explosion
 * handlers then ask IsNewKill, so that further messages about the same body do not set off another
 * blast.
 */
#include "combat/boons/handlers/enemy_watchers.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_handlers.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_boons.h"
#include "combat/boons/handlers/boon_reader.h"
#include "combat/boons/handlers/poison_burst.h"
#include "combat/damage/damage_filters.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/status/status_manager.h"
#include "movement/body/character_actor.h"
#include "platform/math/random.h"

REGISTER_BOON_HANDLER(FireExplode33Handler, BoonIds::_33_FireExplode)
REGISTER_BOON_HANDLER(PoisonExplosion48Handler, BoonIds::_48PoisonExplosion)
REGISTER_BOON_HANDLER(DeepFreeze43Handler, BoonIds::_43DeepFreeze)
REGISTER_BOON_HANDLER(PoisonColdDuo64Handler, BoonIds::_64PoisonColdDuo)

void EnemyWatcher::Watch() {
  // A lethal hit goes to OnEnemyKilled alone, because the target's state is read when the message
  // arrives, not from the hit.
  Bus::Subscribe<Damage>(
      this, [this](const Damage& hit) { hit.Target->Vitals()->IsDead ? OnEnemyKilled(hit) : OnEnemyHurt(hit); },
      {TeamIdDamageMessageFilter(Formulas::ENEMY_TEAM_ID)});
}

bool EnemyWatcher::IsNewKill(const Damage& hit) {
  // The id is stored even when the answer is false, so a sourceless death also uses up its life.
  // Hits with a source on dead lives 7, 7, 8 give true, false, true.
  const int lifeId = hit.Target->Vitals()->LifeId();
  return std::exchange(lastLifeId, lifeId) != lifeId && hit.Source;
}

void FireExplode33Handler::OnStart() {
  boon = BoonFor<FireExplode33>(*this, BoonIds::_33_FireExplode);
  if (boon) Watch();
}

void FireExplode33Handler::OnEnemyKilled(const Damage& hit) {
  const Ref<BaseEnemy> dead = hit.Target.As<BaseEnemy>();
  // IsNewKill stands first so that the life is recorded even if the status test then fails.
  if (!IsNewKill(hit) || !dead || !StatusesOf(*dead).DiedWith(StatusIdentifier::Fire)) return;
  const Vec3 center = dead->characterActor->Center();
  for (const Ref<Character>& enemy : CharactersAround(center, boon->explosionRadius, Layers::EnemiesMask)) {
    if (!enemy.Is<BaseEnemy>()) continue;
    FXWrapper::ShowFXFireExplode33(center);
    // The shield is judged from the centre of the explosion, not from where the killer stands.
    if (!enemy->CanTakeDamageWithShield(center)) continue;
    enemy->vitals->TakeDamage(BoonHit(hit.Source, enemy, DamageType::Fire, boon->explosionDamage, boon->DbKey()));
    Afflict(hit.Source, enemy, DamageType::Fire);
  }
}

void PoisonExplosion48Handler::OnStart() {
  boon = BoonFor<PoisonExplosion48>(*this, BoonIds::_48PoisonExplosion);
  if (boon) Watch();
}

void PoisonExplosion48Handler::OnEnemyKilled(const Damage& hit) {
  const Ref<Character> dead = hit.Target.As<Character>();
  if (!IsNewKill(hit) || !dead || !StatusesOf(*dead).DiedWith(StatusIdentifier::Poison)) return;
  // This mask is FightersMask, where the fire explosion above uses EnemiesMask. The boon cannot be
  // null here, since Watch ran only after it was found.
  BurstIntoPoison(dead, hit.Source, boon, Layers::FightersMask).Forget();
}

void DeepFreeze43Handler::OnStart() {
  if (BoonFor<DeepFreeze43>(*this, BoonIds::_43DeepFreeze)) Watch();
}

void DeepFreeze43Handler::OnEnemyHurt(const Damage& hit) {
  const auto ability = FindAbility<DeepFreeze43Ability>(hit.Source);
  const Ref<Character> target = hit.Target.As<Character>();
  // The shatter's own hit comes back here if a shield of virtual health takes it.
  if (!ability || !target || target == shattering) return;
  AgentVitals& vitals = *target->vitals;
  // The threshold is a percentage of maximum health: 20 with a maximum of 500 gives 100, and an
  // enemy at exactly 100 still shatters.
  const float limit = ability->EnemyHealthThreshold * target->attributes->GetMaxHealth() / 100;
  if (vitals.GetHealth() > limit || vitals.takeNoDamage || vitals.IsLockHealth) return;
  if (const auto enemy = target.As<BaseEnemy>(); enemy && enemy->enemyType == EnemyType::Boss) return;
  if (!StatusesOf(*target).HasStatus(StatusIdentifier::Slow)) return;

  // The hit below is published while this handler is still working. Keeping the outer value lets a
  // shatter nested in another put back the target that the outer one guards.
  const Ref<IAgent> outer = std::exchange(shattering, target);
  vitals.Damage(Damage(vitals.GetHealth(), DamageType::Cold, hit.Source, target,
                       {SourceDamageType::Boon, BoonIds::_43DeepFreeze}));
  shattering = outer;
  FXWrapper::ShowFXDeepFreeze43(target);
}

void PoisonColdDuo64Handler::OnStart() {
  _owner = GetComponentInParent<Hero>();
  Watch();
}

void PoisonColdDuo64Handler::OnEnemyKilled(const Damage& hit) {
  const auto duo = FindAbility<PoisonColdDuo64Ability>(_owner);
  // The roll must be strictly below the chance: with 30, a roll of 29 heals and 30 does not.
  if (!duo || duo->HealingChance <= static_cast<float>(Random::Range(0, 100))) return;
  const AgentAttributes& stats = *_owner->attributes;
  // The bonus is in percent and the factor never falls below 1. A factor of 1 with a bonus of 20
  // gives 1.2, so 5 percent of 200 health heals 12.
  const float factor = stats.GetHealingFactor() + stats.GetModifiedValue(AttributeType::Healing) / 100;
  const float amount = duo->HealingAmount * stats.GetMaxHealth() / 100 * std::max(factor, 1.0f);
  _owner->vitals->Heal(Heal(amount, hit.Target->Attributes(), _owner->attributes));
}
