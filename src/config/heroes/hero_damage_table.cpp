/*
 * Picks a combo hit's multiplier and checks that the table's rows can be indexed by weapon type.
 */
#include "config/heroes/hero_damage_table.h"

#include <array>

#include "config/core/table_rules.h"

REGISTER_TYPE(HeroDamageConfig)

float HeroDamageItem::GetDamageIndex(bool isGround, int index) const {
  const std::array ground{weaponMultGroundHit1, weaponMultGroundHit2, weaponMultGroundHit3, weaponMultGroundHit4};
  const std::array air{weaponMultAirHit1, weaponMultAirHit2, weaponMultAirHit3, weaponMultAirHit4};
  // Index 3 is the fourth hit; 4 or -1 gives the neutral factor 1.
  if (index < 0 || index >= std::ssize(ground)) return 1;
  return (isGround ? ground : air)[index];
}

void HeroDamageConfig::CheckRules(TableRules& rules) const {
  // One value of the enum needs no row.
  rules.Covers("damageItems", damageItems, EnumValues<WeaponType>().size() - 1);
  rules.Numbered("damageItems", damageItems, &HeroDamageItem::weaponType);
}
