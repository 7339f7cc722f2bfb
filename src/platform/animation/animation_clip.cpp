/*
 * Samples a clip into a pose and prepares the slopes for it. BlendAt finds the two keys around a
 * moment and their weights, which Sample applies to each channel. Smooth must have filled the
 * slopes before a channel that is not stepped is sampled.
 */
#include "platform/animation/animation_clip.h"

namespace {

/// The weights of two neighbouring keys and of their slopes at one moment.
struct KeyBlend {
  size_t from = 0;
  size_t to = 0;
  float share = 0;
  float fromSlope = 0;
  float toSlope = 0;
};

KeyBlend BlendAt(const AnimationClip& clip, double time, bool looping) {
  // Rounding down also wraps negative times: -0.1 in a clip of 1 s becomes 0.9.
  if (looping && clip.Duration() > 0) time -= std::floor(time / clip.Duration()) * clip.Duration();
  const size_t to = std::ranges::upper_bound(clip.keyTimes, time) - clip.keyTimes.begin();
  // Before the first key its pose holds, and after the last key that one does.
  if (to == 0) return {};
  if (to == clip.keyTimes.size()) return {to - 1, to - 1};

  const float span = clip.keyTimes[to] - clip.keyTimes[to - 1];
  const float t = static_cast<float>(time - clip.keyTimes[to - 1]) / span;
  if (const auto ease = clip.keyEases[to]) return {to - 1, to, Eased(*ease, t)};
  // Cubic Hermite weights: halfway, the keys count equally and the slopes weigh plus and minus an
  // eighth of the span.
  return {to - 1, to, t * t * (3 - 2 * t), span * t * (1 - t) * (1 - t), span * t * t * (t - 1)};
}

}  // namespace

void AnimationClip::Sample(double time, bool looping, Pose& pose) const {
  float delay = -1;
  KeyBlend blend;
  for (const Channel& channel : channels) {
    // Channels are in order of delay, so neighbours with the same delay share one search.
    if (channel.delay != delay) {
      delay = channel.delay;
      blend = BlendAt(*this, time - delay, looping);
    }
    float value = channel.values[blend.from];
    if (!channel.stepped) {
      value += (channel.values[blend.to] - value) * blend.share + channel.slopes[blend.from] * blend.fromSlope +
               channel.slopes[blend.to] * blend.toSlope;
    }
    pose[channel.index] = value;
  }
}

void AnimationClip::Smooth() {
  const size_t count = keyTimes.size();
  for (Channel& channel : channels) {
    const auto speedInto = [&](size_t key) {
      return (channel.values[key] - channel.values[key - 1]) / (keyTimes[key] - keyTimes[key - 1]);
    };
    // The harmonic mean is flat at a turning point, and never steep enough to overshoot.
    const auto slope = [](float in, float out) { return in * out > 0 ? 2 * in * out / (in + out) : 0; };
    // Speeds of 1 and 3 give a slope of 1.5. The end keys stay flat unless the clip loops.
    channel.slopes.assign(count, 0);
    for (size_t key = 1; key + 1 < count; ++key) channel.slopes[key] = slope(speedInto(key), speedInto(key + 1));
    // Joins the last stretch to the first, so motion carries through the seam.
    if (loop && count > 1) channel.slopes.front() = channel.slopes.back() = slope(speedInto(count - 1), speedInto(1));
  }
}
