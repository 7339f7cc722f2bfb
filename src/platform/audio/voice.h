#pragma once

#include <cstdint>
#include <span>

#include "platform/audio/sound_recipe.h"

inline constexpr int kSampleRate = 44100;

/// One instant of the mix: both speakers, and what is sent to the reverb.
struct MixSample {
  float left = 0;
  float right = 0;
  float reverb = 0;
};

/// How a layer is played on one occasion.
struct VoiceCue {
  float pitch = 1;  // multiplies the layer's frequencies
  float gain = 1;
  float delay = 0;
  float heldSeconds = 0;  // how long a layer with a sustain level stays on it
  uint32_t noiseSeed = 1;
};

/// A layer of a sound while it plays. It is synthesised as it is heard, so nothing is rendered ahead or kept.
class Voice {
 public:
  /// Envelopes, sweeps and filters move once per block.
  static constexpr size_t kBlockSize = 64;

  Voice(const SoundLayer& layer, const VoiceCue& cue);

  /// Adds the next block, of at most `kBlockSize` samples.
  void MixInto(std::span<MixSample> block);
  bool IsFinished() const { return time >= length; }

 private:
  float Envelope() const;
  float Oscillate(float& phase, float step, float modulation);

  SoundLayer layer;
  float time;
  float releaseTime;
  float length;
  float level = 0;
  float phase = 0;
  float detunedPhase = 0.37f;
  float modulatorPhase = 0;
  float filterBand = 0;
  float filterLow = 0;
  uint32_t noise;
};
