#pragma once

#include <array>
#include <span>
#include <vector>

#include "platform/audio/voice.h"

/// The hall that all sounds share: four damped delay lines that feed each other.
class Reverb {
 public:
  Reverb();

  /// Adds to the speakers the echo of what the block sends.
  void Apply(std::span<MixSample> block);

 private:
  struct DelayLine {
    float& Advance();

    std::vector<float> samples;
    size_t position = 0;
    float damped = 0;
  };

  std::array<DelayLine, 2> diffusers;
  std::array<DelayLine, 4> lines;
};
