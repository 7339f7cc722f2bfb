#pragma once

#include "combat/boons/agent_abilities.h"

struct Damage;

/// What an active skill keeps on its hero. Bonuses are in percent.
class HeroActiveSkillBase : public IAbility {
 public:
  virtual void Activate() { IsActivating = true; }
  virtual void Deactivate() { IsActivating = false; }
  /// Whether this hit may feed the hero's passive skill.
  virtual bool CanApplyPassive(const Damage& damage) const { return true; }

  bool IsActivating = false;
};

/// Speed, in units per second, and stronger basic attacks for a time.
class Hero7ActiveSkill : public HeroActiveSkillBase {
 public:
  static constexpr AbilityEnum kSlot = AbilityEnum::Hero7ActiveSkill;
  bool CanApplyPassive(const Damage&) const override { return !IsActivating; }

  float BonusMoveSpeed = 0;
  float Duration = 0;
  float BonusDamage = 0;
};

/// Stronger basic attacks for a time, and stronger still at low health.
class Hero5ActiveSkill : public HeroActiveSkillBase {
 public:
  static constexpr AbilityEnum kSlot = AbilityEnum::Hero5ActiveSkill;
  bool CanApplyPassive(const Damage&) const override { return !IsActivating; }

  float BonusDamage = 0;
  float BonusDamageLowHealth = 0;
  float Duration = 0;
  float LowHealthThreshold = 0;
};

/// The teleport strike, whose hit deals `BonusDamage` percent of a basic attack.
class Hero8ActiveSkill : public HeroActiveSkillBase {
 public:
  static constexpr AbilityEnum kSlot = AbilityEnum::Hero8ActiveSkill;

  float BonusDamage = 0;
};

/// The second form. While it lasts, hits earn no rage.
class Hero9ActiveSkill : public HeroActiveSkillBase {
 public:
  static constexpr AbilityEnum kSlot = AbilityEnum::Hero9ActiveSkill;
};
