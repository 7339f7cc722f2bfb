/*
 * Adds elemental effects to the hero's dash. DashHandler subscribes once to the start and end of
 * the dash, and each element acts at the moments it needs: fire notes where the dash began and
 * burns along the path at its end, cold bursts at the end, poison at the start, and lightning
 * chains from the end. Damage and status need the boon's record, while the fire, cold and poison
 * visuals appear without it. The double dash stands apart and just sets a number.
 */
#include "combat/boons/handlers/dash_handlers.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_handlers.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/general_abilities.h"
#include "combat/projectiles/projectile_static.h"
#include "combat/status/chain_lightning_applier.h"
#include "foundation/pools/pool_manager.h"
#include "movement/states/dash.h"
#include "platform/physics/physics_2d.h"

REGISTER_BOON_HANDLER(FireDash, BoonIds::_20__FireDash, &FireDash::Init)
REGISTER_BOON_HANDLER(LightningDash, BoonIds::_21_LightningDash, &LightningDash::Init)
REGISTER_BOON_HANDLER(ColdDash, BoonIds::_22_ColdDash, &ColdDash::Init)
REGISTER_BOON_HANDLER(PoisonDash, BoonIds::_23__PoisonDash, &PoisonDash::Init)
REGISTER_BOON_HANDLER(DoubleDash67Handler, BoonIds::_67DoubleDash, &DoubleDash67Handler::Init)

namespace {

// Limits the raycast, not the burning: the hero's own collider, if hit, uses up a place before it
// is skipped.
constexpr size_t kMostBurntByOneDash = 10;
constexpr float kBurstLife = 0.2f;

/// Shows the effect on the hero, and with the boon's record hurts and afflicts whoever stands in the zone.
template <class Ability>
Task<> Burst(Ref<Hero> hero, DamageType element, const char* effectKey, const char* zoneKey) {
  // Taken before the wait for the zone, so that effect and zone share one place even if the hero
  // moves on meanwhile.
  const Vec3 center = hero->MidPosition();
  PoolManager::Spawn(effectKey, {.position = center}).Forget();
  const auto ability = FindAbility<Ability>(hero);
  if (!ability) co_return;
  const auto zone = co_await PoolManager::Spawn(zoneKey, {.position = center, .token = hero->DestroyToken()});
  // Holds its own copy of the element, since the zone can call it after this coroutine has ended.
  // A hit that does no damage brings no status.
  const auto afflict = [element](const Damage& hit, const CalculatedDamage& result) {
    if (result.damage > 0) Afflict(hit.Source, hit.Target, element);
  };
  zone->template GetComponent<ProjectileStatic>()->Init(kBurstLife, BoonHit(hero, {}, element, ability->BonusDamage),
                                                        afflict);
}

}  // namespace

void DashHandler::Init(Ref<Hero> hero) {
  // Only the first Init can subscribe; a later one swaps the agent and leaves, or each dash would
  // be handled twice.
  if (std::exchange(agent, hero) || !agent->dash) return;
  agent->dash->OnDashStart.Subscribe(this, &DashHandler::OnDashStart);
  agent->dash->OnDashEnd.Subscribe(this, &DashHandler::OnDashEnd);
}

void FireDash::OnDashStart() {
  _startDashPosition = agent->MidPosition();
  PoolManager::Spawn("VFX_DashFire", {.parent = agent->MyTransform(), .token = DestroyToken()}).Forget();
}

void FireDash::OnDashEnd() {
  const auto ability = FindAbility<FireDashAbility>(agent);
  if (!ability) return;
  // A straight line from start to end: from (2, 1) to (8, 1) the ray has length 6, and turns on
  // the way are not followed.
  const Vec3 path = agent->MidPosition() - _startDashPosition;
  for (const RaycastHit2D& hit : Physics2D::RaycastAll(Vec2(_startDashPosition), Vec2(path), glm::length(path),
                                                       Layers::FightersMask, kMostBurntByOneDash)) {
    const Ref<Character> character = hit ? hit.collider->GetComponent<Character>() : nullptr;
    if (!character || agent->IsMySelf(character)) continue;
    Damage damage = BoonHit(agent, character, DamageType::Fire, ability->BonusDamage);
    // The hit and the shield test below both use the start of the dash, so a shield is judged from
    // where the hero came.
    damage.ImpactPosition = _startDashPosition;
    character->vitals->TakeDamage(damage);
    if (character->CanTakeDamageWithShield(_startDashPosition)) Afflict(agent, character, DamageType::Fire);
  }
}

void ColdDash::OnDashEnd() {
  Burst<ColdDashAbility>(agent, DamageType::Cold, "VFX_DashIce", "ColdDashProjectile").Forget();
}

void PoisonDash::OnDashStart() {
  Burst<PoisonDashAbility>(agent, DamageType::Poison, "VFX_DashPoison", "PoisonDashProjectile").Forget();
}

void LightningDash::OnDashEnd() {
  if (!FindAbility<LightningDashAbility>(agent)) return;
  ChainLightningApplier::ApplyChainLightningStatusEffect(agent, {}, true, true,
                                                         agent->vitals->DeadCancellationTokenRef())
      .Forget();
}

// Sets the count outright instead of adding to it, so a repeated Init still leaves 2.
void DoubleDash67Handler::Init(Ref<Hero> hero) { hero->dash->availableNotGroundedDashes = 2; }
