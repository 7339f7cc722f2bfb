/*
 * Chooses the sounds of a hit from its source, its element and, for a hero, his gender. A hit on
 * an enemy first passes through the sounds of its boon and element, and then gets either the hurt
 * sound of a weapon or the blow of a plain physical hit. Nothing is kept between calls.
 */
#include "combat/sound/hit_sounds.h"

#include <stdexcept>

#include "combat/boons/boon_ids.h"
#include "combat/vitals/damage.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "platform/audio/audio.h"
#include "platform/math/random.h"

namespace SoundFXWrapper {
namespace {

void PlayEither(ZQAudioLibrarySounds usual, ZQAudioLibrarySounds other, float otherPercent, float volume = 1) {
  // With 20 for the other sound, a draw above 20 plays the usual one, so the other is heard about
  // one time in five.
  Audio::PlaySound(Random::Range(0.0f, 100.0f) > otherPercent ? usual : other, volume);
}

}  // namespace

void PlaySFXHurt() { PlayEither(Common_Hurt_A, Common_Hurt_B, 50); }
void PlaySFXDie() { PlayEither(Common_Die_A, Common_Die_B, 50); }
void PlaySFXHeroHurtMale(float volume) { PlayEither(Hero_Male_Voice_Hurt_0, Hero_Male_Voice_Hurt_1, 20, volume); }
void PlaySFXHeroHurtFemale(float volume) { PlayEither(Hero_Female_Voice_Hurt_0, Hero_Female_Voice_Hurt_1, 20, volume); }

void PlaySFXBlow(const Damage& damage) {
  const bool isTick = damage.IsDOT || damage.SourceDamage.sourceType == SourceDamageType::StatusEffect;
  if (damage.Element == DamageType::Kinetic && damage.Value > 0 && !isTick) Audio::PlaySound("blow");
}

void PlaySFXSourceDamage(const Damage& damage) {
  // A boon's hit goes on to its element below, so a fire spirit's orb can sound twice, once for
  // the impact and once for the fire.
  if (damage.SourceDamage.sourceType == SourceDamageType::Boon) PlaySFXBoonImpact(damage);
  if (damage.SourceDamage.sourceType == SourceDamageType::StatusEffect) return;
  if (damage.Element == DamageType::Fire) Audio::PlaySound(Element_Fire_Basic);
  if (damage.Element == DamageType::Poison) Audio::PlaySound(Element_Poison_Basic);
  if (damage.Element == DamageType::Lightning) Audio::PlaySound(Element_Lightning_Basic);
  if (damage.Element == DamageType::Cold) Audio::PlaySound(Element_Ice_Basic);
}

void PlaySFXBoonImpact(const Damage& damage) {
  using namespace BoonIds;
  // The value is compared with boon ids, so it has meaning here only for a hit whose source is a
  // boon; the caller above tests that first.
  const int boon = damage.SourceDamage.value;
  if (boon == _29_FireSpirit || boon == _30_IceSpirit || boon == _31_LightningSpirit || boon == _32PoisonSpirit) {
    Audio::PlaySound(Orb_Impact_Basic);
  }
}

void PlaySFXEnemyHit(const Damage& damage) {
  PlaySFXSourceDamage(damage);
  // A fire hit from a skill gets its element's sound alone, because the blow asks for kinetic
  // damage. A status's hit passes both calls in silence.
  damage.SourceDamage.sourceType == SourceDamageType::Weapon ? PlaySFXHurt() : PlaySFXBlow(damage);
}

void PlaySFXHeroHurt(int heroId, float volume) {
  switch (ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(heroId).gender) {
    case Gender::Male:
      return PlaySFXHeroHurtMale(volume);
    case Gender::Female:
      return PlaySFXHeroHurtFemale(volume);
    case Gender::Other:
      return;
  }
  // Reached only by a value outside the three cases, since each of them returns.
  throw std::out_of_range("The hero has no known gender");
}

}  // namespace SoundFXWrapper
