/*
 * One burst of poison, shared by the handlers for a poisoned enemy's death and for a hit on the
 * hero. Damage is dealt at once, and the cloud follows when its effect has loaded.
 */
#include "combat/boons/handlers/poison_burst.h"

#include "combat/actors/character.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/elemental_boons.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/status/clouds.h"
#include "movement/body/character_actor.h"

Task<> BurstIntoPoison(Ref<Character> body, Ref<IAgent> source, std::shared_ptr<const PoisonCloudBoon> boon,
                       LayerMask layers) {
  // Positions and attack are read before any damage or waiting, so the cloud keeps the values of
  // the moment of the burst even if the body moves or goes away.
  const Vec3 center = body->characterActor->Center();
  const Vec3 cloudPosition = body->MidPosition();
  const float attack = source->Attributes()->GetAttack();
  FXWrapper::ShowVFXPoisonExplosion48(center);
  for (const Ref<Character>& victim : CharactersAround(center, boon->explosionRadius, layers)) {
    if (victim == source) continue;
    victim->vitals->TakeDamage(BoonHit(source, victim, DamageType::Poison, boon->explosionDamage, boon->DbKey()));
  }
  const auto cloud = (co_await FXWrapper::ShowFXPoisonCloudBoon(cloudPosition))->GetComponent<PoisonCloud>();
  cloud->SetPoisonCloudData(source, attack, boon->interval);
  cloud->ExpireAfter(boon->expireTime);
}
