/*
 * Works out a hero's bonuses from its boons, its running skills and its passive skill. The getters
 * look the abilities up at each call and keep no sums, so a new boon or a skill that has ended
 * counts from the next call on. The normal attack, active skill and move speed bonuses build on
 * the value of the base class, while the boon factor starts afresh from 1. One subclass adds a
 * weapon's streak to the speed, and another rebuilds its attributes from a preset.
 */
#include "combat/damage/hero_attributes.h"

#include <algorithm>

#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/general_abilities.h"
#include "combat/skills/active_skill_abilities.h"
#include "combat/skills/hero_passive_skill.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/dual_dagger.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(HeroAttributes)
REGISTER_COMPONENT(HeroDualDaggerAttributes)
REGISTER_COMPONENT(UIHeroAttributes)

namespace {

constexpr float kPercent = 100;

/// The skill's record while the skill is running.
template <class Skill>
std::shared_ptr<Skill> Running(const Ref<IAgent>& hero) {
  // A skill that the hero has but is not using counts as absent, so callers need only the null
  // check.
  const auto skill = FindAbility<Skill>(hero);
  return skill && skill->IsActivating ? skill : nullptr;
}

}  // namespace

void HeroAttributes::OnBind() {
  AgentAttributes::OnBind();
  if (!hero) hero = GetComponentInParent<Hero>();
}

float HeroAttributes::GetAttackBoonBonus() const {
  // Without a hero or its abilities there is nothing to look up, and the base value stands.
  if (!hero || !hero->abilities) return AgentAttributes::GetAttackBoonBonus();
  using namespace BoonIds;
  const Ref<IAgent> agent = hero;
  float bonus = 1;
  // The percent counts once for each level of the boon: 10 at level 3 adds 0.3.
  const auto addPerPick = [&](float percent, int boonId) { bonus += percent / kPercent * BoonLevel(agent, boonId); };

  if (const auto boon = FindAbility<DamageIncrementAbility>(agent)) addPerPick(boon->BonusDamage, _1_DamageIncrement);
  if (const auto boon = FindAbility<DamageIncrementSmallAbility>(agent)) {
    addPerPick(boon->BonusDamage, _5_DamageIncreaseSmall);
  }
  if (const auto boon = FindAbility<DamageHPIncrementAbility>(agent))
    addPerPick(boon->BonusDamage, _4_DamageHPIncrease);
  if (const auto boon = FindAbility<StrongerOnLowHealthAbility>(agent)) {
    addPerPick(boon->GetCurrentBonusDamage(), _15_DamageIncreaseOnLowHealth);
  }
  if (const auto boon = FindAbility<StrongerOnHighHealthAbility>(agent)) {
    addPerPick(boon->GetCurrentBonusDamage(), _17_DamageIncreaseOnFullHP);
  }
  if (const auto boon = FindAbility<DealIncreaseDamageOnHeroHitAbility>(agent); boon && boon->CanDealDamage()) {
    addPerPick(boon->DealDamage, _18_DealIncreaseDamageOnHeroHitBoon);
  }
  if (const auto boon = FindAbility<FireHarvest35Ability>(agent)) {
    // The added 1 makes the boon count at level 0 too. With 2 percent, level 4 gives 2 × 5 = 10
    // percent for each level of the boon.
    addPerPick(boon->AttackIncreasePercentage * static_cast<float>(GetLevel() + 1), _35FireHarvest);
  }
  if (const auto boon = FindAbility<LightningSpeed56Ability>(agent); boon && boon->IsMovingFaster) {
    addPerPick(boon->Damage, _56LightningSpeed);
  }
  if (const auto boon = FindAbility<DemonContract68Ability>(agent)) addPerPick(boon->DamageIncrease, _68DemonContract);
  // The affix is added once, whatever the levels of the boons.
  return bonus + GetModifiedValue(AttributeType::DamageBoonAffixPercent) / kPercent;
}

