#pragma once

#include "combat/actors/base_enemy.h"

/// A boss whose hits show as blocked while it is not vulnerable. It can be hit from its first moment.
class Enemy3001 : public BaseEnemy {
 public:
  void OnEnable() override { CanTakeDamage = true; }

  bool CanTakeDamage = false;
};
