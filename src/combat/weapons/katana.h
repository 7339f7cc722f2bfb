#pragma once

#include "combat/weapons/hero_melee_weapon.h"
#include "config/equipment/weapon_perks.h"

/// The katana, whose third cut is more often critical.
class HeroKatanaMeleeWeapon : public PerkMeleeWeapon<PerkKatanaRuntime> {
 public:
  Damage CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType, int indexAttack,
                          float bonusDamage) override;
  void OnCreate() override;
};
