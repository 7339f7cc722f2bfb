#pragma once

#include "platform/data/enum.h"

/// What kind of enemy a unit is. One enemy may be several.
FLAG_ENUM(EnemyType, Normal = 1, Shield = 2, Fly = 4, Boss = 8, Elite = 16, BoxHealing = 32, Ground = 64, Melee = 128,
          Range = 256, Bomb = 512)

/// The one rank that an enemy counts as: `Elite`, `Boss` or `Normal`, in that order of precedence.
constexpr EnemyType RankOf(EnemyType type) {
  if (HasFlag(type, EnemyType::Elite)) return EnemyType::Elite;
  return HasFlag(type, EnemyType::Boss) ? EnemyType::Boss : EnemyType::Normal;
}