// Reads `hero` without a check, so it is called only after a running skill has been found on it.
float HeroAttributes::SkillShareOfPassive() const {
  return hero->passiveSkill ? hero->passiveSkill->GetBonusSkillActive() / kPercent : 0;
}

float HeroAttributes::GetNormalAttackBonus() const {
  float bonus = AgentAttributes::GetNormalAttackBonus();
  if (const auto skill = Running<Hero7ActiveSkill>(hero)) {
    bonus += SkillShareOfPassive();
    bonus += skill->BonusDamage / kPercent;
  }
  if (const auto skill = Running<Hero5ActiveSkill>(hero)) {
    // Health is a fraction and the threshold a percentage: at 0.25 a threshold of 30 is met, since
    // 30 >= 25. The low-health bonus then replaces the usual one and is not added to it.
    const bool isLow = skill->LowHealthThreshold >= hero->vitals->GetHealthPercent() * kPercent;
    bonus += (isLow ? skill->BonusDamageLowHealth : skill->BonusDamage) / kPercent;
  }
  return bonus;
}

float HeroAttributes::GetAttackActiveSkillBonus() const {
  const float skillDamage = GetModifiedValue(AttributeType::DamageSkillIncreasePercent) / kPercent;
  float bonus = AgentAttributes::GetAttackActiveSkillBonus();
  if (Running<Hero7ActiveSkill>(hero)) bonus += skillDamage;
  if (Running<Hero5ActiveSkill>(hero)) bonus += skillDamage;
  const auto strike = Running<Hero8ActiveSkill>(hero);
  // This skill multiplies where the two above add. A bonus of 1, a `skillDamage` of 0.2, a passive
  // share of 0.5 and a BonusDamage of 150 give 1.2 × 2 = 2.4.
  return strike ? (bonus + skillDamage) * (SkillShareOfPassive() + strike->BonusDamage / kPercent) : bonus;
}

float HeroAttributes::GetMoveSpeedBonus() const {
  float bonus = AgentAttributes::GetMoveSpeedBonus();
  if (const auto boon = FindAbility<LightningSpeed56Ability>(hero); boon && boon->IsMovingFaster) {
    // The speed bonuses are added as they are, without the division by `kPercent`, so they must be
    // in the same unit as the base bonus.
    bonus += boon->MoveSpeed;
  }
  if (const auto boon = FindAbility<Runaway72Ability>(hero); boon && boon->IsMovingFaster) {
    bonus += boon->MoveSpeedIncrease;
  }
  if (const auto skill = Running<Hero7ActiveSkill>(hero)) bonus += skill->BonusMoveSpeed;
  return bonus;
}

Task<> HeroAttributes::DelayRefreshHealth() {
  // The token ends the wait if the component is destroyed, so `Vitals` is not touched afterwards.
  // Refresh has to come before the announcement, or listeners would read the old health.
  co_await NextFrame(DestroyToken());
  Vitals->Refresh();
  Vitals->OnHealthChanged();
}

void HeroDualDaggerAttributes::OnBind() {
  HeroAttributes::OnBind();
  if (!heroDualDaggerMeleeWeapon) {
    // Inactive children are searched too, so the weapon is found even while it is switched off.
    heroDualDaggerMeleeWeapon = GetComponentInChildren<HeroDualDaggerMeleeWeapon>(Inactive::Include);
  }
}

float HeroDualDaggerAttributes::GetMoveSpeedBonus() const {
  const float streak = heroDualDaggerMeleeWeapon ? heroDualDaggerMeleeWeapon->GetBonusAttackWeapon() : 0;
  // A negative streak counts as 0: the weapon can speed the hero up but not slow it down.
  return HeroAttributes::GetMoveSpeedBonus() + std::max(streak, 0.0f);
}

void UIHeroAttributes::ReLoad() {
  // Modifiers gathered so far are dropped, so the attributes start again from the bare preset,
  // which must be set by then.
  RuntimeModifiers.clear();
  RuntimeAttributesDict = GetAttributeRuntimes(*m_preset);
}
