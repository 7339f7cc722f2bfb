/*
 * Plays the sounds that depend on the game mode or the hero; the other cases stay silent without
 * an error.
 */
#include "config/sound/sound_fx_wrapper.h"

#include <array>

#include "platform/audio/audio.h"

namespace SoundFXWrapper {
namespace {

bool SoundsItsResult(GameMode mode) {
  using enum GameMode;
  return mode == Campaign || mode == Dungeon || mode == Tower || mode == BossRaid || mode == GoldMine ||
         mode == ArenaPvP;
}

}  // namespace

void PlaySFXVictory(GameMode gameMode) {
  if (SoundsItsResult(gameMode)) Audio::PlaySound(SFX_Victory);
}

void PlaySFXDefeat(GameMode gameMode) {
  if (SoundsItsResult(gameMode)) Audio::PlaySound(SFX_Defeat);
}

void StopBGMMusic() { Audio::StopAllMusic(); }

void PlaySFXHeroVoice(int heroID) {
  static constexpr std::array kVoices{Voice_0000, Voice_0001, Voice_0002, Voice_0003,
                                      Voice_0004, Voice_0005, Voice_0006, Voice_0007};
  // Ids 0 to 7 index the array, while -1 or 8 plays nothing. A new voice must be appended in id
  // order.
  if (heroID >= 0 && heroID < std::ssize(kVoices)) Audio::PlaySound(kVoices[heroID]);
}

}  // namespace SoundFXWrapper
