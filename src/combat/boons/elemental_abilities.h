#pragma once

#include "combat/boons/ability.h"

// The records of the fire, cold, lightning and poison boons. Bonuses are in percent.

/// More attack for each of the hero's levels in the run.
class FireHarvest35Ability : public BoonAbility<AbilityEnum::FireHarvest35> {
 public:
  explicit FireHarvest35Ability(float attackIncreasePercentage) : AttackIncreasePercentage(attackIncreasePercentage) {}
  float AttackIncreasePercentage;
};

/// Less damage from enemies that are slowed.
class ChillWeaken41Ability : public BoonAbility<AbilityEnum::ChillWeaken41> {
 public:
  explicit ChillWeaken41Ability(float defenseIncrease) : DefenseIncrease(defenseIncrease) {}
  float DefenseIncrease;
};

/// A burst of speed and attack at the start of each room. `MoveSpeed` is in units per second.
class LightningSpeed56Ability : public BoonAbility<AbilityEnum::LightningSpeed56> {
 public:
  LightningSpeed56Ability(float moveSpeed, float damage, float duration)
      : MoveSpeed(moveSpeed), Damage(damage), Duration(duration) {}
  float MoveSpeed;
  float Damage;
  float Duration;
  bool IsMovingFaster = false;
  float RemainingDuration = 0;
};

/// Boons heal more for each percent of health that is missing.
class HighToleranceAbility : public BoonAbility<AbilityEnum::HighTolerance51> {
 public:
  explicit HighToleranceAbility(float healIncrease) : HealIncrease(healIncrease) {}
  float HealIncrease;
};
