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

/// An enemy that is both burning and poisoned gives off a cloud.
class PoisonFireDuo61Ability : public BoonAbility<AbilityEnum::PoisonFireDuo61> {
 public:
  PoisonFireDuo61Ability(float damage, float intervalTime, float duration)
      : Damage(damage), IntervalTime(intervalTime), Duration(duration) {}
  float Damage;
  float IntervalTime;
  float Duration;
};

/// Lightning may set enemies alight.
class FireLightningDuo62Ability : public BoonAbility<AbilityEnum::FireLightningDuo62> {
 public:
  explicit FireLightningDuo62Ability(float burnChance) : BurnChance(burnChance) {}
  float BurnChance;
};

/// Burns hurt slowed enemies more.
class FireColdDuo63Ability : public BoonAbility<AbilityEnum::FireColdDuo63> {
 public:
  explicit FireColdDuo63Ability(float fireDamageIncrease) : FireDamageIncrease(fireDamageIncrease) {}
  float FireDamageIncrease;
};

/// A kill may heal a share of the maximum health.
class PoisonColdDuo64Ability : public BoonAbility<AbilityEnum::PoisonColdDuo64> {
 public:
  PoisonColdDuo64Ability(float healingChance, float healingAmount)
      : HealingChance(healingChance), HealingAmount(healingAmount) {}
  float HealingChance;
  float HealingAmount;
};

/// Lightning may poison.
class PoisonLightningDuo65Ability : public BoonAbility<AbilityEnum::PoisonLightningDuo65> {
 public:
  explicit PoisonLightningDuo65Ability(float poisonChance) : PoisonChance(poisonChance) {}
  float PoisonChance;
};

/// Orbs bounce from enemy to enemy, weaker each time.
class ColdLightningDuo66Ability : public BoonAbility<AbilityEnum::ColdLightningDuo66> {
 public:
  ColdLightningDuo66Ability(float damageDecrease, float rangeDetection, int targetNumber, float moveSpeed)
      : DamageDecrease(damageDecrease),
        RangeDetection(rangeDetection),
        TargetNumber(targetNumber),
        MoveSpeed(moveSpeed) {}
  float DamageDecrease;
  float RangeDetection;
  int TargetNumber;
  float MoveSpeed;
};

/// A second dash before landing.
using DoubleDash67Ability = BoonAbility<AbilityEnum::DoubleDash67>;

/// Boxes that drop in battle hold rainbow shards more often.
class Crafter69Ability : public BoonAbility<AbilityEnum::Crafter69> {
 public:
  explicit Crafter69Ability(float dropChance) : DropChance(dropChance) {}
  float DropChance;
};

/// Enemies may drop gems.
class TreasureHunter71Ability : public BoonAbility<AbilityEnum::TreasureHunter71> {
 public:
  TreasureHunter71Ability(float gemDropChance, float amountOfGems)
      : GemDropChance(gemDropChance), AmountOfGems(amountOfGems) {}
  float GemDropChance;
  float AmountOfGems;
};
