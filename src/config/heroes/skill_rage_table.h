#pragma once

#include <vector>

#include "config/core/table.h"

/// A hero's active skill and the rage that it takes.
struct SkillRageItem {
  int heroId = 0;
  int skillId = 0;  // a data entity
  int rageRequired = 0;
  FIELDS(SkillRageItem, heroId, skillId, rageRequired)
};

/// The rage that one hit earns.
struct WeaponRageItem {
  int weaponId = 0;  // a `WeaponType`
  int addend = 0;
  FIELDS(WeaponRageItem, weaponId, addend)
};

/// How rage is earned and spent. Whatever has no row reads as 0.
class SkillRageConfig : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  int GetRageRequired(int heroId) const;
  int GetSkillId(int heroId) const;
  int GetAddend(int weaponId) const;
  void CheckRules(TableRules& rules) const override;

  std::vector<SkillRageItem> skillRageItems;
  std::vector<WeaponRageItem> weaponRageItems;
  FIELDS(SkillRageConfig, skillRageItems, weaponRageItems)

 private:
  RowIndex<int, SkillRageItem> skillsByHero{Duplicates::KeepFirst};
  RowIndex<int, WeaponRageItem> rageByWeapon{Duplicates::KeepFirst};
};
