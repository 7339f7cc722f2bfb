/*
 * Picks the pooled effects for a death and for a hit, and spawns them without waiting for them to
 * load. A hit is looked up by its source first and by its element second, so the more specific
 * effect wins. A weapon's spark is handled apart from that lookup, and one hit can show both.
 */
#include "combat/damage/hit_effects.h"

#include "combat/actors/character.h"
#include "combat/boons/boon_ids.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/vitals/orb_damage.h"
#include "movement/body/character_actor.h"
#include "platform/math/random.h"

namespace FXWrapper {
namespace {

struct OrbImpact {
  SourceDamage source;
  const char* key;
};

/// Null for a hit that shows nothing but its weapon's spark.
const char* ImpactKey(const Damage& hit) {
  static const OrbImpact kOrbs[] = {
      {{SourceDamageType::RunePassive, kOrbRune}, "VFX_BasicOrb_Impact"},
      {{SourceDamageType::Boon, BoonIds::_29_FireSpirit}, "VFX_FireSpirit_Impact"},
      {{SourceDamageType::Boon, BoonIds::_30_IceSpirit}, "VFX_IceSpirit_Impact"},
      {{SourceDamageType::Boon, BoonIds::_31_LightningSpirit}, "VFX_LightningSpirit_Impact"},
      {{SourceDamageType::Boon, BoonIds::_32PoisonSpirit}, "VFX_PoisonSpirit_Impact"},
  };
  // Must stay ahead of the element tests: a status effect's damage that has an element would
  // otherwise burst like a direct hit.
  if (hit.SourceDamage.sourceType == SourceDamageType::StatusEffect) return nullptr;
  for (const OrbImpact& orb : kOrbs) {
    if (orb.source == hit.SourceDamage) return orb.key;
  }
  if (hit.Element == DamageType::Fire) return "VFX_Fire_Impact";
  if (hit.Element == DamageType::Poison) return "VFX_Poison_Impact";
  if (hit.Element == DamageType::Lightning) return "VFX_Zap_Impact";
  return hit.Element == DamageType::Cold ? "VFX_Ice_Impact" : nullptr;
}

const char* DrawDeathKey() {
  // A is drawn about 60% of the time. The rest is split evenly by a second, independent draw,
  // which leaves about 20% each for B and C.
  if (Random::Range(0.0f, 100.0f) > 40) return "VFX_DIE_A(default)";
  return Random::Range(0.0f, 100.0f) > 50 ? "VFX_DIE_B(default)" : "VFX_DIE_C(default)";
}

}  // namespace

void PlayDeathFX(const Damage& message) {
  const Ref<Character> victim = message.Target.As<Character>();
  if (!victim) return;
  const Ref<Character> killer = message.Source.As<Character>();
  // Without a killer that is a character, the burst keeps its unmirrored direction.
  const float mirror = killer ? killer->characterActor->FacingSign() : 1;
  PoolManager::Spawn(DrawDeathKey(), {.position = victim->MidPosition(), .scale = Vec3(mirror, 1, 0)}).Forget();
}

void PlayImpactFX(const Damage& message, const Character& victim) {
  if (message.SourceDamage.sourceType == SourceDamageType::Weapon) PlayWeaponImpactFX(message, victim);
  const char* key = ImpactKey(message);
  if (!key) return;
  // The position is local to the parent: half the body's height above its origin.
  PoolManager::Spawn(key, {.position = {0, victim.BodyHeight() / 2, 0},
                           .parent = victim.characterActor->GetTransform(),
                           .token = victim.DestroyToken()})
      .Forget();
}

}  // namespace FXWrapper
