#pragma once

#include <string>

#include "combat/vitals/agent.h"
#include "platform/data/enum.h"

/// The element of a hit.
ENUM(DamageType, Kinetic, Fire, Poison, Lightning, Cold, Bleed)

/// What kind of thing produced a hit.
ENUM(SourceDamageType, Weapon, Boon, StatusEffect, ActiveSkill, Trap, EquipmentPassive, RunePassive)

ENUM(AttackOrientation, Front, Back)

/// What produced a hit. The producer chooses the value: a weapon's kind, a boon's or a status's id.
struct SourceDamage {
  SourceDamage(SourceDamageType sourceType = SourceDamageType::Weapon, int value = 0)
      : sourceType(sourceType), value(value) {}
  bool operator==(const SourceDamage&) const = default;
  bool IsWeaponOrSkill() const {
    return sourceType == SourceDamageType::Weapon || sourceType == SourceDamageType::ActiveSkill;
  }

  SourceDamageType sourceType;
  int value;
};

/// One hit on its way through the battle. Its producer builds it, the target's vitals turn it into lost health, and
/// the outcome goes on the bus for numbers, sounds and passives:
///
///     Damage hit(attack, DamageType::Fire, hero, enemy, SourceDamageType::Boon);
///     hit.CanCirt = true;
///     enemy->Vitals()->TakeDamage(hit);
struct Damage {
  Damage() = default;
  /// A hit without a push, which lands at its source's position.
  Damage(float damage, DamageType element, Ref<IAgent> source, Ref<IAgent> target, ::SourceDamage sourceDamage,
         bool canCirt = false, float critChance = 0, bool isDodge = false, bool isDOT = false, float bonusDamage = 1,
         std::string animationCast = {});
  Damage(float damage, Vec3 pushVelocity, Vec3 impactPos, DamageType element, Ref<IAgent> source, Ref<IAgent> target,
         ::SourceDamage sourceDamage, bool canCirt = false, float critChance = 0, bool isDodge = false,
         float bonusDamage = 1, std::string animationCast = {});
  /// The outcome of `oldData`, without its bonuses and its flags.
  Damage(float updatedDamage, bool canCirt, bool isDodge, const Damage& oldData);

  Damage Clone() const { return *this; }

  std::string AnimationCast;  // the attack animation that cast it
  Ref<IAgent> Source;         // empty for traps
  Ref<IAgent> Target;
  float Value = 0;       // in an outcome, what was dealt
  bool CanCirt = false;  // may be critical; in an outcome, was
  Vec3 PushVelocity{0};
  DamageType Element = DamageType::Kinetic;
  Vec3 ImpactPosition{0};
  ::SourceDamage SourceDamage;
  float CritChance = 0;  // percentage points on top of the source's
  bool IsDodge = false;
  bool IsDOT = false;
  float BonusDamage = 1;      // a factor
  float BonusBoonDamage = 0;  // percent, which hooks add to
  bool CanGetHurt = true;     // may make the target flinch
  bool BlockDamage = false;   // a shield took it
  float BonusCritDamage = 0;  // percent, which hooks add to
};

/// What a hit came to. All zero for one that was ignored.
struct CalculatedDamage {
  float damage = 0;
  bool isCrit = false;
  bool isDodge = false;
  AttackOrientation orientation = AttackOrientation::Front;
  bool isDOT = false;
  Damage oldData;
};

/// Health that one agent gives another, or itself.
struct Heal {
  Heal() = default;
  Heal(float amount, Ref<AgentAttributes> source, Ref<AgentAttributes> target)
      : Source(std::move(source)), Target(std::move(target)), Value(amount) {}

  Ref<AgentAttributes> Source;
  Ref<AgentAttributes> Target;
  float Value = 0;
};

/// Switches that hold for every hit: `Global<CombatRules>()`.
struct CombatRules {
  bool FriendlyFire = false;
};
