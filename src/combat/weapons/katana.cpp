/*
 * Raises the critical chance of one combo step by the perk's bonus, on top of the normal melee
 * damage.
 */
#include "combat/weapons/katana.h"

#include "config/equipment/base_equipment.h"
#include "foundation/datalab/data_lab.h"

REGISTER_COMPONENT(HeroKatanaMeleeWeapon)

namespace {

constexpr int kKatanaKey = 40003;
constexpr int kKeenStep = 2;

}  // namespace

void HeroKatanaMeleeWeapon::OnCreate() {
  HeroMeleeWeapon::OnCreate();
  _perkData = CreateFirstPerk<PerkKatanaRuntime>(DataLab::Get<BaseEquipment>(kKatanaKey));
  // Starts at zero, so an active perk adds nothing until the bonus is raised.
  if (_perkData) _perkData->critChanceBonus = 0;
}

Damage HeroKatanaMeleeWeapon::CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType,
                                               int indexAttack, float bonusDamage) {
  Damage hit = HeroMeleeWeapon::CalculatorDamage(damage, targetAgent, weaponType, indexAttack, bonusDamage);
  // Adds to the chance already in the hit instead of replacing it.
  if (indexAttack == kKeenStep && IsPerkActive()) hit.CritChance += _perkData->critChanceBonus;
  return hit;
}
