/*
 * Gives a block its echo by sending its reverb share through two diffusers that smear it in time,
 * then into four longer delay lines whose damped outputs are mixed and fed back.
 */
#include "platform/audio/reverb.h"

namespace {

// Primes, so that the echoes never line up into a tone.
constexpr std::array<size_t, 2> kDiffuserLengths = {347, 113};
constexpr std::array<size_t, 4> kLineLengths = {1693, 2251, 2903, 3571};
constexpr float kDiffusion = 0.6f;
constexpr float kFeedback = 0.78f;
constexpr float kBrightness = 0.45f;
constexpr float kFloor = 1e-12f;  // keeps a dying tail out of the denormal range, where arithmetic is slow

}  // namespace

Reverb::Reverb() {
  for (size_t i = 0; i < diffusers.size(); ++i) diffusers[i].samples.resize(kDiffuserLengths[i]);
  for (size_t i = 0; i < lines.size(); ++i) lines[i].samples.resize(kLineLengths[i]);
}

float& Reverb::DelayLine::Advance() {
  if (++position == samples.size()) position = 0;
  // This slot was written a full buffer length ago, and the caller has to read it before
  // overwriting it.
  return samples[position];
}

void Reverb::Apply(std::span<MixSample> block) {
  for (MixSample& sample : block) {
    float input = sample.reverb + kFloor;
    for (DelayLine& diffuser : diffusers) {
      float& slot = diffuser.Advance();
      const float delayed = slot;
      slot = input + kDiffusion * delayed;
      input = delayed - kDiffusion * slot;
    }
    float sum = 0;
    for (DelayLine& line : lines) {
      line.damped += kBrightness * (line.Advance() - line.damped);
      sum += line.damped;
    }
    // Taking half the sum from each output keeps the energy of the four together, so it is the
    // damping and a kFeedback below 1 that let the tail die away. The sum must be complete first,
    // hence the second loop.
    for (DelayLine& line : lines) line.samples[line.position] = input + kFeedback * (line.damped - 0.5f * sum);
    sample.left += 0.5f * (lines[0].damped - lines[2].damped);
    sample.right += 0.5f * (lines[1].damped - lines[3].damped);
  }
}
