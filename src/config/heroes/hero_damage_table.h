#pragma once

#include <vector>

#include "config/core/table.h"
#include "config/enums/equipment_types.h"

/// The damage multipliers of one weapon's combos.
struct HeroDamageItem {
  /// For hits 0 to 3 of the combo; any other hit deals plain damage.
  float GetDamageIndex(bool isGround, int index) const;

  WeaponType weaponType = WeaponType::Sword;
  float weaponMultGroundHit1 = 0;
  float weaponMultGroundHit2 = 0;
  float weaponMultGroundHit3 = 0;
  float weaponMultGroundHit4 = 0;
  float weaponMultAirHit1 = 0;
  float weaponMultAirHit2 = 0;
  float weaponMultAirHit3 = 0;
  float weaponMultAirHit4 = 0;
  FIELDS(HeroDamageItem, weaponType, weaponMultGroundHit1, weaponMultGroundHit2, weaponMultGroundHit3,
         weaponMultGroundHit4, weaponMultAirHit1, weaponMultAirHit2, weaponMultAirHit3, weaponMultAirHit4)
};

/// The combo multipliers, in `WeaponType` order.
class HeroDamageConfig : public BaseDatabaseScriptableObject {
 public:
  float GetDamageIndex(int weaponType, bool isGround, int index) const {
    return damageItems.at(weaponType).GetDamageIndex(isGround, index);
  }
  void CheckRules(TableRules& rules) const override;

  std::vector<HeroDamageItem> damageItems;
  FIELDS(HeroDamageConfig, damageItems)
};
