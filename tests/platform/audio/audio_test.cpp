/*
 * Listens to the mixer's output by rendering samples straight into memory, without a sound device.
 * Tests play recipes or music, either directly on the mixer or by name through Audio, and measure
 * loudness with Peak and pitch with Frequency. Both advance the mixer's time, so the order and
 * length of these calls decide which part of a sound is measured. Library builds small collections
 * of sounds and music from JSON text.
 */
#include "platform/audio/audio.h"

#include <gmock/gmock.h>

#include <numeric>

#include "platform/audio/mixer.h"
#include "platform/audio/sound_library.h"
#include "platform/data/json.h"
#include "support/engine_test.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

SoundLibrary Library(std::string_view sounds, std::string_view music = "{}") {
  return SoundLibrary({{"sounds", Json::Parse(sounds)}}, {{"music", Json::Parse(music)}});
}

class AudioTest : public EngineTest {
 protected:
  // The mixer's initializer runs before this body, so it exists by now.
  AudioTest() { Audio::Connect(mixer); }

  std::vector<float> Hear(double seconds) {
    // Left and right samples alternate. The length is rounded to whole pairs before it is doubled,
    // so the count stays even.
    std::vector<float> samples(2 * static_cast<size_t>(seconds * kSampleRate));
    mixer->Render(samples);
    return samples;
  }

  float Peak(double seconds) {
    float peak = 0;
    // A sample that is not finite makes the result infinite for good; std::max alone would
    // silently pass over a NaN.
    for (float sample : Hear(seconds)) peak = std::isfinite(sample) ? std::max(peak, std::abs(sample)) : INFINITY;
    return peak;
  }

  /// Of a pure tone.
  double Frequency(double seconds) {
    const std::vector<float> samples = Hear(seconds);
    int rises = 0;
    // Counts rises through zero in the left channel alone. Half a second of 440 Hz has about 220
    // of them, so each miscounted rise shifts the result by 2 Hz.
    for (size_t i = 2; i < samples.size(); i += 2) rises += samples[i - 2] < 0 && samples[i] >= 0;
    return rises / seconds;
  }

  std::shared_ptr<Mixer> mixer = std::make_shared<Mixer>();
};

TEST_F(AudioTest, ARecipeBuildsOnAnother) {
  const SoundLibrary library = Library(R"({
    "both": "tone pitch 1.5 gain 0.5 notes 0,12 0.1 stretch 2 + noise",
    "tone": "sine hz A3>100 decay 0.3"})");
  const SoundRecipe& both = *library.FindSound("both");
  // Two notes of the tone, plus the noise. The second note starts at A3 = 220, times 1.5 for the
  // pitch and 2 for the 12 semitones. The stretch doubles its delay of 0.1 and the decay of 0.3.
  ASSERT_EQ(both.size(), 3);
  EXPECT_FLOAT_EQ(both[1].hz.from, 660);
  EXPECT_FLOAT_EQ(both[1].hz.to, 300);
  EXPECT_FLOAT_EQ(both[1].gain, 0.25f);
  EXPECT_FLOAT_EQ(both[1].delay, 0.2f);
  EXPECT_FLOAT_EQ(both[1].decay, 0.6f);
}

TEST_F(AudioTest, MistakesAreNamedAndSpoilNothingElse) {
  // One mistake per entry, reported in the order of the entries, and the sound next to them must
  // remain usable.
  const SoundLibrary library =
      Library(R"({"a": "sine decay", "b": "sine loud 2", "c": "c", "d": "nothing", "e": "sine hz 0", "good": "sine"})",
              R"({"f": {"lines": {"x": ["good", "1 z"]}}, "g": {"temp": 90}})");
  EXPECT_THAT(library.Problems(),
              ElementsAre("sounds: a: no value after \"decay\"", HasSubstr("unknown word \"loud\""),
                          HasSubstr("builds on itself"), HasSubstr("nothing is named"), HasSubstr("not above 0"),
                          HasSubstr("music: f: \"z\""), HasSubstr("unknown field \"temp\"")));
  EXPECT_NE(library.FindSound("good"), nullptr);
}

TEST_F(AudioTest, MusicFollowsItsChordsAndLoops) {
  const SoundLibrary library = Library(R"({"tone": "sine sustain 1 release 0 reverb 0"})", R"({
    "plain": {"tempo": 240, "key": "A3", "chords": "1 | 5", "backing": {"a": ["tone", "1 - 8 -"], "b": ["tone", "3"]}},
    "higher": {"base": "plain", "key": "A4", "backing": {"b": null}}})");
  mixer->PlayMusic(library.FindMusic("higher"), 0);
  // At tempo 240 a bar lasts one second and each note half of it. The first chord gives A4 and its
  // octave, the second E5 and its octave, and then the loop begins again. Voice b has to be gone,
  // since a second tone would spoil the count.
  for (const double expected : {440., 880., 659., 1319., 440.}) EXPECT_NEAR(Frequency(0.5), expected, 8);
}

