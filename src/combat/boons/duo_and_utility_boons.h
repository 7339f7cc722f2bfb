/*
 * Defines the highest-tier boons as data plus one action. A class with numbers lists them in
 * FIELDS, and its ActivateBoon hands them to Grant, which names the ability record that the hero
 * is to have. The numbers start at 0, so a value that is not filled in reaches the record as 0. A
 * new boon here also needs its record and its line among the registrations.
 */
#pragma once

#include "combat/boons/boon.h"
#include "combat/boons/duo_and_utility_abilities.h"

// The definitions of the boons of the highest tier. Each one's record, in duo_and_utility_abilities.h, says what it
// does.

class PoisonFireDuo61 : public Boon {
 public:
  float damage = 0;
  float intervalTime = 0;
  float duration = 0;
  FIELDS(PoisonFireDuo61, damage, intervalTime, duration)

 private:
  // The first agent has no name because it plays no part; the record goes to the second, the hero.
  // The other overrides here do the same.
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // The order must match the record's constructor. All three are floats, so swapping interval
    // and duration would still compile and give the cloud the wrong timing.
    Grant<PoisonFireDuo61Ability>(hero, damage, intervalTime, duration);
  }
};

class FireLightningDuo62 : public Boon {
 public:
  float burnChance = 0;
  FIELDS(FireLightningDuo62, burnChance)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<FireLightningDuo62Ability>(hero, burnChance);
  }
};

class FireColdDuo63 : public Boon {
 public:
  float fireDamageIncrease = 0;
  FIELDS(FireColdDuo63, fireDamageIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<FireColdDuo63Ability>(hero, fireDamageIncrease);
  }
};

class PoisonColdDuo64 : public Boon {
 public:
  float healingChance = 0;
  float healingAmount = 0;
  FIELDS(PoisonColdDuo64, healingChance, healingAmount)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // Chance comes before amount, and the amount is a share of maximum health, not a number of
    // health points.
    Grant<PoisonColdDuo64Ability>(hero, healingChance, healingAmount);
  }
};

class PoisonLightningDuo65 : public Boon {
 public:
  float poisonChance = 0;
  FIELDS(PoisonLightningDuo65, poisonChance)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<PoisonLightningDuo65Ability>(hero, poisonChance);
  }
};

class ColdLightningDuo66 : public Boon {
 public:
  float damageDecrease = 0;
  float rangeDetection = 0;
  int targetNumber = 0;
  float moveSpeed = 0;
  FIELDS(ColdLightningDuo66, damageDecrease, rangeDetection, targetNumber, moveSpeed)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // The target number is the one int, in third place between floats; a float put there could
    // lose its fraction on the way into the record.
    Grant<ColdLightningDuo66Ability>(hero, damageDecrease, rangeDetection, targetNumber, moveSpeed);
  }
};

// The record is a bare BoonAbility without values, so there are no fields to list and no
// ActivateBoon to write here.
class DoubleDash67 : public PlainBoon<DoubleDash67Ability> {};

class DemonContract68 : public Boon {
 public:
  float damageIncrease = 0;
  float defenseDecrease = 0;
  FIELDS(DemonContract68, damageIncrease, defenseDecrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<DemonContract68Ability>(hero, damageIncrease, defenseDecrease);
  }
};

class Crafter69 : public Boon {
 public:
  float dropChance = 0;
  FIELDS(Crafter69, dropChance)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<Crafter69Ability>(hero, dropChance);
  }
};

class TreasureHunter71 : public Boon {
 public:
  float gemDropChance = 0;
  float amountOfGems = 0;
  FIELDS(TreasureHunter71, gemDropChance, amountOfGems)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<TreasureHunter71Ability>(hero, gemDropChance, amountOfGems);
  }
};

class Runaway72 : public Boon {
 public:
  float moveSpeedIncrease = 0;
  float duration = 0;
  FIELDS(Runaway72, moveSpeedIncrease, duration)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // The record's IsMovingFaster is not passed, since it is state of the running effect and
    // starts as false.
    Grant<Runaway72Ability>(hero, moveSpeedIncrease, duration);
  }
};

class HolyShield73 : public Boon {
 public:
  float invulnerabilityDurationIncrease = 0;
  FIELDS(HolyShield73, invulnerabilityDurationIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // Despite the name, the record describes this value as the whole immune time after a hit, in
    // place of the usual one, and not as an addition to it.
    Grant<HolyShield73Ability>(hero, invulnerabilityDurationIncrease);
  }
};
