/*
 * Gathers the hero's parts, revives and dresses it, and works out a boon's heal. `SetReference`
 * runs through the base class's `OnBind`, so the other methods can use the parts that it found.
 */
#include "combat/actors/hero.h"

#include "combat/boons/elemental_abilities.h"
#include "combat/boons/general_abilities.h"
#include "foundation/helpers/tags.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"

REGISTER_COMPONENT(Hero)
REGISTER_COMPONENT(KnuckleHero)

Hero::Hero() { TargetTag = Tags::Enemy; }

void Hero::SetReference() {
  Character::SetReference();
  FindPart(characterStateController);
  FindPart(dash);
  FindPart(activeSkillManager);
  FindPart(orbController);
  FindPart(passiveSkill);
  FindPart(boonManager);
  FindPart(characterBrain);
  FindPart(damageEventProcessor);
}

void Hero::ReInitialize() {
  if (characterStateController) characterStateController->EnqueueTransition(StateRole::Movement);
  vitals->Revive();
}

void Hero::SetSkin(const std::string& strSkin) {
  skeletonAnimation->figure.SetSkins(strSkin.empty() ? std::vector<std::string>() : std::vector{strSkin});
}

float Hero::RegenHealthBoonFirstAid(const FirstAidAbility& firstAid) const {
  float amount = attributes->GetMaxHealth() * firstAid.HealAmount / Percent;
  if (const auto tolerance = abilities->GetAbility<HighToleranceAbility>(AbilityEnum::HighTolerance51)) {
    // Only whole percents count: at 65.5 percent health, 34 are missing.
    const float missing = std::trunc((1 - vitals->GetHealthPercent()) * Percent);
    // Each missing percent adds `HealIncrease` percent of the base heal. With a base of 100, an
    // increase of 1 and 34 missing, the amount becomes 134.
    amount += missing * (amount * tolerance->HealIncrease / Percent);
  }
  // The two bonuses add up instead of multiplying: 20 percent each gives 1.4, not 1.44.
  return amount * (attributes->GetHealingFactor() + attributes->GetModifiedValue(AttributeType::Healing) / Percent);
}
