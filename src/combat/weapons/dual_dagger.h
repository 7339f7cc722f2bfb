#pragma once

#include "combat/weapons/hero_melee_weapon.h"
#include "config/equipment/weapon_perks.h"

/// Two daggers. Each attack that hits adds a stack of damage and speed, and a pause loses them all.
class HeroDualDaggerMeleeWeapon : public PerkMeleeWeapon<PerkDualDaggerRuntime> {
 public:
  Damage CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType, int indexAttack,
                          float bonusDamage) override;
  float GetBonusAttackWeapon() const;

  void OnStart() override;
  void OnDisable() override;

 private:
  Task<> IncreaseAttackHit();
  void SetStacks(int stacks);

  float _bonusAttack = 0;  // 0.2 is 20 %
  int _coutHit = 0;
  bool _canIncreaseAttackHit = true;
  CancelSource _tokenSourceResetComboAttack;
};
