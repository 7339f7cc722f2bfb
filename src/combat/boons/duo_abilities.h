#pragma once

#include "combat/boons/ability.h"

// The records of the boons of the highest tier. Bonuses are in percent.

/// For each pick the hero hits harder, and so does every enemy.
class DemonContract68Ability : public BoonAbility<AbilityEnum::DemonContract68> {
 public:
  DemonContract68Ability(float damageIncrease, float defenseDecrease)
      : DamageIncrease(damageIncrease), DefenseDecrease(defenseDecrease) {}
  float DamageIncrease;
  float DefenseDecrease;
};

/// A burst of speed, in units per second, after each dash.
class Runaway72Ability : public BoonAbility<AbilityEnum::Runaway72> {
 public:
  Runaway72Ability(float moveSpeedIncrease, float duration)
      : MoveSpeedIncrease(moveSpeedIncrease), Duration(duration) {}
  float MoveSpeedIncrease;
  float Duration;
  bool IsMovingFaster = false;
};

/// The seconds that the hero is immune after a hit, in place of the usual time.
class HolyShield73Ability : public BoonAbility<AbilityEnum::HolyShield73> {
 public:
  explicit HolyShield73Ability(float invulnerabilityDurationIncrease)
      : InvulnerabilityDurationIncrease(invulnerabilityDurationIncrease) {}
  float InvulnerabilityDurationIncrease;
};
