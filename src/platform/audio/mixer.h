#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <random>
#include <span>
#include <string>
#include <vector>

#include "platform/audio/music_score.h"
#include "platform/audio/reverb.h"
#include "platform/audio/voice.h"

/// Turns what is playing into samples. The game's thread gives orders and the audio device's thread calls `Render`.
class Mixer {
 public:
  struct Levels {
    float sound = 1;
    float music = 1;
    bool paused = false;
  };

  void PlaySound(std::string_view name, const SoundRecipe& recipe, float gain);
  void StopSound(std::string_view name);
  /// From its first bar, or from the one in which it was last left.
  void PlayMusic(std::shared_ptr<const MusicScore> score, float fadeSeconds, bool resumes = false);
  void StopMusic(float fadeSeconds);
  void SetLevels(Levels levels);

  /// Fills `stereo` with left and right samples in turn.
  void Render(std::span<float> stereo);

 private:
  /// One playing sound or piece of music.
  struct Channel {
    void FadeTo(float target, float seconds);

    std::string name;
    std::shared_ptr<const MusicScore> score;
    std::vector<Voice> voices;
    double seconds = 0;
    size_t nextBar = 0;
    float volume = 0;  // follows its slider
    float fade = 1;
    float fadeTarget = 1;
    float fadePerSample = 0;
  };

  void CueBar(Channel& channel);
  void Mix(Channel& channel, std::span<MixSample> block);
  void RenderBlock(std::span<float> stereo);

  std::mutex mutex;
  std::vector<Channel> channels;
  std::map<std::shared_ptr<const MusicScore>, size_t> leftInBar;
  Levels levels;
  Reverb reverb;
  MixSample offset;  // what distorted waves have shifted the speakers by
  float awake = 1;   // falls to 0 as a pause begins
  float limiterGain = 1;
  std::minstd_rand random;  // not the game's, so that a replay does not depend on there being an audio device
};
