/*
 * Defines the boons of no element as data plus an activation that passes it on. Those that only
 * raise damage come from one template over a shared bonusDamage field, and others inherit that
 * field and add their own. Records that watch the hero's health or hits are also given the hero,
 * while HealBasedMaxHealthBoon spends its amount on the spot.
 */
#pragma once

#include "combat/boons/boon.h"
#include "combat/boons/general_abilities.h"

// The definitions of the boons that belong to no element, and of the strikes and dashes. Each one's record, in
// general_abilities.h, says what it does.

/// A boon with a bonus to some damage, in percent.
class DamageBonusBoon : public Boon {
 public:
  float bonusDamage = 0;
  FIELDS(DamageBonusBoon, bonusDamage)
};

// Works for a record type that can be built from a single float. A new boon of this kind needs a
// one-line class here and a REGISTER_TYPE line in the .cpp, as the others have.
template <class Ability>
class DamageBonusBoonOf : public DamageBonusBoon {
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override { Grant<Ability>(hero, bonusDamage); }
};

class DamageIncrementBoon : public DamageBonusBoonOf<DamageIncrementAbility> {};
class DamageIncrementSmallBoon : public DamageBonusBoonOf<DamageIncrementSmallAbility> {};
class FirstStrikeBoon : public DamageBonusBoonOf<FirstStrikeAbility> {};
class HitMarkBoon : public DamageBonusBoonOf<HitMarkAbility> {};
class TempestBoon : public DamageBonusBoonOf<TempestAbility> {};
class FireDashBoon : public DamageBonusBoonOf<FireDashAbility> {};
class ColdDashBoon : public DamageBonusBoonOf<ColdDashAbility> {};
class PoisonDashBoon : public DamageBonusBoonOf<PoisonDashAbility> {};
class FireStrikeBoon : public DamageBonusBoonOf<FireStrikeAbility> {};
class IceStrikeBoon : public DamageBonusBoonOf<IceStrikeAbility> {};
class PoisonStrikeBoon : public DamageBonusBoonOf<PoisonStrikeAbility> {};
class LightningDashBoon : public PlainBoon<LightningDashAbility> {};
class LightningStrikeBoon : public PlainBoon<LightningStrikeAbility> {};

class DamageHPIncrementBoon : public DamageBonusBoon {
 public:
  // Used twice on a pick, as the percent of a maximum-health modifier and as a value in the
  // record, so a change of unit has to suit both.
  float bonusHP = 0;
  FIELDS(DamageHPIncrementBoon, bonusHP)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override;
};

class HPIncrementBoon10 : public Boon {
 public:
  float bonusHP = 0;
  FIELDS(HPIncrementBoon10, bonusHP)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override;
};

class DefenseIncreaseBoon : public Boon {
 public:
  float bonusDefnse = 0;
  FIELDS(DefenseIncreaseBoon, bonusDefnse)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<DefenseIncreaseAbility>(hero, bonusDefnse);
  }
};

/// Heals a share of the maximum health at once, and leaves no record.
class HealBasedMaxHealthBoon : public Boon {
 public:
  // In percent of the maximum: 10 stands for a tenth of it, before the healing factor is applied.
  float amount = 0;
  FIELDS(HealBasedMaxHealthBoon, amount)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override;
};

/// Also heals when it is picked, except in an angel room.
class FirstAidBoon : public Boon {
 public:
  // Starts at 10, while the other fields in this header start at 0.
  float healAmount = 10;
  FIELDS(FirstAidBoon, healAmount)

 private:
  void AddToManager(const Ref<IAgent>& hero) const override;
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& recipient) const override;
};

class StrongerOnLowHealth : public Boon {
 public:
  // Used as a factor: at 0.5, 30 percent of missing health gives a bonus of 15.
  float lowHealthThreshold = 0;
  FIELDS(StrongerOnLowHealth, lowHealthThreshold)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    // The hero appears twice: first as the one who gets the record, then as the recipient whose
    // vitals the record reads.
    Grant<StrongerOnLowHealthAbility>(hero, hero, lowHealthThreshold);
  }
};

class StrongerOnHighHealth : public DamageBonusBoon {
 public:
  // On a scale of 0 to 100, against health as a share of the maximum; health exactly on it
  // qualifies.
  float highHealthThreshold = 0;
  FIELDS(StrongerOnHighHealth, highHealthThreshold)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<StrongerOnHighHealthAbility>(hero, hero, highHealthThreshold, bonusDamage);
  }
};

class DealIncreaseDamageOnHeroHitBoon : public DamageBonusBoon {
 public:
  // The number of hits needed before the bonus counts. The record compares with >=, so 0 would
  // grant it from the start.
  int hitTakeDamage = 0;
  float duration = 0;
  FIELDS(DealIncreaseDamageOnHeroHitBoon, hitTakeDamage, duration)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override {
    Grant<DealIncreaseDamageOnHeroHitAbility>(hero, hero, hitTakeDamage, bonusDamage, duration);
  }
};

/// A second pick is refused with a warning.
class XPIncreaseBoon : public Boon {
 public:
  float bonusExp = 0;
  FIELDS(XPIncreaseBoon, bonusExp)

 private:
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override;
};
