/*
 * Describes each elemental boon as a small class: tunable numbers listed in FIELDS, and an
 * activation that puts a record on the hero. Numbers go to the record as positional arguments, so
 * their order in the Grant call matters, and a swap of two floats still compiles. The spirits
 * share one template that also summons orbs, and two poison boons share the fields of a cloud.
 * FrozenArmor46 and AddDosage52 take further steps, defined in the .cpp.
 */
#pragma once

#include "combat/boons/boon.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/orbs/orb_type.h"

// The definitions of the fire, cold, lightning and poison boons. Each one's record, in elemental_abilities.h, says what
// it does. A value that the record does not take is read from the definition by the orbs or the boon's handler.

/// Orbs that circle the hero. Only the first pick brings any.
class SpiritBoon : public Boon {
 public:
  // The number summoned unless AddDosage52 has left a record with a higher MaxOrbs.
  int baseOrbCount = 0;
  // Neither this nor the cooldown is handed to the record or to the controller's Initialize, which
  // gets only the orb type and the count.
  float orbDamagePercentage = 0;
  float orbCooldown = 0;
  FIELDS(SpiritBoon, baseOrbCount, orbDamagePercentage, orbCooldown)

 protected:
  void SummonOrbs(const Ref<IAgent>& hero, OrbType orbType) const;
};

// Ties a record type to an orb type, which is all that separates the four spirits. The record is
// granted first and the result decides whether orbs are summoned, so a pick that Grant turns down
// leaves the orbs as they are.
template <class Ability, OrbType kOrbType>
class SpiritBoonOf : public SpiritBoon {
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    if (Grant<Ability>(hero)) SummonOrbs(hero, kOrbType);
  }
};

// Fire

class FireSpirit29 : public SpiritBoonOf<FireSpirit29Ability, OrbType::Fire> {};

class FireExplode33 : public Boon {
 public:
  // Stays in the definition together with the radius: the record is granted without numbers.
  float explosionDamage = 0;
  float explosionRadius = 0;
  FIELDS(FireExplode33, explosionDamage, explosionRadius)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override { Grant<FireExplode33Ability>(hero); }
};

class FinalFlame34 : public Boon {
 public:
  float damageIntervalTimeIncrease = 0;
  float enemyHealthThreshold = 0;
  FIELDS(FinalFlame34, damageIntervalTimeIncrease, enemyHealthThreshold)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // The interval increase goes first and the health threshold second; both are floats, so the
    // compiler cannot tell them apart.
    Grant<FinalFlame34Ability>(hero, damageIntervalTimeIncrease, enemyHealthThreshold);
  }
};

class FireHarvest35 : public Boon {
 public:
  float attackIncreasePercentage = 0;
  FIELDS(FireHarvest35, attackIncreasePercentage)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<FireHarvest35Ability>(hero, attackIncreasePercentage);
  }
};

class BurningUp36 : public Boon {
 public:
  float newIntervalTime = 0;
  float newDuration = 0;
  FIELDS(BurningUp36, newIntervalTime, newDuration)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<BurningUp36Ability>(hero, newIntervalTime, newDuration);
  }
};

class FlammableCoating37 : public Boon {
 public:
  // As with FireExplode33, the Grant call passes neither damage nor radius.
  float explodeDamage = 0;
  float explodeRadius = 0;
  FIELDS(FlammableCoating37, explodeDamage, explodeRadius)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<FlammableCoating37Ability>(hero);
  }
};

class SolarGenesis38 : public Boon {
 public:
  float decreaseSpiritCooldown = 0;
  FIELDS(SolarGenesis38, decreaseSpiritCooldown)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<SolarGenesis38Ability>(hero, decreaseSpiritCooldown);
  }
};

class FireTechnique39 : public Boon {
 public:
  float damage = 0;
  float intervalDuration = 0;
  FIELDS(FireTechnique39, damage, intervalDuration)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<FireTechnique39Ability>(hero, damage, intervalDuration);
  }
};

// Cold

class IceSpirit30 : public SpiritBoonOf<IceSpiritAbility, OrbType::Ice> {};

// Has the same pair of fields as FireTechnique39 but its own values, so tuning one boon leaves the
// other alone.
class FrostBite40 : public Boon {
 public:
  float damage = 0;
  float intervalDuration = 0;
  FIELDS(FrostBite40, damage, intervalDuration)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<FrostBite40Ability>(hero, damage, intervalDuration);
  }
};

class ChillWeaken41 : public Boon {
 public:
  float defenseIncrease = 0;
  FIELDS(ChillWeaken41, defenseIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<ChillWeaken41Ability>(hero, defenseIncrease);
  }
};

class InternalWinter42 : public Boon {
 public:
  float slowDurationIncrease = 0;
  FIELDS(InternalWinter42, slowDurationIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<InternalWinter42Ability>(hero, slowDurationIncrease);
  }
};

class DeepFreeze43 : public Boon {
 public:
  // Separate from the field of the same name in FinalFlame34; each boon carries its own threshold.
  float enemyHealthThreshold = 0;
  FIELDS(DeepFreeze43, enemyHealthThreshold)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<DeepFreeze43Ability>(hero, enemyHealthThreshold);
  }
};

class FrozenTouch44 : public Boon {
 public:
  float counterDamage = 0;
  FIELDS(FrozenTouch44, counterDamage)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<FrozenTouch44Ability>(hero, counterDamage);
  }
};

