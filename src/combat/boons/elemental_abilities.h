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

/// The hero has orbs of the element.
using FireSpirit29Ability = BoonAbility<AbilityEnum::FireSpirit29>;
using IceSpiritAbility = BoonAbility<AbilityEnum::IceSpirit30>;
using LightningSpirit31Ability = BoonAbility<AbilityEnum::LightningSpirit31>;
using PoisonSpirit32Ability = BoonAbility<AbilityEnum::PoisonSpirit32>;

/// An enemy that dies burning explodes.
using FireExplode33Ability = BoonAbility<AbilityEnum::FireExplode33>;

/// Burns hurt more, by the first value, once the enemy is down to a share of its health.
class FinalFlame34Ability : public BoonAbility<AbilityEnum::FinalFlame34> {
 public:
  FinalFlame34Ability(float damageIntervalTimeIncrease, float enemyHealthThreshold)
      : DamageIntervalTimeIncrease(damageIntervalTimeIncrease), EnemyHealthThreshold(enemyHealthThreshold) {}
  float DamageIntervalTimeIncrease;
  float EnemyHealthThreshold;
};

/// Burns tick at this interval and last this long, in place of their usual times.
class BurningUp36Ability : public BoonAbility<AbilityEnum::BurningUp36> {
 public:
  BurningUp36Ability(float newIntervalTime, float newDuration)
      : NewIntervalTime(newIntervalTime), NewDuration(newDuration) {}
  float NewIntervalTime;
  float NewDuration;
};

/// A hit on the hero sets off a blast of fire.
using FlammableCoating37Ability = BoonAbility<AbilityEnum::FlammableCoating37>;

/// Spent orbs of every kind return sooner.
class SolarGenesis38Ability : public BoonAbility<AbilityEnum::SolarGenesis38> {
 public:
  explicit SolarGenesis38Ability(float decreaseSpiritCooldown) : DecreaseSpiritCooldown(decreaseSpiritCooldown) {}
  float DecreaseSpiritCooldown;
};

/// A burn also flares up at an interval of its own.
class FireTechnique39Ability : public BoonAbility<AbilityEnum::FireTechnique39> {
 public:
  FireTechnique39Ability(float damage, float intervalDuration) : Damage(damage), IntervalDuration(intervalDuration) {}
  float Damage;
  float IntervalDuration;
};

/// A slow also hurts at intervals.
class FrostBite40Ability : public BoonAbility<AbilityEnum::FrostBite40> {
 public:
  FrostBite40Ability(float damage, float intervalDuration) : Damage(damage), IntervalDuration(intervalDuration) {}
  float Damage;
  float IntervalDuration;
};

/// Slows last longer.
class InternalWinter42Ability : public BoonAbility<AbilityEnum::InternalWinter42> {
 public:
  explicit InternalWinter42Ability(float slowDurationIncrease) : SlowDurationIncrease(slowDurationIncrease) {}
  float SlowDurationIncrease;
};

/// A slowed enemy shatters once it is down to a share of its health.
class DeepFreeze43Ability : public BoonAbility<AbilityEnum::DeepFreeze43> {
 public:
  explicit DeepFreeze43Ability(float enemyHealthThreshold) : EnemyHealthThreshold(enemyHealthThreshold) {}
  float EnemyHealthThreshold;
};

/// Whoever hits the hero is hurt and slowed.
class FrozenTouch44Ability : public BoonAbility<AbilityEnum::FrozenTouch44> {
 public:
  explicit FrozenTouch44Ability(float counterDamage) : CounterDamage(counterDamage) {}
  float CounterDamage;
};

/// Elemental orbs explode on contact.
class SnowStorm45Ability : public BoonAbility<AbilityEnum::SnowStorm45> {
 public:
  SnowStorm45Ability(float fireDamage, float poisonDamage, float iceDamage, float lightningDamage,
                     float explosionRadius)
      : FireDamage(fireDamage),
        PoisonDamage(poisonDamage),
        IceDamage(iceDamage),
        LightningDamage(lightningDamage),
        ExplosionRadius(explosionRadius) {}
  float FireDamage;
  float PoisonDamage;
  float IceDamage;
  float LightningDamage;
  float ExplosionRadius;
};

