#pragma once

#include "combat/passives/gameplay_passive.h"

/// A mark on a fighter, which makes the next blow of a weapon or a skill hurt more and is spent by it.
class HitMarkDamageTakenModifier : public DuraionableGameplayPassive, public IDamageTakenModifier {
 public:
  /// In percent of the attacker's attack.
  void SetDamageScale(float damageScale) { damgeScale = damageScale; }
  void CalculateDamage(Damage& damageInput, float& damageOutput) override;

 private:
  float damgeScale = 0;
};
