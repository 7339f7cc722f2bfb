/*
 * Works out the hit of an active skill from the originator's stats and from the bonuses of the
 * skill, the mastery and the hero's passive skill.
 */
#include "combat/skills/active_skill.h"

#include "combat/actors/hero.h"
#include "combat/heroes/mastery_bonus.h"
#include "combat/skills/hero_passive_skill.h"
#include "config/mastery/mastery_table.h"

float ActiveSkill::GetBonusDamageMastery(const Ref<IAgent>& originator) {
  return MasteryBonus::StatOf(originator, MasteryType::IncrementSkillDamageLevel);
}

float ActiveSkill::LevelBonus(const Ref<IAgent>& originator) {
  // Levels count from 0, hence the + 1: a mastery of 2 percent at level 4 gives 2 * 5 = 10.
  return GetBonusDamageMastery(originator) * static_cast<float>(originator->Attributes()->GetLevel() + 1);
}

float ActiveSkill::PassiveBonus(const Ref<IAgent>& originator) {
  const Ref<Hero> hero = originator.As<Hero>();
  return hero && hero->passiveSkill ? hero->passiveSkill->GetBonusSkillActive() : 0;
}

Damage ActiveSkill::SkillDamage(const Ref<IAgent>& originator) const {
  const AgentAttributes& stats = *originator->Attributes();
  Damage damage(stats.GetAttackSkill(originator), DamageType::Kinetic, originator, nullptr,
                SourceDamageType::ActiveSkill);
  // The three percentages add up before the division, so 50, 10 and 15 make 75 percent. The stat
  // below stays in percent points and goes into a separate bonus.
  damage.BonusDamage = (bonusDamage + LevelBonus(originator) + PassiveBonus(originator)) / Hero::Percent;
  damage.BonusBoonDamage += stats.GetModifiedValue(AttributeType::DamageSkillIncreasePercent);
  return damage;
}