/// More maximum health for each of the hero's levels in the run.
class FrozenArmor46Ability : public BoonAbility<AbilityEnum::FrozenArmor46> {
 public:
  explicit FrozenArmor46Ability(float maxHealthIncrease) : MaxHealthIncrease(maxHealthIncrease) {}
  float MaxHealthIncrease;
};

/// Chain lightning reaches more enemies.
class Overcharge54Ability : public BoonAbility<AbilityEnum::Overcharge54> {
 public:
  explicit Overcharge54Ability(int maxTargetsIncrease) : MaxTargetsIncrease(maxTargetsIncrease) {}
  int MaxTargetsIncrease;
};

/// A hit on the hero sends chain lightning at an enemy nearby.
using LightningReflex55Ability = BoonAbility<AbilityEnum::LightningReflex55>;

/// Chain lightning may call down a bolt.
class ThunderStrike57Ability : public BoonAbility<AbilityEnum::ThunderStrike57> {
 public:
  ThunderStrike57Ability(float thunderstruckChance, float thunderstruckDamage)
      : ThunderstruckChance(thunderstruckChance), ThunderstruckDamage(thunderstruckDamage) {}
  float ThunderstruckChance;
  float ThunderstruckDamage;
};

/// A second bolt may follow the first.
class DoubleThunder58Ability : public BoonAbility<AbilityEnum::DoubleThunder58> {
 public:
  DoubleThunder58Ability(float doubleThunderChance, float thunderstruckDamage)
      : DoubleThunderChance(doubleThunderChance), ThunderstruckDamage(thunderstruckDamage) {}
  float DoubleThunderChance;
  float ThunderstruckDamage;
};

/// Orbs fly at enemies within range.
class ElectricGuides59Ability : public BoonAbility<AbilityEnum::ElectricGuides59> {
 public:
  ElectricGuides59Ability(float range, float moveSpeed) : Range(range), MoveSpeed(moveSpeed) {}
  float Range;
  float MoveSpeed;
};

/// A bolt greets every enemy.
class ShockingThunder60Ability : public BoonAbility<AbilityEnum::ShockingThunder60> {
 public:
  explicit ShockingThunder60Ability(float thunderstruckDamage) : ThunderstruckDamage(thunderstruckDamage) {}
  float ThunderstruckDamage;
};

/// Poison bursts when it reaches a number of stacks.
class PoisonShock47Ability : public BoonAbility<AbilityEnum::PoisonShock47> {
 public:
  PoisonShock47Ability(float damage, int stackThreshold) : Damage(damage), StackThreshold(stackThreshold) {}
  float Damage;
  int StackThreshold;
};

/// Poison lasts longer.
class PoisonLast49Ability : public BoonAbility<AbilityEnum::PoisonLast49> {
 public:
  explicit PoisonLast49Ability(float durationIncrease) : DurationIncrease(durationIncrease) {}
  float DurationIncrease;
};

/// Poison stacks higher.
class Overdose50Ability : public BoonAbility<AbilityEnum::Overdose50> {
 public:
  explicit Overdose50Ability(int maxStacksIncrease) : MaxStacksIncrease(maxStacksIncrease) {}
  int MaxStacksIncrease;
};

/// The number of orbs that each spirit grows to.
class AddDosage52Ability : public BoonAbility<AbilityEnum::AddDosage52> {
 public:
  explicit AddDosage52Ability(int maxOrbs) : MaxOrbs(maxOrbs) {}
  int MaxOrbs;
};

/// An enemy that dies poisoned bursts into a cloud.
using PoisonExplosion48Ability = BoonAbility<AbilityEnum::PoisonExplosion48>;
/// So does a hit on the hero.
using PoisonReflex53Ability = BoonAbility<AbilityEnum::PoisonReflex53>;
