/*
 * Renders each listed sound and piece of music to samples and checks that it is audible, then
 * checks which victory, defeat and hero voice calls play nothing.
 */
#include <algorithm>

#include "config/sound/music_list.h"
#include "config/sound/sound_fx_wrapper.h"
#include "platform/audio/audio.h"
#include "platform/audio/mixer.h"
#include "support/engine_test.h"

class SoundsTest : public EngineTest {
 protected:
  /// The loudest sample of what `play` starts, within so many seconds.
  static float PeakOf(const std::function<void()>& play, float seconds) {
    // Each measurement gets its own mixer, so the tail of an earlier sound cannot make a silent
    // one pass.
    const auto mixer = std::make_shared<Mixer>();
    Audio::Connect(mixer);
    play();
    // The buffer holds two samples, one per channel, for each moment of the given time.
    std::vector<float> samples(2 * static_cast<size_t>(seconds * kSampleRate));
    mixer->Render(samples);
    return std::ranges::max(samples);
  }
};

TEST_F(SoundsTest, EveryListedSoundAndPieceCanBeHeard) {
  for (const auto sound : EnumValues<ZQAudioLibrarySounds>()) {
    EXPECT_GT(PeakOf([&] { Audio::PlaySound(sound); }, 0.6f), 0.03f) << EnumName(sound);
  }
  for (const auto music : EnumValues<ZQAudioLibraryMusic>()) {
    EXPECT_GT(PeakOf([&] { Audio::PlayMusic(music); }, 0.6f), 0.03f) << EnumName(music);
  }
}

TEST_F(SoundsTest, SomeModesAndHeroesAreSilent) {
  SoundFXWrapper::PlaySFXVictory(GameMode::Survival);
  SoundFXWrapper::PlaySFXDefeat(GameMode::Tutorial);
  SoundFXWrapper::PlaySFXHeroVoice(8);
  SoundFXWrapper::PlaySFXHeroVoice(-1);
  SoundFXWrapper::PlaySFXVictory(GameMode::Tower);
  SoundFXWrapper::PlaySFXHeroVoice(7);
  // The first four calls must leave no entry. A mode and a hero that do have sounds follow them,
  // which shows that the recording works.
  EXPECT_EQ(Audio::RecentSounds(), (std::deque<std::string>{"SFX_Victory", "Voice_0007"}));
}
