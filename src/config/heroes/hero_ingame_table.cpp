/*
 * Checks a run's experience curve: it has at least one row, its levels match their positions
 * because the getter indexes by level, and each step costs something.
 */
#include "config/heroes/hero_ingame_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(HeroIngameScriptableObject)

void HeroIngameScriptableObject::CheckRules(TableRules& rules) const {
  rules.Covers("RequireLevelHero", RequireLevelHero, 1);
  rules.Numbered("RequireLevelHero", RequireLevelHero, &RequireLevelHeroIngameData::level);
  for (const RequireLevelHeroIngameData& row : RequireLevelHero) {
    rules.Require(row.expRequire > 0, "level {} needs no experience", row.level);
  }
}
