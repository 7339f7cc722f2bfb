/*
 * Declares plain data records, one struct for each enemy id, whose numbers are 0 until they are
 * filled. Most build on EnemyConfigBase, and a boss that shares another's numbers derives from
 * that boss's record. FIELDS lists only the members that a struct adds itself, so a new member
 * goes into the list of the struct that declares it. The base also decides how CheckTables treats
 * a file of the type, so changing it affects more than the fields.
 */
#pragma once

// The tuning records of the bosses, by enemy id. EnemyConfigBase says what the numbers mean.

#include "config/enemies/enemy_config_base.h"

// Three skills, numbered from 0, each with a cooldown and a damage of its own.
struct Enemy3001Config : EnemyConfigBase {
  float skill0Cooldown = 0;
  float skill0Damage = 0;
  float skill1Cooldown = 0;
  float skill1Damage = 0;
  float skill2Cooldown = 0;
  float skill2Damage = 0;
  FIELDS(Enemy3001Config, skill0Cooldown, skill0Damage, skill1Cooldown, skill1Damage, skill2Cooldown, skill2Damage)
};

struct Enemy3002Config : EnemyConfigBase {
  float skill0Cooldown = 0;
  float skill0Damage = 0;
  float skill1Cooldown = 0;
  float skill1Damage = 0;
  FIELDS(Enemy3002Config, skill0Cooldown, skill0Damage, skill1Cooldown, skill1Damage)
};

struct Enemy3003Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy3003Config, attackCooldown)
};

// Adds no numbers, yet stays a type of its own that can be told apart from the other bosses'
// records.
struct Enemy3004Config : EnemyConfigBase {
  FIELDS(Enemy3004Config)
};

struct Enemy3005Config : EnemyConfigBase {
  float oneShotDamage = 0;
  float rushForwardDamage = 0;
  float machineShotDamage = 0;
  float meleeStrikeDamage = 0;
  float ultimateDamage = 0;
  FIELDS(Enemy3005Config, oneShotDamage, rushForwardDamage, machineShotDamage, meleeStrikeDamage, ultimateDamage)
};

// Each of the three hits of skill 1 has its own damage, so they can be tuned apart.
struct Enemy3006Config : EnemyConfigBase {
  float normalAttackDamage = 0;
  float skill1Hit1Damage = 0;
  float skill1Hit2Damage = 0;
  float skill1Hit3Damage = 0;
  float skill2Damage = 0;
  FIELDS(Enemy3006Config, normalAttackDamage, skill1Hit1Damage, skill1Hit2Damage, skill1Hit3Damage, skill2Damage)
};

struct Enemy3007Config : EnemyConfigBase {
  float rollingQuakeDamage = 0;
  float crossfireDashDamage = 0;
  float phantomStrikeDamage = 0;
  FIELDS(Enemy3007Config, rollingQuakeDamage, crossfireDashDamage, phantomStrikeDamage)
};

struct Enemy3009Config : EnemyConfigBase {
  float superHeroLandingDamage = 0;
  float normalStrikeDamage = 0;
  float movingWallDamage = 0;
  float summonDamage = 0;
  float babyBossDamage = 0;
  FIELDS(Enemy3009Config, superHeroLandingDamage, normalStrikeDamage, movingWallDamage, summonDamage, babyBossDamage)
};

struct Enemy3011Config : EnemyConfigBase {
  float spinningBeamDamage = 0;
  float horizontalBeamDamage = 0;
  float homingSwordsDamage = 0;
  FIELDS(Enemy3011Config, spinningBeamDamage, horizontalBeamDamage, homingSwordsDamage)
};

struct Enemy3012Config : EnemyConfigBase {
  float throwingDraggerDamage = 0;
  float groundPoundStrikeDamage = 0;
  float flameStrikeDamage = 0;
  FIELDS(Enemy3012Config, throwingDraggerDamage, groundPoundStrikeDamage, flameStrikeDamage)
};

struct Enemy3014Config : EnemyConfigBase {
  float forwardBeamsDamage = 0;
  float reverseRollingQuakeDamage = 0;
  float machineGunDamage = 0;
  float forwardDashDamage = 0;
  FIELDS(Enemy3014Config, forwardBeamsDamage, reverseRollingQuakeDamage, machineGunDamage, forwardDashDamage)
};

// Stands after Enemy3014Config, out of number order, because a base class must be complete before
// another derives from it. It has the same four damages, and a field added there appears here too.
struct Enemy3013Config : Enemy3014Config {
  FIELDS(Enemy3013Config)
};

// Derives straight from Object, so it has none of the members of EnemyConfigBase and cannot be
// passed where one is expected. Once its type is registered, CheckTables passes over its files,
// since it is not a table.
struct Enemy3015Config : Object {
  float airTackleDamage = 0;
  float fireShotDamage = 0;
  float fireBreathDamage = 0;
  float grenadeLaunchDamage = 0;
  FIELDS(Enemy3015Config, airTackleDamage, fireShotDamage, fireBreathDamage, grenadeLaunchDamage)
};

// Holds five damages of its own and its base: the three of Enemy3012Config and the two below.
struct Enemy3016Config : Enemy3012Config {
  float daggerExplosionDamage = 0;
  float fiveDaggerDamage = 0;
  FIELDS(Enemy3016Config, daggerExplosionDamage, fiveDaggerDamage)
};

// Extends the three beam and sword damages of Enemy3011Config with a fourth.
struct Enemy3017Config : Enemy3011Config {
  float fiveBeamsDamage = 0;
  FIELDS(Enemy3017Config, fiveBeamsDamage)
};

// Has the same fields as Enemy3013Config, but the two are siblings: neither converts to the other,
// only to Enemy3014Config.
struct Enemy3018Config : Enemy3014Config {
  FIELDS(Enemy3018Config)
};

// Derives from the table base, so CheckTables loads a file of this type in the tables folder as a
// table. The inherited Init and CheckRules are empty, so no rule is stated for these numbers.
struct Enemy3019Config : BaseDatabaseScriptableObject {
  float damageBouncingBall = 0;
  float damageHatBeam = 0;
  float damageCardsThrow = 0;
  float damageHatGuess = 0;
  FIELDS(Enemy3019Config, damageBouncingBall, damageHatBeam, damageCardsThrow, damageHatGuess)
};

// Based on the table class like Enemy3019Config, and likewise without rules of its own.
struct Enemy3020Config : BaseDatabaseScriptableObject {
  float damageCandySlam = 0;
  float damageZoomAttack = 0;
  float damageCandyStrike = 0;
  float damageCandySpin = 0;
  FIELDS(Enemy3020Config, damageCandySlam, damageZoomAttack, damageCandyStrike, damageCandySpin)
};

struct Enemy3021Config : EnemyConfigBase {
  float damageRoyalDecree = 0;
  float damageRoyalSpear = 0;
  float damageRoyalSlam = 0;
  float damageRoyalDash = 0;
  float damageRoyalSlash = 0;
  FIELDS(Enemy3021Config, damageRoyalDecree, damageRoyalSpear, damageRoyalSlam, damageRoyalDash, damageRoyalSlash)
};
