#pragma once

#include "combat/boons/ability.h"
#include "platform/core/task.h"

// The records of the boons that belong to no element. Bonuses are in percent.

/// A record that is nothing but a bonus to some damage.
template <AbilityEnum kAbility>
class DamageBonusAbility : public BoonAbility<kAbility> {
 public:
  explicit DamageBonusAbility(float bonusDamage) : BonusDamage(bonusDamage) {}
  float BonusDamage;
};

/// For weapon hits on an unhurt enemy.
using FirstStrikeAbility = DamageBonusAbility<AbilityEnum::FirstStrike>;
/// For every hit on the marked enemy.
using HitMarkAbility = DamageBonusAbility<AbilityEnum::HitMark>;
/// Weapon hits also take the element and bring its status.
using FireStrikeAbility = DamageBonusAbility<AbilityEnum::FireStrike>;
using PoisonStrikeAbility = DamageBonusAbility<AbilityEnum::PoisonStrike>;
using IceStrikeAbility = DamageBonusAbility<AbilityEnum::IceStrike>;
/// To attack, for each pick.
using DamageIncrementAbility = DamageBonusAbility<AbilityEnum::DamageIncrement>;
using DamageIncrementSmallAbility = DamageBonusAbility<AbilityEnum::DamageIncrementSmall>;
/// Of the gust that follows a critical weapon hit.
using TempestAbility = DamageBonusAbility<AbilityEnum::Tempest>;
/// Of the hits that a dash deals.
using FireDashAbility = DamageBonusAbility<AbilityEnum::FireDash>;
using ColdDashAbility = DamageBonusAbility<AbilityEnum::ColdDash>;
using PoisonDashAbility = DamageBonusAbility<AbilityEnum::PoisonDash>;

/// Chain lightning, from the end of a dash and from the first hit of each attack.
using LightningDashAbility = BoonAbility<AbilityEnum::LightningDash>;
using LightningStrikeAbility = BoonAbility<AbilityEnum::LightningStrike>;

/// More health for each pick.
class HPIncrement10Ability : public BoonAbility<AbilityEnum::HPIncrement10> {
 public:
  explicit HPIncrement10Ability(float bonusHP) : BonusHP(bonusHP) {}
  float BonusHP;
};

/// More attack and health for each pick.
class DamageHPIncrementAbility : public BoonAbility<AbilityEnum::DamageHPIncrement> {
 public:
  DamageHPIncrementAbility(float bonusDamage, float bonusHP) : BonusDamage(bonusDamage), BonusHP(bonusHP) {}
  float BonusDamage;
  float BonusHP;
};

/// Less damage from enemies for each pick.
class DefenseIncreaseAbility : public BoonAbility<AbilityEnum::DefenseIncrement> {
 public:
  explicit DefenseIncreaseAbility(float bonusDefense) : BonusDefense(bonusDefense) {}
  float BonusDefense;
};

/// More from every gain of experience.
class XPIncreaseAbility : public BoonAbility<AbilityEnum::XPIncrease> {
 public:
  explicit XPIncreaseAbility(float bonusEXP) : BonusEXP(bonusEXP) {}
  float BonusEXP;
};

/// Heals a share of the maximum health after each room.
class FirstAidAbility : public BoonAbility<AbilityEnum::FirstAid> {
 public:
  explicit FirstAidAbility(float healAmount) : HealAmount(healAmount) {}
  float HealAmount;
};

/// More attack for each percent of health that is missing.
class StrongerOnLowHealthAbility : public BoonAbility<AbilityEnum::StrongerOnLowHealth> {
 public:
  StrongerOnLowHealthAbility(Ref<IAgent> recipient, float lowHealthThreshold)
      : LowHealthThreshold(lowHealthThreshold), _recipient(std::move(recipient)) {}
  float GetCurrentBonusDamage() const;

  float LowHealthThreshold;

 private:
  Ref<IAgent> _recipient;
};

/// More attack while health is at the threshold or above.
class StrongerOnHighHealthAbility : public BoonAbility<AbilityEnum::StrongerOnHighHealth> {
 public:
  StrongerOnHighHealthAbility(Ref<IAgent> recipient, float threshold, float bonusDamage)
      : _threshold(threshold), _bonusDamage(bonusDamage), _recipient(std::move(recipient)) {}
  float GetCurrentBonusDamage() const;

 private:
  float _threshold;
  float _bonusDamage;
  Ref<IAgent> _recipient;
};

/// More attack once the hero has taken several hits in a row, until `Duration` seconds pass without another.
class DealIncreaseDamageOnHeroHitAbility : public Object, public BoonAbility<AbilityEnum::DealIncreaseDamageOnHeroHit> {
 public:
  DealIncreaseDamageOnHeroHitAbility(const Ref<IAgent>& recipient, int numberMaxHitDamage, float dealDamage,
                                     float duration);
  bool CanDealDamage() const { return numberTakeDamage >= NumberMaxHitDamage; }

  int NumberMaxHitDamage;
  float DealDamage;
  float Duration;

 private:
  void OnTakeDamage();
  Task<> DurationReset();

  int numberTakeDamage = 0;
  CancelSource _cancellationTokenSource;
};
