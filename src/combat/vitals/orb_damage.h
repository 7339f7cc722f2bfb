#pragma once

#include "combat/vitals/damage.h"

inline constexpr int kOrbRune = 6;

namespace Utils {

/// Whether one of the orbs that circle the hero dealt the hit, be it by contact, by a storm's blast or by a bounce.
inline bool IsOrbDamage(const Damage& damage) {
  constexpr int kFirstOrbBoon = 52;
  constexpr int kLastOrbBoon = 57;
  constexpr int kStormBoon = 70;
  constexpr int kBounceBoon = 95;
  const auto [type, id] = damage.SourceDamage;
  return (type == SourceDamageType::RunePassive && id == kOrbRune) ||
         (type == SourceDamageType::Boon &&
          ((id >= kFirstOrbBoon && id <= kLastOrbBoon) || id == kStormBoon || id == kBounceBoon));
}

}  // namespace Utils
