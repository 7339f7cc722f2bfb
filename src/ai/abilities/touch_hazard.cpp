/*
 * Deals contact damage only between Initialized, which stores the source and damage that a hit
 * needs, and the disabling that clears the flag, so each new use needs a new call.
 */
#include "ai/abilities/touch_hazard.h"

#include "ai/abilities/straight_missile.h"
#include "combat/actors/character.h"

REGISTER_COMPONENT(TouchHazard)

void TouchHazard::Initialized(const Ref<Character>& source, float totalDamage) {
  _source = source;
  _totalDamage = totalDamage;
  _isInit = true;
}

void TouchHazard::HandleOnTouch(Collider2D& other) {
  if (!_isInit) return;
  if (const Ref<Character> hero = TouchedHero(other)) hero->vitals->TakeDamage(ConfigDamageData(hero));
}