TEST_F(AudioTest, MusicFadesPausesAndStopsByName) {
  Audio::PlayMusic("Gloam", 2);
  const float quiet = Peak(0.1);
  Hear(2);
  EXPECT_GT(Peak(1), 5 * quiet);

  Audio::SetPaused(true);
  // Leaves a moment for the pause to take hold without a click; after that the silence must be
  // exact.
  Hear(0.01);
  EXPECT_EQ(Peak(0.1), 0);
  Audio::SetPaused(false);
  Audio::StopMusic("another");
  EXPECT_GT(Peak(0.2), 0.05f);

  Audio::StopMusic("Gloam");
  // The name is cleared at once, while the sound is still fading out.
  EXPECT_EQ(Audio::CurrentMusic(), "");
  Hear(1.5);
  EXPECT_LT(Peak(0.5), 0.005f);
}

TEST_F(AudioTest, MusicCrossesOverAndComesBackInTheBarInWhichItWasLeft) {
  const SoundLibrary library = Library(R"({"tone": "sine sustain 1 release 0 reverb 0"})", R"({
    "steps": {"tempo": 240, "key": "A3", "lines": {"a": ["tone", "1 | 5 | 8 | 5"]}}, "silence": {}})");
  const auto steps = library.FindMusic("steps"), silence = library.FindMusic("silence");
  mixer->PlayMusic(steps, 0);
  // Stops within the third bar, which plays an octave above A3.
  Hear(2.3);
  mixer->StopMusic(0);
  mixer->PlayMusic(silence, 0);
  Hear(5);
  mixer->StopMusic(0);
  mixer->PlayMusic(steps, 0, true);
  // The music resumes at the start of that bar. From 2.3 on, the next bar with its lower note
  // would fall into the measurement and pull it down to about 416.
  EXPECT_NEAR(Frequency(0.9), 440, 8);

  // Something else came between, but was never heard.
  const float full = Peak(0.1);
  mixer->StopMusic(0);
  mixer->PlayMusic(silence, 0);
  // Nothing is rendered between these calls, so silence is never heard and the last stop applies
  // to steps, which fades over 2 seconds. Close to one second it must be at about half.
  mixer->StopMusic(2);
  Hear(0.9);
  EXPECT_NEAR(Peak(0.1), full / 2, full / 10);
}

TEST_F(AudioTest, ACrowdOfSoundsNeverClipsAndEachCanBeStopped) {
  for (int i = 0; i < 10; ++i) {
    for (const char* name : {"blast", "roar", "hit"}) Audio::PlaySound(name);
    const float peak = Peak(0.04);
    EXPECT_GT(peak, 0.3f);
    EXPECT_LE(peak, 1);
  }
  // Lets the crowd die away, so that the last check hears nothing but the stopped sound.
  Hear(4);
  Audio::PlaySound("rumble");
  Audio::StopSound("rumble");
  EXPECT_LT(Peak(1), 0.005f);
}

TEST_F(AudioTest, PausesAndSlidersDoNotClick) {
  mixer->PlaySound("tone", *Library(R"({"tone": "sine hz 50 hold 9 reverb 0"})").FindSound("tone"), 1);
  // A cycle lasts 0.02 seconds, so 0.105 is five and a quarter of them. The blocks of 0.1 below
  // are whole cycles and come back to the same point.
  float last = Hear(0.105).back();  // each change comes near a crest of the wave
  for (const Mixer::Levels levels : {Mixer::Levels{.paused = true}, {}, {.sound = 0.1f}, {}}) {
    mixer->SetLevels(levels);
    float largestStep = 0;
    // The last sample carries over from block to block, so a jump exactly at the change counts
    // too. Neighbouring samples belong to different channels, so the tone has to be equal in both.
    for (const float sample : Hear(0.1))
      largestStep = std::max(largestStep, std::abs(sample - std::exchange(last, sample)));
    EXPECT_LT(largestStep, 0.01f);
  }
}

TEST_F(AudioTest, ALopsidedWaveLeavesTheSpeakersCentred) {
  mixer->PlaySound("growl", *Library(R"({"growl": "saw hz 100 band 700 q 3 drive 6 hold 9"})").FindSound("growl"), 1);
  Hear(0.5);
  // The first half second lets the sound settle. One second then holds 100 whole waves, so no
  // partial wave shifts the average.
  const std::vector<float> samples = Hear(1);
  EXPECT_NEAR(std::accumulate(samples.begin(), samples.end(), 0.0) / samples.size(), 0, 0.001);
}

TEST_F(AudioTest, WhatWasPlayedIsKnownWithoutADevice) {
  // Undoes the connection made for each test. Sounds are still looked up and noted, but an unknown
  // name is reported and left out of the list.
  Audio::Connect(nullptr);
  ExpectError("There is no sound named \"hush\"");
  Audio::PlaySound("click");
  Audio::PlaySound("hush");
  Audio::PlayMusic("Gloam");
  EXPECT_THAT(Audio::RecentSounds(), ElementsAre("click"));
  EXPECT_EQ(Audio::CurrentMusic(), "Gloam");
}

}  // namespace
