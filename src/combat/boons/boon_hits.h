#pragma once

#include <vector>

#include "combat/vitals/damage.h"
#include "platform/physics/layer_mask.h"

class Character;
class StatusManager;

// What the boons' explosions, dashes, orbs and bolts have in common.

/// A hit for `percent` of the source's attack, which is never critical.
Damage BoonHit(const Ref<IAgent>& source, const Ref<IAgent>& target, DamageType element, float percent, int boonId = 0);

/// Gives a character the status of fire, poison or cold, with its usual duration. Other elements have none.
void Afflict(const Ref<IAgent>& source, const Ref<IAgent>& target, DamageType element);
StatusManager& StatusesOf(const Character& character);

/// Whether a hit would do anything. It is wasted on the dead, on who has gone back to his pool, and on a newcomer who
/// is still protected.
bool CanBeHurt(const Character& target);
/// Whether the target carries a shield and looks towards the other.
bool ShieldFaces(const Character& target, const Ref<IAgent>& other);

/// The characters that a circle touches, nearest first. The list is the caller's own, so a hit on one of them may set
/// off another search.
std::vector<Ref<Character>> CharactersAround(Vec3 center, float radius, LayerMask layers, size_t limit = 10);
/// By their positions; the first of those that are equally near.
Ref<Character> NearestTo(Vec3 point, const std::vector<Ref<Character>>& characters);
