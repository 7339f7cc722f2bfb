#pragma once

#include "config/sound/sound_fx_wrapper.h"

struct Damage;

namespace SoundFXWrapper {

/// An enemy is struck by a weapon, or dies.
void PlaySFXHurt();
void PlaySFXDie();
/// A physical hit that has neither a weapon's sound nor an element's: a skill's, a trap's, a rune's.
void PlaySFXBlow(const Damage& damage);
/// The orb, if it was one, and the element of any hit but a status's tick.
void PlaySFXSourceDamage(const Damage& damage);
void PlaySFXBoonImpact(const Damage& damage);
/// A strike boon sounds through its element alone.
inline void PlaySFXElementalStrike(const Damage& damage) {}
/// All of these that go with a hit on an enemy.
void PlaySFXEnemyHit(const Damage& damage);

/// In the voice of that hero.
void PlaySFXHeroHurt(int heroId, float volume = 1);
void PlaySFXHeroHurtMale(float volume = 1);
void PlaySFXHeroHurtFemale(float volume = 1);

}  // namespace SoundFXWrapper
