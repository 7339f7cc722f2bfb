/*
 * Synthesises one layer of a sound block by block and adds it to the mix. The constructor turns
 * layer and cue into a start, a release time and a length. MixInto then works out pitch, envelope
 * and filter once per block and takes each sample through oscillator, filter, drive, level and
 * pan. Phases, filter state and level carry over from one block to the next.
 */
#include "platform/audio/voice.h"

#include <numbers>

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kHighestFrequency = 0.45f * kSampleRate;

float Sine(float turns) { return std::sin(2 * kPi * turns); }

// Moves by equal ratios, so pitch glides evenly: 200 to 800 is at 400 halfway. The start must not
// be zero.
float At(Sweep sweep, float progress) { return sweep.from * std::pow(sweep.to / sweep.from, progress); }

/// Falls from 1 to exactly 0, quickly at first, as a struck thing does.
float Fall(float progress) {
  const float left = std::max(0.f, 1 - progress);
  return left * left * left;
}

/// Rounds off the jump of a saw or square wave, which would otherwise alias into harsh false tones.
float SmoothedEdge(float phase, float step) {
  // The correction is 1 in size at the jump and fades to 0 one step away. A saw at phase 0 becomes
  // -1 + 1 = 0, the middle of its jump.
  if (phase < step) return -(1 - phase / step) * (1 - phase / step);
  if (phase > 1 - step) return (1 + (phase - 1) / step) * (1 + (phase - 1) / step);
  return 0;
}

}  // namespace

// Time starts below zero by both delays, and MixInto stays silent until it passes zero. The seed's
// lowest bit is set because the xorshift in Oscillate would never leave zero.
Voice::Voice(const SoundLayer& source, const VoiceCue& cue)
    : layer(source), time(-source.delay - cue.delay), noise(cue.noiseSeed | 1) {
  constexpr float kShortestSlope = 0.001f;
  layer.hz = {layer.hz.from * cue.pitch, layer.hz.to * cue.pitch};
  layer.gain *= cue.gain;
  // Envelope divides by all three.
  for (float* slope : {&layer.attack, &layer.decay, &layer.release}) *slope = std::max(*slope, kShortestSlope);
  const float struck = layer.attack + layer.hold + layer.decay;
  // With sustain 0.5, release 0.1 and a cue held for 1 s, the release starts at 1 and the voice
  // ends at 1.1. Without sustain it ends with the decay.
  releaseTime = layer.sustain > 0 && cue.heldSeconds > 0 ? cue.heldSeconds : struck;
  length = layer.sustain > 0 ? releaseTime + layer.release : struck;
}

float Voice::Envelope() const {
  const float decayed = Fall(std::max(0.f, time - layer.attack - layer.hold) / layer.decay);
  const float shape = std::min(1.f, time / layer.attack) * std::lerp(layer.sustain, 1.f, decayed);
  return shape * Fall(std::max(0.f, time - releaseTime) / layer.release);
}

float Voice::Oscillate(float& position, float step, float modulation) {
  position += step;
  if (position >= 1) position -= 1;
  // Modulation shifts only the point that is read, not the stored phase, so it never accumulates.
  // Subtracting the floor also wraps negatives: 0.1 - 0.3 reads at 0.8.
  const float at = position + modulation - std::floor(position + modulation);
  switch (layer.wave) {
    case SoundLayer::Wave::Sine:
      return Sine(at);
    case SoundLayer::Wave::Triangle:
      return 4 * std::abs(at - 0.5f) - 1;
    case SoundLayer::Wave::Square:
      return (at < 0.5f ? 1.f : -1.f) + SmoothedEdge(at, step) - SmoothedEdge(std::fmod(at + 0.5f, 1.f), step);
    case SoundLayer::Wave::Saw:
      return 2 * at - 1 - SmoothedEdge(at, step);
    case SoundLayer::Wave::Noise:
      noise ^= noise << 13;
      noise ^= noise >> 17;
      noise ^= noise << 5;
      return static_cast<float>(static_cast<int32_t>(noise)) * 0x1p-31f;
  }
  return 0;
}

void Voice::MixInto(std::span<MixSample> block) {
  // Advanced first, so the envelope below belongs to the end of the block. The level climbs or
  // falls to it in equal steps, which avoids clicks; the block must not be empty.
  time += static_cast<float>(block.size()) / kSampleRate;
  if (time <= 0) return;

  // A sweep is heard while the layer is loud, so it runs ahead of the decay.
  const float progress = std::min(1.f, time / (layer.attack + layer.hold + 0.6f * layer.decay));
  const float envelope = Envelope();
  const float tremolo = 1 - layer.tremoloDepth * (0.5f - 0.5f * Sine(time * layer.tremoloHz + 0.25f));
  const float levelStep = (envelope * tremolo * layer.gain - level) / static_cast<float>(block.size());
  const float vibrato = std::exp2(layer.vibratoDepth / 12 * Sine(time * layer.vibratoHz));
  const float step = std::min(At(layer.hz, progress) * vibrato, kHighestFrequency) / kSampleRate;
  const float detunedStep = step * std::exp2(layer.detune / 1200);
  const float fmTurns = layer.fmDepth * envelope / (2 * kPi);
  const float left = std::min(1.f, 1 - layer.pan);
  const float right = std::min(1.f, 1 + layer.pan);

  // A state-variable filter in the form that stays stable while its cutoff moves.
  const bool filtered = layer.filter != SoundLayer::Filter::None;
  // The cap keeps the tangent well short of its pole at half the sample rate. An unfiltered layer
  // skips the sweep, whose default of 0 to 0 would divide by zero.
  const float g = filtered ? std::tan(kPi * std::min(At(layer.cutoff, progress), kHighestFrequency) / kSampleRate) : 0;
  const float damping = 1 / std::max(layer.resonance, 0.1f);
  const float normalise = 1 / (1 + g * (g + damping));

  for (MixSample& out : block) {
    float modulation = 0;
    if (fmTurns > 0) {
      modulatorPhase = std::fmod(modulatorPhase + step * layer.fmRatio, 1.f);
      modulation = fmTurns * Sine(modulatorPhase);
    }
    float sample = Oscillate(phase, step, modulation);
    if (layer.detune > 0) sample = 0.6f * (sample + Oscillate(detunedPhase, detunedStep, modulation));
    if (filtered) {
      const float band = normalise * (filterBand + g * (sample - filterLow));
      const float low = filterLow + g * band;
      // These are the integrators' states rather than outputs: each new state is twice the output
      // less the old state.
      filterBand = 2 * band - filterBand;
      filterLow = 2 * low - filterLow;
      sample = layer.filter == SoundLayer::Filter::Low    ? low
               : layer.filter == SoundLayer::Filter::Band ? band
                                                          : sample - damping * band - low;
    }
    if (layer.drive > 0) sample = std::tanh(sample * (1 + layer.drive));
    level += levelStep;
    sample *= level;
    out.left += sample * left;
    out.right += sample * right;
    out.reverb += sample * layer.reverb;
  }
}
