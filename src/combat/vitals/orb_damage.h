#pragma once

#include "combat/boons/boon_ids.h"
#include "combat/vitals/damage.h"

inline constexpr int kOrbRune = 6;

namespace Utils {

/// Whether one of the orbs that circle the hero dealt the hit.
inline bool IsOrbDamage(const Damage& damage) {
  const auto [type, id] = damage.SourceDamage;
  return (type == SourceDamageType::RunePassive && id == kOrbRune) ||
         (type == SourceDamageType::Boon && id >= BoonIds::_29_FireSpirit && id <= BoonIds::_32PoisonSpirit);
}

}  // namespace Utils
