/*
 * Orb behaviour for the four elements, driven by one table row per OrbType. A touch reaches
 * DoDamage, which deals a single hit or a storm, and then the orb either bounces on or rests.
 * While it bounces, the base class calls back into OnDamage or DoBoon45 for each stop. Inflict
 * adds the status or the chain lightning after a hit.
 */
#include "combat/boons/orbs/elemental_orb.h"

#include "combat/actors/base_enemy.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_boons.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/status/chain_lightning_applier.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"

REGISTER_COMPONENT(FireOrb)
REGISTER_COMPONENT(IceOrb)
REGISTER_COMPONENT(LightningOrb)
REGISTER_COMPONENT(PoisonOrb)

namespace {

// A new element needs a row here, at the position of its OrbType value.
struct OrbKind {
  int boonId;
  DamageType element;
  void (*showStorm)(Vec3 position);
  // A pointer to the storm's field for this element, so one expression reads the right percentage
  // for each kind.
  float SnowStorm45Ability::* stormShare;
  const char* missingBoonError;
};

/// By OrbType.
constexpr std::array<OrbKind, 4> kOrbKinds{{
    {BoonIds::_29_FireSpirit, DamageType::Fire, FXWrapper::ShowFXFireStorm45, &SnowStorm45Ability::FireDamage,
     "Boon29 FireSpirit is null"},
    {BoonIds::_30_IceSpirit, DamageType::Cold, FXWrapper::ShowFXSnowStorm45, &SnowStorm45Ability::IceDamage,
     "Boon30 IceSpirit is null"},
    {BoonIds::_31_LightningSpirit, DamageType::Lightning, FXWrapper::ShowFXLightningStorm45,
     &SnowStorm45Ability::LightningDamage, "Boon31 LightningSpirit is null"},
    {BoonIds::_32PoisonSpirit, DamageType::Poison, FXWrapper::ShowFXPoisonStorm45, &SnowStorm45Ability::PoisonDamage,
     "Boon32 PoisonSpirit is null"},
}};

// A type without a row makes `at` throw instead of reading past the table.
const OrbKind& KindOf(OrbType type) { return kOrbKinds.at(static_cast<size_t>(type)); }

}  // namespace

std::shared_ptr<const SpiritBoon> ElementalOrb::GetBoon() const {
  const auto boon = DataLab::Get<SpiritBoon>(KindOf(OrbType).boonId);
  if (!boon) Log::Write(LogLevel::Error, KindOf(OrbType).missingBoonError);
  return boon;
}

std::optional<float> ElementalOrb::GetCooldown() const {
  const auto boon = GetBoon();
  // An empty result tells Rest that there is no cooldown to start.
  return boon ? std::optional(boon->orbCooldown) : std::nullopt;
}

void ElementalOrb::Inflict(Character& target, bool isShielded) {
  if (OrbType == OrbType::Lightning) {
    ChainLightningApplier::ApplyChainLightningStatusEffect(_owner, target, false, false, DestroyToken()).Forget();
  } else if (!isShielded) {
    Afflict(_owner, target, KindOf(OrbType).element);
  }
}

void ElementalOrb::DoDamage(Character& enemy) {
  const auto boon = GetBoon();
  if (!boon) return;
  const OrbKind& kind = KindOf(OrbType);
  const auto storm = FindAbility<SnowStorm45Ability>(_owner);
  // With the storm ability its own percentage replaces the boon's, and the bounce below starts
  // from the same number.
  const float percent = storm ? (*storm).*kind.stormShare : boon->orbDamagePercentage;
  if (storm) {
    DoBoon45(enemy, *storm, {});
  } else {
    DealDamage(enemy, ContactHit(enemy, kind.element, {SourceDamageType::Boon, kind.boonId}, percent));
    Inflict(enemy, !enemy.CanTakeDamageWithShield(_owner));
  }
  // An orb stopped by the first enemy's shield does not bounce. The enemy's life id goes along so
  // that no bounce returns to it, and OrbBounce calls Rest itself when it is done.
  if (FindAbility<ColdLightningDuo66Ability>(_owner) && enemy.CanTakeDamageWithShield(_owner)) {
    OrbBounce(kind.element, percent, enemy.vitals->LifeId()).Forget();
  } else {
    Rest();
  }
}

void ElementalOrb::OnDamage(Character& target, const Ref<IAgent>& previous) {
  // On a bounce, ice brings its status only to a BaseEnemy.
  if (OrbType == OrbType::Ice && !target.Agent().Is<BaseEnemy>()) return;
  // The shield is judged from the previous stop, since that is where the orb comes from.
  Inflict(target, ShieldFaces(target, previous));
}

void ElementalOrb::DoBoon45(Character& enemy, const SnowStorm45Ability& ability, std::optional<float> decreaseDamage) {
  const OrbKind& kind = KindOf(OrbType);
  const Vec3 center = enemy.characterActor->Center();
  // The two inputs differ in scale: a bounce passes a fraction, so 0.4 becomes 40, while the
  // ability's field is already a percentage.
  const float percent = decreaseDamage ? *decreaseDamage * 100 : ability.*kind.stormShare;
  kind.showStorm(center);
  for (const Ref<Character>& victim : CharactersAround(center, ability.ExplosionRadius, Layers::EnemiesMask)) {
    // Of the storms, only poison's gains from the bonus to spirits.
    DealDamage(*victim,
               OrbType == OrbType::Poison
                   ? ContactHit(*victim, kind.element, {SourceDamageType::Boon, BoonIds::_45SnowStorm}, percent)
                   : BoonHit(_owner, victim, kind.element, percent, BoonIds::_45SnowStorm));
    // The shielded victim takes the damage but not the status, and the storm ends there. Those
    // before it in the list keep both. Lightning goes on through shields, which is why Inflict can
    // be told false below.
    if (OrbType != OrbType::Lightning && ShieldFaces(*victim, _owner)) return;
    Inflict(*victim, false);
  }
}
