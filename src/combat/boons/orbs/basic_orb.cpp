/*
 * An orb hit without an element, either on the one enemy touched or, with the snowstorm ability,
 * on everyone around it. DoDamage picks the form and then sends the orb to rest.
 */
#include "combat/boons/orbs/basic_orb.h"

#include "combat/actors/character.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "foundation/layers.h"
#include "movement/body/character_actor.h"

REGISTER_COMPONENT(BasicOrb)

void BasicOrb::DoDamage(Character& enemy) {
  if (const auto storm = FindAbility<SnowStorm45Ability>(_owner)) {
    DoBoon45(enemy, *storm, {});
  } else {
    DealDamage(enemy, ContactHit(enemy, DamageType::Kinetic, {SourceDamageType::RunePassive, ID}, DmgPercent));
  }
  Rest();
}

void BasicOrb::DoBoon45(Character& enemy, const SnowStorm45Ability& ability, std::optional<float>) {
  const Vec3 center = enemy.characterActor->Center();
  FXWrapper::ShowFXBasicOrbStorm45(center);
  for (const Ref<Character>& victim : CharactersAround(center, ability.ExplosionRadius, Layers::EnemiesMask)) {
    if (victim == _owner) continue;
    // DmgPercent is a share of attack: 150 with an attack of 40 deals 60.
    DealDamage(*victim, Damage(_owner->attributes->GetAttack() * DmgPercent / 100, DamageType::Kinetic, _owner, victim,
                               {SourceDamageType::RunePassive, ID}));
    // The shielded victim is still hit, but the storm ends with it and those later in the list are
    // spared.
    if (ShieldFaces(*victim, _owner)) return;
  }
}
