#pragma once

#include "platform/data/enum.h"

/// The slot in which an agent keeps the data of a boon or an active skill. The digits in a name are not its number.
ENUM(AbilityEnum, None = -1, FirstStrike, FirstAid, StrongerOnLowHealth, HitMark, StrongerOnHighHealth,
     DealIncreaseDamageOnHeroHit, Tempest, FireDash, LightningDash, ColdDash, PoisonDash, IceStrike, PoisonStrike,
     LightningStrike, FireStrike, XPIncrease, HealIncrease, DamageIncrement, DamageIncrementSmall, DamageHPIncrement,
     DamageIncrementOnLowHealth, DamageIncrementFullHP, DefenseIncrement, FireSpirit29, IceSpirit30, LightningSpirit31,
     PoisonSpirit32, FireExplode33, FinalFlame34, FireHarvest35, BurningUp36, FlammableCoating37, SolarGenesis38,
     FireTechnique39, FrostBite40, ChillWeaken41, InternalWinter42, DeepFreeze43, FrozenTouch44, SnowStorm45,
     FrozenArmor46, PoisonShock47, PoisonExplosion48, PoisonLast49, Overdose50, HighTolerance51, AddDosage52,
     PoisonReflex53, Overcharge54, LightningReflex55, LightningSpeed56, ThunderStrike57, DoubleThunder58,
     ElectricGuides59, ShockingThunder60, PoisonFireDuo61, FireLightningDuo62, FireColdDuo63, PoisonColdDuo64,
     PoisonLightningDuo65, ColdLightningDuo66, DoubleDash67, DemonContract68, Crafter69, HolyShield73, Hoarder70,
     TreasureHunter71, Runaway72, HPIncrement10, Hero7ActiveSkill, Hero5ActiveSkill, Hero9ActiveSkill, Hero8ActiveSkill)
