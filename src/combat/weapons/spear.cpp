/*
 * Sorts a spear's hits into point and shaft. Both touch handlers look up the target's record, mark
 * it and pass the hit on to the base class, and `CalculatorDamage` reads the mark to raise the
 * point's bonus. The records last until the ground or air attack reports the end of a step.
 */
#include "combat/weapons/spear.h"

#include "combat/actors/hero.h"
#include "combat/weapons/damage_on_touch.h"
#include "movement/body/character_actor.h"
#include "movement/states/attack.h"
#include "platform/core/log.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(HeroSpearMeleeWeapon)

void HeroSpearMeleeWeapon::OnBind() {
  HeroMeleeWeapon::OnBind();
  // `OnCreate` subscribes to the tips found here, so this list has to be filled first.
  if (characterActor) spearTips = characterActor->GetComponentsInChildren<SpearTipDamageOnTouch>(Inactive::Include);
}

void HeroSpearMeleeWeapon::OnCreate() {
  HeroMeleeWeapon::OnCreate();
  for (const Ref<SpearTipDamageOnTouch>& tip : spearTips) {
    Physics2D::TouchesOf(tip->Owner()).OnTriggerEnter.Subscribe(this, &HeroSpearMeleeWeapon::HandleOnTouchSpearTip);
  }
}

void HeroSpearMeleeWeapon::OnStart() {
  HeroMeleeWeapon::OnStart();
  _perkSpear = std::make_shared<PerkSpearRuntime>();
  groundAttack->OnAnAttackEnded.Subscribe(this, &HeroSpearMeleeWeapon::HandleOnAttackEnded);
  airAttack->OnAnAttackEnded.Subscribe(this, &HeroSpearMeleeWeapon::HandleOnAttackEnded);
}

SpearAttackData* HeroSpearMeleeWeapon::RecordOf(Collider2D& other) {
  const Ref<IAgent> target = other.GetComponent<IAgent>();
  // The first touch creates a record with both marks unset. The pointer stays valid while other
  // targets are added, until the map is cleared.
  return target && other.Owner().tag == agent->TargetTag ? &_spearAttackData[target->Vitals()->LifeId()] : nullptr;
}

void HeroSpearMeleeWeapon::HandleOnTouch(Collider2D& other) {
  if (SpearAttackData* record = RecordOf(other)) {
    // A second shaft touch in the same step is dropped too.
    if (record->spearTipTriggered || record->spearShaftTriggered) return;
    record->spearShaftTriggered = true;
  }
  HeroMeleeWeapon::HandleOnTouch(other);
}

void HeroSpearMeleeWeapon::HandleOnTouchSpearTip(Collider2D& other) {
  if (SpearAttackData* record = RecordOf(other)) {
    // Only an earlier shaft hit stops the point; repeated point touches go through.
    if (record->spearShaftTriggered) return;
    record->spearTipTriggered = true;
  }
  // Names the base class on purpose: this class's own override would see the tip mark just set and
  // drop the hit.
  HeroMeleeWeapon::HandleOnTouch(other);
}

Damage HeroSpearMeleeWeapon::CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType,
                                              int indexAttack, float bonusDamage) {
  const auto record = _spearAttackData.find(targetAgent->Vitals()->LifeId());
  if (record != _spearAttackData.end() && record->second.spearTipTriggered) {
    if (!_perkSpear) {
      Log::Error("Perk Spear is null");
    } else if (_isActiveSpearTip) {
      // A `spearTipBonusDamage` equal to `Hero::Percent` gives a factor of 2, so a bonus of 1.5
      // becomes 3.
      bonusDamage *= _perkSpear->spearTipBonusDamage / Hero::Percent + 1;
    }
  }
  return HeroMeleeWeapon::CalculatorDamage(damage, targetAgent, weaponType, indexAttack, bonusDamage);
}
