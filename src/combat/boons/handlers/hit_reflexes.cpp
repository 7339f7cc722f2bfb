/*
 * Hits on the hero are answered here with fire, cold, poison or lightning. The first three
 * handlers go through Listen, which hooks the hero's own damage processor and passes on hits that
 * were not dodged and left him alive. The lightning handler listens on the bus instead and makes
 * its own tests. Effects that last beyond the call run as detached tasks, which look again at the
 * hero or enemy after waiting.
 */
#include "combat/boons/handlers/hit_reflexes.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_handlers.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/elemental_boons.h"
#include "combat/boons/handlers/boon_reader.h"
#include "combat/boons/handlers/poison_burst.h"
#include "combat/damage/character_damage_event_processor.h"
#include "combat/damage/damage_filters.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/status/chain_lightning_applier.h"
#include "combat/status/status_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/math/scalar.h"

REGISTER_BOON_HANDLER(FlammableCoating37Handler, BoonIds::_37FlammableCoating)
REGISTER_BOON_HANDLER(FrozenTouch44Handler, BoonIds::_44FrozenTouch)
REGISTER_BOON_HANDLER(PoisonReflex53Handler, BoonIds::_53PoisonReflex)
REGISTER_BOON_HANDLER(LightningReflex55Handler, BoonIds::_55LightningReflex)

namespace {

constexpr size_t kLightningReflexCandidates = 5;
constexpr float kTimeBetweenChains = 0.5f;

}  // namespace

void HitReflex::Listen() {
  // The subscription belongs to this component, and the hero is taken afresh from each hit, so no
  // answer relies on a stored reference.
  GetComponentInParent<Hero>()->damageEventProcessor->OnBeforeInvulnerable.Subscribe(this, [this](const Damage& hit) {
    const Ref<Hero> hero = hit.Target.As<Hero>();
    if (hero && !hero->vitals->IsDead && !hit.IsDodge) Answer(hit, *hero);
  });
}

void FlammableCoating37Handler::OnStart() {
  boon = BoonFor<FlammableCoating37>(*this, BoonIds::_37FlammableCoating);
  if (boon) Listen();
}

void FlammableCoating37Handler::Answer(const Damage&, Hero& hero) { Burst(hero).Forget(); }

Task<> FlammableCoating37Handler::Burst(Ref<Hero> hero) {
  // The burst waits until the frame after the hit, and the hero may have died by then, hence the
  // second test.
  co_await NextFrame(DestroyToken());
  if (hero->vitals->IsDead) co_return;
  const Vec3 center = hero->characterActor->Center();
  FXWrapper::ShowFXFireExplode33(center);
  for (const Ref<Character>& enemy : CharactersAround(center, boon->explodeRadius, Layers::EnemiesMask)) {
    if (!enemy.Is<BaseEnemy>()) continue;
    enemy->vitals->TakeDamage(BoonHit(hero, enemy, DamageType::Fire, boon->explodeDamage, boon->DbKey()));
    // Damage is sent to every enemy found, but one whose shield covers it against the hero does
    // not catch fire.
    if (!enemy->HasShieldBlock() || enemy->CanTakeDamageWithShield(hero)) Afflict(hero, enemy, DamageType::Fire);
  }
}

void FrozenTouch44Handler::OnStart() {
  boon = BoonFor<FrozenTouch44>(*this, BoonIds::_44FrozenTouch);
  if (boon) Listen();
}

void FrozenTouch44Handler::Answer(const Damage& hit, Hero& hero) {
  // A source that is no character is a trap.
  const Ref<Character> attacker = hit.Source.As<Character>();
  // A hero who takes no damage at the moment does not strike back.
  if (!attacker || hero.vitals->takeNoDamage) return;
  attacker->vitals->TakeDamage(BoonHit(hero, attacker, DamageType::Cold, boon->counterDamage, boon->DbKey()));
  // The counter damage has already been dealt. Only the chill and its effect are withheld from one
  // that is no BaseEnemy or whose statuses are locked.
  if (!attacker.Is<BaseEnemy>() || StatusesOf(*attacker).LockStatus) return;
  FXWrapper::ShowFrozenTouch44(attacker);
  Afflict(hero, attacker, DamageType::Cold);
}

void PoisonReflex53Handler::OnStart() {
  boon = BoonFor<PoisonReflex53>(*this, BoonIds::_53PoisonReflex);
  if (boon) Listen();
}

void PoisonReflex53Handler::Answer(const Damage&, Hero& hero) {
  if (!hero.vitals->takeNoDamage) BurstIntoPoison(hero, hero, boon, Layers::EnemiesMask).Forget();
}

void LightningReflex55Handler::OnStart() {
  boon = BoonFor<LightningReflex55>(*this, BoonIds::_55LightningReflex);
  if (boon) Bus::Subscribe<Damage>(this, &LightningReflex55Handler::Answer, {HeroTeamIdDamageMessageFilter()});
}

Task<> LightningReflex55Handler::Answer(Damage hit) {
  const Ref<Hero> hero = hit.Target.As<Hero>();
  // A hit worth nothing, such as one wholly absorbed, sends no lightning.
  if (!hero || hero->vitals->IsDead || Math::Approximately(hit.Value, 0)) co_return;
  auto nearby =
      CharactersAround(hero->characterActor->Center(), boon->radius, Layers::EnemiesMask, kLightningReflexCandidates);
  // This runs after the search has been cut to five candidates, so fewer may remain, or none, in
  // which case no chain is sent.
  std::erase_if(nearby, [](const Ref<Character>& found) { return !CanBeHurt(*found); });
  const Ref<BaseEnemy> enemy = nearby.empty() ? nullptr : Random::Pick(nearby).As<BaseEnemy>();
  // All chains go to the one enemy picked above. With a chainNumber of 3 they leave at 0, 0.5 and
  // 1 second, and the loop ends early if the hero or the enemy is gone after a wait.
  for (int i = 0; i < boon->chainNumber && hero && enemy; ++i) {
    ChainLightningApplier::ApplyChainLightningStatusEffect(hero, enemy, false, true, DestroyToken()).Forget();
    co_await Delay(kTimeBetweenChains, DestroyToken());
  }
}
