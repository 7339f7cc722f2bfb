/*
 * Turns a touch on a living foe into a full hero hit. The touch is announced as a combo hit,
 * priced by weapon type, footing and step, offered to the OnBeforeHit listeners, and then landed
 * through the hit path. OnBind must find the attack states before OnStart subscribes to them. Each
 * attack start resets the state that limits AttackHit and lightning.
 */
#include "combat/weapons/hero_melee_weapon.h"

#include "combat/actors/hero.h"
#include "combat/vitals/living_foe.h"
#include "domain/messages/combat_messages.h"
#include "movement/body/character_actor.h"
#include "movement/states/attack.h"
#include "platform/animation/animation_clip.h"
#include "platform/core/bus.h"
#include "platform/physics/collider_2d.h"

REGISTER_COMPONENT(HeroMeleeWeapon)

Ref<Hero> HeroMeleeWeapon::GetHero() const { return agent.As<Hero>(); }

void HeroMeleeWeapon::OnBind() {
  MeleeWeapon::OnBind();
  hits.SetWielder(agent);
  if (characterActor) FindIn(*characterActor);
}

void HeroMeleeWeapon::OnStart() {
  // Both states must exist here; neither is checked.
  groundAttack->OnAnAttackStarted.Subscribe(this, &HeroMeleeWeapon::HandleOnAttackStarted);
  airAttack->OnAnAttackStarted.Subscribe(this, &HeroMeleeWeapon::HandleOnAttackStarted);
}

void HeroMeleeWeapon::HandleOnAttackStarted(int) {
  hasAttackHit = false;
  hits.BeginAttack();
}

bool HeroMeleeWeapon::IsLastAttack(int index) const {
  const Ref<Attack> attack = Current();
  // Steps count from 0, so with three animations index 2 is the last.
  return attack && index >= attack->animationHandler->GetAnimationCount() - 1;
}

std::string HeroMeleeWeapon::AnimationNameOf(int attackIndex) const {
  const Ref<Attack> attack = Current();
  // A negative index or no running attack gives an empty name instead of a lookup.
  return attack && attackIndex >= 0 ? attack->animationHandler->GetAnimation(attackIndex)->name : std::string();
}

Damage HeroMeleeWeapon::CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType, int,
                                         float bonusDamage) {
  return hits.MakeDamage(damage, std::move(targetAgent), weaponType, bonusDamage);
}

void HeroMeleeWeapon::HandleOnTouch(Collider2D& other) {
  const Ref<IAgent> target = other.GetComponent<IAgent>();
  if (!IsLivingFoe(target, agent)) return;
  const int attackIndex = GetCurrentIndexAttack();
  const std::string animation = AnimationNameOf(attackIndex);
  Bus::Publish(ComboAttack{attackIndex, ++comboSuccess});

  const WeaponType weaponType = hits.EquippedType(WeaponType::Sword);
  const int damageIndex = GetCurrentAttackIndexDamage(attackIndex);
  Damage damage = CalculatorDamage(agent->attributes->GetAttackBoon_NormalAttack(), target, weaponType, damageIndex,
                                   HeroHitPath::Factor(weaponType, IsGround(), damageIndex));
  damage.AnimationCast = animation;
  // Listeners receive the damage by reference, so their changes reach Strike only if they run
  // before it.
  OnBeforeHit(damage, attackIndex);
  const CalculatedDamage result = hits.Strike(damage);

  if (hits.CountBlow(kBlowGap)) {
    // A blocked blow leaves before hasAttackHit is set, so a later hit of the same step can still
    // publish AttackHit.
    if (HeroHitPath::IsBlocked(target, result)) return;
    if (!std::exchange(hasAttackHit, true)) Bus::Publish(AttackHit{agent, target});
  }
  agent->OnDealDamageSuccess(damage);
}
