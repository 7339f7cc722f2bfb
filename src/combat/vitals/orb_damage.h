#pragma once

#include "combat/vitals/damage.h"

inline constexpr int kOrbRune = 6;

namespace Utils {

/// Whether one of the orbs that circle the hero dealt the hit.
inline bool IsOrbDamage(const Damage& damage) {
  constexpr int kFirstOrbBoon = 52;
  constexpr int kLastOrbBoon = 57;
  const auto [type, id] = damage.SourceDamage;
  return (type == SourceDamageType::RunePassive && id == kOrbRune) ||
         (type == SourceDamageType::Boon && id >= kFirstOrbBoon && id <= kLastOrbBoon);
}

}  // namespace Utils
