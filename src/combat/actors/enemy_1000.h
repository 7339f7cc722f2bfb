#pragma once

#include "combat/actors/base_enemy.h"

/// The healing box: whoever breaks it gets back a share of their health.
class Enemy1000 : public BaseEnemy {
 public:
  void OnEnable() override;

 private:
  void HealKiller(const Damage& finalBlow);

  float regenMaxHealth = 20;  // percent of the killer's maximum
  FIELDS(Enemy1000, regenMaxHealth)
};
