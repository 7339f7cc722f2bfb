/*
 * Mixes sounds and music, each a channel of voices, into stereo samples block by block. Orders add
 * channels or set targets under the mutex; rendering then moves volumes and fades towards these
 * sample by sample, which avoids clicks, and erases channels that have faded out or, for sounds,
 * run out of voices. The sum goes through the reverb, loses its constant offset, is limited and is
 * faded for pauses.
 */
#include "platform/audio/mixer.h"

namespace {

// Twenty enemies hit at once should sound like one hit, not one twenty times as loud.
constexpr double kRetriggerSeconds = 0.035;
constexpr int kMostOfOneSound = 4;
constexpr size_t kMostChannels = 32;

constexpr float kShortestFade = 0.008f;  // anything quicker clicks
constexpr float kMusicRing = 0.4f;       // for music that is told to stop at once
constexpr float kHardlyFaded = 0.9f;
constexpr float kQuickestStep = 1 / (kShortestFade * kSampleRate);
constexpr float kOffsetDrift = 60.f / kSampleRate;  // takes out what lies below about 10 Hz
constexpr float kCeiling = 0.89f;                   // what lies between two samples may rise above them
constexpr float kLimiterRecovery = 4.f / kSampleRate;

// The last step is cut to what is left, so a value falling to 0 reaches it exactly, as the tests
// for a finished fade or pause need.
void Glide(float& value, float target, float step) { value += std::clamp(target - value, -step, step); }

}  // namespace

void Mixer::Channel::FadeTo(float target, float duration) {
  fadeTarget = target;
  // The pace is that of the full way from 0 to 1, so a fade that begins at 0.5 takes half the
  // duration.
  fadePerSample = 1 / (std::max(duration, kShortestFade) * kSampleRate);
}

void Mixer::PlaySound(std::string_view name, const SoundRecipe& recipe, float gain) {
  const std::scoped_lock lock(mutex);
  // Once a pause has gone silent no block is rendered and no channel erased, so without the limit
  // sounds asked for meanwhile would pile up.
  if (levels.sound <= 0 || (levels.paused && channels.size() >= kMostChannels)) return;
  auto same = channels | std::views::filter([&](Channel& other) { return other.name == name && other.fadeTarget > 0; });
  if (std::ranges::any_of(same, [](const Channel& other) { return other.seconds < kRetriggerSeconds; })) return;
  if (std::ranges::distance(same) >= kMostOfOneSound) same.front().FadeTo(0, 0);
  if (channels.size() >= kMostChannels) {
    // Music is spared. The chosen channel stays until its short fade is over, so the count can
    // pass the limit for a moment.
    const auto oldest =
        std::ranges::find_if(channels, [](Channel& other) { return !other.score && other.fadeTarget > 0; });
    if (oldest != channels.end()) oldest->FadeTo(0, 0);
  }

  Channel& channel = channels.emplace_back(Channel{.name = std::string(name), .volume = levels.sound});
  // One draw serves all layers, so that those with the same vary keep their intervals. A draw of 1
  // with a vary of 1 gives 2^(1/12), about 1.06, which is a semitone up.
  const float variation = std::uniform_real_distribution<float>(-1, 1)(random);
  for (const SoundLayer& layer : recipe) {
    const float pitch = std::exp2(variation * layer.vary / 12);
    SoundLayer varied = layer;
    varied.cutoff = {layer.cutoff.from * pitch, layer.cutoff.to * pitch};
    channel.voices.emplace_back(varied, VoiceCue{.pitch = pitch, .gain = gain, .noiseSeed = uint32_t(random())});
  }
}

void Mixer::StopSound(std::string_view name) {
  const std::scoped_lock lock(mutex);
  for (Channel& channel : channels) {
    if (!channel.score && channel.name == name) channel.FadeTo(0, 0);
  }
}

void Mixer::PlayMusic(std::shared_ptr<const MusicScore> score, float fadeSeconds, bool resumes) {
  const std::scoped_lock lock(mutex);
  // A score that was never left has no entry yet and gets bar 0.
  const size_t bar = resumes ? leftInBar[score] : 0;
  Channel& channel = channels.emplace_back(Channel{.score = std::move(score), .volume = levels.music, .fade = 0});
  channel.seconds = double(bar) * channel.score->barSeconds;
  // The time stands exactly at the start of this bar, so the first block cues it.
  channel.nextBar = bar;
  channel.FadeTo(1, bar > 0 ? std::max(fadeSeconds, kMusicRing) : fadeSeconds);  // it comes as the other goes
}