class SnowStorm45 : public Boon {
 public:
  float fireDamage = 0;
  float poisonDamage = 0;
  float iceDamage = 0;
  float lightningDamage = 0;
  float explosionRadius = 0;
  FIELDS(SnowStorm45, fireDamage, poisonDamage, iceDamage, lightningDamage, explosionRadius)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // Five floats in a row: fire, poison, ice, lightning, then the radius. The elements do not
    // follow the order of the sections in this file, and a reordered argument would give one
    // element the damage of another.
    Grant<SnowStorm45Ability>(hero, fireDamage, poisonDamage, iceDamage, lightningDamage, explosionRadius);
  }
};

class FrozenArmor46 : public Boon {
 public:
  // Percent of maximum health for each level step: the runtime multiplies it by GetLevel() + 1, so
  // 4 gives 4 percent at level 0 and 12 percent at level 2. The record gets the bare value,
  // without the level.
  float maxHealthIncrease = 0;
  FIELDS(FrozenArmor46, maxHealthIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override;
};

// Lightning

class LightningSpirit31 : public SpiritBoonOf<LightningSpirit31Ability, OrbType::Lightning> {};

class Overcharge54 : public Boon {
 public:
  int lightningTargetsIncrease = 0;
  FIELDS(Overcharge54, lightningTargetsIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<Overcharge54Ability>(hero, lightningTargetsIncrease);
  }
};

class LightningReflex55 : public Boon {
 public:
  // Radius and chain number are left out of the Grant call, so the record receives neither.
  float radius = 0;
  int chainNumber = 0;
  FIELDS(LightningReflex55, radius, chainNumber)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<LightningReflex55Ability>(hero);
  }
};

class LightningSpeed56 : public Boon {
 public:
  float speedIncrease = 0;
  float damageIncrease = 0;
  float duration = 0;
  FIELDS(LightningSpeed56, speedIncrease, damageIncrease, duration)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<LightningSpeed56Ability>(hero, speedIncrease, damageIncrease, duration);
  }
};

class ThunderStrike57 : public Boon {
 public:
  float thunderstruckChance = 0;
  // ThunderStrike57, DoubleThunder58 and ShockingThunder60 each have a field of this name and pass
  // it to their own record. Raising one does not touch the other two.
  float thunderstruckDamage = 0;
  FIELDS(ThunderStrike57, thunderstruckChance, thunderstruckDamage)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<ThunderStrike57Ability>(hero, thunderstruckChance, thunderstruckDamage);
  }
};

class DoubleThunder58 : public Boon {
 public:
  float doubleThunderChance = 0;
  float thunderstruckDamage = 0;
  FIELDS(DoubleThunder58, doubleThunderChance, thunderstruckDamage)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<DoubleThunder58Ability>(hero, doubleThunderChance, thunderstruckDamage);
  }
};

class ElectricGuides59 : public Boon {
 public:
  float range = 0;
  float moveSpeed = 0;
  FIELDS(ElectricGuides59, range, moveSpeed)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<ElectricGuides59Ability>(hero, range, moveSpeed);
  }
};

class ShockingThunder60 : public Boon {
 public:
  float thunderstruckDamage = 0;
  FIELDS(ShockingThunder60, thunderstruckDamage)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<ShockingThunder60Ability>(hero, thunderstruckDamage);
  }
};

// Poison

class PoisonSpirit32 : public SpiritBoonOf<PoisonSpirit32Ability, OrbType::Poison> {};

/// A burst of poison that leaves a cloud, which ticks every `interval` seconds until `expireTime`.
class PoisonCloudBoon : public Boon {
 public:
  // PoisonExplosion48 and PoisonReflex53 both carry these four fields, each with values of its
  // own.
  float interval = 0;
  float expireTime = 0;
  float explosionRadius = 0;
  float explosionDamage = 0;
  FIELDS(PoisonCloudBoon, interval, expireTime, explosionRadius, explosionDamage)
};
class PoisonExplosion48 : public PlainBoon<PoisonExplosion48Ability, PoisonCloudBoon> {};
class PoisonReflex53 : public PlainBoon<PoisonReflex53Ability, PoisonCloudBoon> {};

class PoisonShock47 : public Boon {
 public:
  float damage = 0;
  int poisonStacks = 0;
  FIELDS(PoisonShock47, damage, poisonStacks)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<PoisonShock47Ability>(hero, damage, poisonStacks);
  }
};

class PoisonLast49 : public Boon {
 public:
  float durationIncrease = 0;
  FIELDS(PoisonLast49, durationIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<PoisonLast49Ability>(hero, durationIncrease);
  }
};

class Overdose50 : public Boon {
 public:
  int maxStacksIncrease = 0;
  FIELDS(Overdose50, maxStacksIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<Overdose50Ability>(hero, maxStacksIncrease);
  }
};

class HighTolerance51 : public Boon {
 public:
  // Feeds HealBasedMaxHealthBoon through the record, where it is multiplied by the whole percent
  // of health missing and divided by 100. At 75 percent health a value of 2 adds 25 * 2 / 100 =
  // 0.5 to the healing factor.
  float healIncrease = 0;
  FIELDS(HighTolerance51, healIncrease)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<HighToleranceAbility>(hero, healIncrease);
  }
};

class AddDosage52 : public Boon {
 public:
  // A total, not an addition: SummonOrbs takes the larger of this and baseOrbCount, so a value no
  // higher than the base changes nothing there.
  int maxOrbs = 0;
  FIELDS(AddDosage52, maxOrbs)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override;
};
