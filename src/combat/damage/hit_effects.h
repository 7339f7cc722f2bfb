#pragma once

#include "combat/vitals/damage.h"

class Character;

namespace FXWrapper {

/// One of three bursts on the body of the hit's target, which flies the way that the killer faces.
void PlayDeathFX(const Damage& message);
/// The weapon's spark, and the effect of the orb or the element. They move with the victim.
void PlayImpactFX(const Damage& message, const Character& victim);

}  // namespace FXWrapper
