#pragma once

#include <vector>

#include "config/core/table.h"

/// The experience that takes the hero from `level` to the next within a run.
struct RequireLevelHeroIngameData {
  int level = 0;
  int expRequire = 0;
  FIELDS(RequireLevelHeroIngameData, level, expRequire)
};

/// The experience curve of a run. Past its end, readers use the last row.
class HeroIngameScriptableObject : public BaseDatabaseScriptableObject {
 public:
  const RequireLevelHeroIngameData& GetRequireLevelHero(int level) const { return RequireLevelHero.at(level); }
  void CheckRules(TableRules& rules) const override;

  std::vector<RequireLevelHeroIngameData> RequireLevelHero;
  FIELDS(HeroIngameScriptableObject, RequireLevelHero)
};
