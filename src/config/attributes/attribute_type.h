#pragma once

#include "platform/data/enum.h"

/// A stat of a hero, an enemy or a summoned unit. Data holds the numbers, so a member keeps its own.
ENUM(AttributeType, ExpMax, HealthMax, EnergyMax, Attack, AttackRange, Defense, CriticalChance, CriticalDamage,
     AttackSpeed = 9, DodgeChance, TrueDamagePercentage, MovementSpeed, Shield = 14, KnockbackDistance,
     InstantKillChance, InstantKill, DefenseAgainstMelee, DefenseAgainstRanged, DefenseAgainstBoss, DefenseAgainstFly,
     DefenseAgainstGround, DamageAgainstMelee, DamageAgainstRanged, DamageAgainstBoss, DamageAgainstFly,
     DamageAgainstGround, FireDamagePercentage, PoisonDamagePercentage, LightningDamagePercentage, ColdDamagePercentage,
     JumpApexHeight, DashVelocity, DashDuration, NotGroundedDashes, Summon, Level, CauseKnockbackForce, FireDamageRes,
     PoisonDamageRes, LightningDamageRes, ColdDamageRes, Healing, DefensePercent, DefenseAgainstMeleePercent,
     DefenseAgainstRangedPercent, DefenseAgainstBossPercent, DefenseAgainstFlyPercent, DefenseAgainstGroundPercent,
     DamageAgainstMeleePercent, DamageAgainstRangedPercent, DamageAgainstBossPercent, DamageAgainstFlyPercent,
     DamageAgainstGroundPercent, ExpBonus, CoinBonus, ElementalBonus, ExpAccountBonus, EnergyLimit, ChestHeal,
     DamageBoonAffixPercent, MeleeDamageBonusPercent, DamageSkillIncreasePercent, IncreaseCritRateMelee,
     BonusBoonDuoSuper, BonusHealRegen, MeleeDamageBonus, FreezeAffectPercent, SpiritDamageBonus,
     IncreaseCritDamageMelee, RageIncreasePercent, TrapBonusDamagePercent, ExpBonusInGamePercent, AttackPercentAdd,
     Rage, AttackPercentMult, Revive, BonusEquipmentDrop)

/// How a modifier's amount enters a stat's total.
ENUM(MathOperation, Add, MultiplyBase, MultiplyCurrent, AddPercent, MultiplyPercent)

/// How long a modifier lasts: until its time runs out, or until it is detached. A `Permanent` one is never attached.
ENUM(TimeOperation, Temporary, SemiPermanent, Permanent)

namespace AttributeExtensions {

/// Whether the stat is shown with a percent sign.
bool IsAttributePercent(AttributeType type);
/// Whether a bonus to the stat is shown with a percent sign.
bool IsAttributePercent(AttributeType type, MathOperation operation);

}  // namespace AttributeExtensions