void Mixer::StopMusic(float fadeSeconds) {
  const std::scoped_lock lock(mutex);
  for (Channel& channel : channels) {
    if (!channel.score) continue;
    // Only a piece that is not yet on its way out is noted, so a second stop does not move its
    // place. After 7.9 seconds in bars of 2 that is bar 3.
    if (channel.fadeTarget > 0) {
      leftInBar[channel.score] = static_cast<size_t>(channel.seconds / channel.score->barSeconds);
    } else if (fadeSeconds > 0 && channel.fade < kHardlyFaded) {
      continue;  // It keeps its pace, but one that was sent off only just now crosses over with what comes instead.
    }
    const float ring = std::min(kMusicRing, static_cast<float>(channel.seconds));  // what has only begun is not heard
    channel.FadeTo(0, std::max(fadeSeconds, ring));
  }
}

void Mixer::SetLevels(Levels next) {
  const std::scoped_lock lock(mutex);
  levels = next;
}

void Mixer::CueBar(Channel& channel) {
  const MusicScore& score = *channel.score;
  const size_t bar = channel.nextBar++;
  for (const MusicScore::Line& line : score.lines) {
    // Each line wraps by its own length: in bar 7, counted from 0, a line of three bars plays its
    // second.
    for (const PatternNote& note : line.bars[bar % line.bars.size()]) {
      const VoiceCue cue{.pitch = score.Pitch(line, note, bar),
                         .gain = note.gain * score.gain,
                         .delay = note.start * score.barSeconds,
                         .heldSeconds = note.length * score.barSeconds,
                         .noiseSeed = uint32_t(random())};
      for (const SoundLayer& layer : line.instrument) channel.voices.emplace_back(layer, cue);
    }
  }
}

void Mixer::Mix(Channel& channel, std::span<MixSample> block) {
  // All notes of a bar are cued as it begins, with delays that spread them over it.
  if (channel.score && channel.seconds >= double(channel.nextBar) * channel.score->barSeconds) CueBar(channel);
  channel.seconds += double(block.size()) / kSampleRate;

  std::array<MixSample, Voice::kBlockSize> own{};
  for (Voice& voice : channel.voices) voice.MixInto(std::span(own).first(block.size()));
  std::erase_if(channel.voices, [](const Voice& voice) { return voice.IsFinished(); });

  const float volume = channel.score ? levels.music : levels.sound;
  for (size_t i = 0; i < block.size(); ++i) {
    Glide(channel.fade, channel.fadeTarget, channel.fadePerSample);
    Glide(channel.volume, volume, kQuickestStep);
    const float gain = channel.volume * channel.fade;
    block[i].left += own[i].left * gain;
    block[i].right += own[i].right * gain;
    block[i].reverb += own[i].reverb * gain;
  }
}

void Mixer::RenderBlock(std::span<float> stereo) {
  std::array<MixSample, Voice::kBlockSize> samples{};
  const auto block = std::span(samples).first(stereo.size() / 2);
  for (Channel& channel : channels) Mix(channel, block);
  // Music without voices stays, since it may only be resting between notes.
  std::erase_if(channels, [](const Channel& channel) {
    return (channel.fadeTarget == 0 && channel.fade <= 0) || (!channel.score && channel.voices.empty());
  });
  reverb.Apply(block);
  for (size_t i = 0; i < block.size(); ++i) {
    const float left = block[i].left - offset.left, right = block[i].right - offset.right;
    offset.left += left * kOffsetDrift;
    offset.right += right * kOffsetDrift;
    const float peak = std::max({std::abs(left), std::abs(right), kCeiling});
    // A peak of 1.78 halves the gain at once, and the way back to 1 then takes an eighth of a
    // second.
    limiterGain = std::min(limiterGain + kLimiterRecovery, kCeiling / peak);
    Glide(awake, levels.paused ? 0 : 1, kQuickestStep);
    stereo[2 * i] = left * limiterGain * awake;
    stereo[2 * i + 1] = right * limiterGain * awake;
  }
}

void Mixer::Render(std::span<float> stereo) {
  while (!stereo.empty()) {
    const auto block = stereo.first(std::min(stereo.size(), 2 * Voice::kBlockSize));
    stereo = stereo.subspan(block.size());
    const std::scoped_lock lock(mutex);  // Taken per block, so that the game never waits long.
    // In a finished pause channels and reverb are left untouched, so that they go on from where
    // they stopped.
    if (levels.paused && awake <= 0) {
      std::ranges::fill(block, 0.f);
    } else {
      RenderBlock(block);
    }
  }
}
