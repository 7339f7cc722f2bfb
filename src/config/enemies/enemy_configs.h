/*
 * Holds the combat numbers of single enemies and, for some of them, getters that apply the
 * campaign slot's damage rate. A field is the base value; a getter hands it with the slot to
 * `EnemyConfigBase::ScaledBy` and returns the raised value, leaving the field as it was. Nothing
 * is cached, so a new rate takes effect on the next call. Where a damage field has no getter, its
 * reader gets the value without the slot's rate. Records derived from `EnemyConfigBase` also carry
 * a knock-back force; those derived straight from `Object` do not.
 */
#pragma once

// The tuning records of the regular and elite enemies, by enemy id. EnemyConfigBase says what the numbers mean.

#include "config/enemies/enemy_config_base.h"

struct Enemy1000Config : EnemyConfigBase {
  FIELDS(Enemy1000Config)
};

struct Enemy1001Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy1001Config, attackCooldown)
};

struct Enemy1002Config : EnemyConfigBase {
  FIELDS(Enemy1002Config)
};

struct Enemy1004Config : EnemyConfigBase {
  // With `explosionDamage` 0.5 and a slot rate of 20 this gives 0.5 * (1 + 20 * 0.01) = 0.6. The
  // rate raises the fraction, not the whole hit: 150 percent of the attack becomes 160, not 180.
  float GetExplosionDamageByCampaign(const CampaignData& slot) const { return ScaledBy(slot, explosionDamage); }

  // At 0 the hit is just the enemy's attack, and no slot rate changes that, since the rate
  // multiplies this value.
  float explosionDamage = 0;
  FIELDS(Enemy1004Config, explosionDamage)
};

struct Enemy1005Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy1005Config, attackCooldown)
};

struct Enemy1101Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy1101Config, attackCooldown)
};

struct Enemy1102Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy1102Config, attackCooldown)
};

struct Enemy1103Config : EnemyConfigBase {
  FIELDS(Enemy1103Config)
};

struct Enemy1104Config : EnemyConfigBase {
  float damage = 0;
  FIELDS(Enemy1104Config, damage)
};

struct Enemy1105Config : EnemyConfigBase {
  float damage = 0;
  FIELDS(Enemy1105Config, damage)
};

struct Enemy1106Config : EnemyConfigBase {
  float GetDamageByCampain(const CampaignData& slot) const { return ScaledBy(slot, Damage); }

  float Damage = 0;
  FIELDS(Enemy1106Config, Damage)
};

struct Enemy1107Config : EnemyConfigBase {
  float GetDamageByCampaign(const CampaignData& slot) const { return ScaledBy(slot, Damage); }

  float Damage = 0;
  FIELDS(Enemy1107Config, Damage)
};

struct Enemy1201Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy1201Config, attackCooldown)
};

struct Enemy1205Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy1205Config, attackCooldown)
};

struct Enemy1401Config : EnemyConfigBase {
  float attackCooldown = 0;
  FIELDS(Enemy1401Config, attackCooldown)
};

// `ScaledBy` is not inherited here, so the getters have to name `EnemyConfigBase`, where it is a
// public static.
struct Enemy1402Config : Object {
  float GetDamageByCampaign(const CampaignData& slot) const { return EnemyConfigBase::ScaledBy(slot, damage); }
  float GetExplosionDamageByCampaign(const CampaignData& slot) const {
    return EnemyConfigBase::ScaledBy(slot, explosionDamage);
  }

  float damage = 0;
  float explosionDamage = 0;
  FIELDS(Enemy1402Config, damage, explosionDamage)
};

struct Enemy2101Config : EnemyConfigBase {
  float meleeDamage = 0;
  float rangedDamage = 0;
  FIELDS(Enemy2101Config, meleeDamage, rangedDamage)
};

struct Enemy2103Config : EnemyConfigBase {
  float GetMeleeDamageByCampaign(const CampaignData& slot) const { return ScaledBy(slot, meleeDamage); }
  float GetSkillDamageByCampaign(const CampaignData& slot) const { return ScaledBy(slot, skillDamage); }

  float meleeDamage = 0;
  float skillDamage = 0;
  FIELDS(Enemy2103Config, meleeDamage, skillDamage)
};

struct Enemy2105Config : Object {
  float damageStrike1 = 0;
  float damageStrike2 = 0;
  float damageStrike3 = 0;
  float explosionDamage = 0;
  FIELDS(Enemy2105Config, damageStrike1, damageStrike2, damageStrike3, explosionDamage)
};

struct Enemy2106Config : EnemyConfigBase {
  float damageShockWave = 0;
  float damageWideAttack = 0;
  FIELDS(Enemy2106Config, damageShockWave, damageWideAttack)
};
