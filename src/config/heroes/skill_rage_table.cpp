/*
 * Looks up the rage that a hero's skill takes and a weapon's hit earns through two indexes by id,
 * which Init must build from the filled row lists before the first lookup.
 */
#include "config/heroes/skill_rage_table.h"

#include "config/core/table_rules.h"
#include "config/enums/equipment_types.h"
#include "config/heroes/hero_collection.h"

REGISTER_TYPE(SkillRageConfig)

void SkillRageConfig::Init() {
  skillsByHero.Build(skillRageItems, &SkillRageItem::heroId);
  rageByWeapon.Build(weaponRageItems, &WeaponRageItem::weaponId);
}

int SkillRageConfig::GetRageRequired(int heroId) const {
  const SkillRageItem* row = skillsByHero.Find(heroId);
  return row ? row->rageRequired : 0;
}

int SkillRageConfig::GetSkillId(int heroId) const {
  const SkillRageItem* row = skillsByHero.Find(heroId);
  return row ? row->skillId : 0;
}

int SkillRageConfig::GetAddend(int weaponId) const {
  const WeaponRageItem* row = rageByWeapon.Find(weaponId);
  return row ? row->addend : 0;
}

void SkillRageConfig::CheckRules(TableRules& rules) const {
  for (const HeroCollectionItem& hero : GetDatabase<HeroCollection>()->heroes) {
    // A hero in HeroCollection with no skill row also fails, since its rage reads as 0.
    rules.Require(GetRageRequired(hero.id) > 0, "the skill of hero {} needs no rage", hero.id);
  }
  for (const WeaponType weapon : EnumValues<WeaponType>()) {
    // None is exempt; for other weapons a missing row fails like an addend of 0.
    rules.Require(weapon == WeaponType::None || GetAddend(static_cast<int>(weapon)) > 0, "{} earns no rage", weapon);
  }
}
