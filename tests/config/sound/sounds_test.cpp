#include "config/sound/music_list.h"
#include "config/sound/sound_fx_wrapper.h"
#include "platform/audio/audio.h"
#include "support/engine_test.h"

using SoundsTest = EngineTest;

TEST_F(SoundsTest, EveryListedSoundAndPieceHasARecipe) {
  // A name without one is logged as an error.
  for (const auto sound : EnumValues<ZQAudioLibrarySounds>()) Audio::PlaySound(sound);
  for (const auto music : EnumValues<ZQAudioLibraryMusic>()) Audio::PlayMusic(music);
  EXPECT_EQ(Audio::CurrentMusic(), "BGM_Arena");
}

TEST_F(SoundsTest, SomeModesAndHeroesAreSilent) {
  SoundFXWrapper::PlaySFXVictory(GameMode::Survival);
  SoundFXWrapper::PlaySFXDefeat(GameMode::Tutorial);
  SoundFXWrapper::PlaySFXHeroVoice(8);
  SoundFXWrapper::PlaySFXHeroVoice(-1);
  SoundFXWrapper::PlaySFXVictory(GameMode::Tower);
  SoundFXWrapper::PlaySFXHeroVoice(7);
  EXPECT_EQ(Audio::RecentSounds(), (std::deque<std::string>{"SFX_Victory", "Voice_0007"}));
}
