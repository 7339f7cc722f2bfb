#pragma once

#include "config/campaign/room_records.h"
#include "config/core/table.h"

/// The numbers of one enemy, from assets/tables/enemies/. These records are not in the registry: a kit loads its own by
/// key, or its template names the key in a `shared_ptr` field.
///
/// A cooldown is in seconds. A damage is a fraction over the enemy's attack: 0.5 hits for 150 percent of it.
struct EnemyConfigBase : BaseDatabaseScriptableObject {
  static constexpr float DAMAGE_FACTOR = 0.01f;

  /// The value, raised by the slot's damage rate.
  static float ScaledBy(const CampaignData& slot, float value) {
    return value * (1 + slot.enemyDamageIncreaseRate * DAMAGE_FACTOR);
  }

  float knockBackForce = 0;
  FIELDS(EnemyConfigBase, knockBackForce)

 protected:
  EnemyConfigBase() = default;
};
