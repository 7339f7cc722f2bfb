/*
 * Keeps what the game wants to hear (the current piece, the slider positions and the pause) in one
 * shared state and passes it on to a mixer if there is one. Names are looked up in the shipped
 * library before anything changes, so an unknown one leaves the state as it was. Since the state
 * is kept without a mixer too, Connect can hand a late one the levels and then the current piece.
 */
#include "platform/audio/audio.h"

#include "platform/audio/mixer.h"
#include "platform/audio/sound_library.h"
#include "platform/core/global.h"
#include "platform/core/log.h"

namespace {

constexpr size_t kRecentSounds = 256;

struct AudioState {
  // The middle of a slider sounds about half as loud, and its first tenth is still heard.
  void ApplyLevels() const {
    // The power gives 0.35 for a slider at 0.5 and 0.03 for one at 0.1.
    if (mixer) mixer->SetLevels({std::pow(soundVolume, 1.5f), std::pow(musicVolume, 1.5f), paused});
  }

  std::shared_ptr<Mixer> mixer;
  std::string music;
  std::deque<std::string> recentSounds;
  float soundVolume = 1;
  float musicVolume = 1;
  bool paused = false;
};

AudioState& State() { return Global<AudioState>(); }

void ChangeMusic(std::string_view name, float fadeSeconds, bool resumes) {
  auto score = SoundLibrary::Shipped().FindMusic(name);
  if (!score) return Log::Error("There is no music named \"{}\"", name);
  AudioState& state = State();
  state.music = name;
  if (!state.mixer) return;
  // StopMusic sends off whatever music is playing, so it has to come first: after PlayMusic it
  // would fade out the new piece too.
  state.mixer->StopMusic(fadeSeconds);
  state.mixer->PlayMusic(std::move(score), fadeSeconds, resumes);
}

}  // namespace

namespace Audio {

void PlaySound(std::string_view name, float volume) {
  const SoundRecipe* recipe = SoundLibrary::Shipped().FindSound(name);
  if (!recipe) return Log::Error("There is no sound named \"{}\"", name);
  AudioState& state = State();
  if (state.recentSounds.size() == kRecentSounds) state.recentSounds.pop_front();
  // Noted even when there is no mixer or the mixer drops the sound.
  state.recentSounds.emplace_back(name);
  if (state.mixer) state.mixer->PlaySound(name, *recipe, volume);
}

void StopSound(std::string_view name) {
  if (State().mixer) State().mixer->StopSound(name);
}

void PlayMusic(std::string_view name, float fadeSeconds) { ChangeMusic(name, fadeSeconds, false); }
void ResumeMusic(std::string_view name) { ChangeMusic(name, 0, true); }

void StopMusic(std::string_view name, float fadeSeconds) {
  if (name == State().music) StopAllMusic(fadeSeconds);
}

void StopAllMusic(float fadeSeconds) {
  State().music.clear();
  if (State().mixer) State().mixer->StopMusic(fadeSeconds);
}

const std::string& CurrentMusic() { return State().music; }

void SetSoundVolume(float volume) {
  State().soundVolume = std::clamp(volume, 0.f, 1.f);
  State().ApplyLevels();
}

void SetMusicVolume(float volume) {
  State().musicVolume = std::clamp(volume, 0.f, 1.f);
  State().ApplyLevels();
}

float SoundVolume() { return State().soundVolume; }
float MusicVolume() { return State().musicVolume; }

void SetPaused(bool paused) {
  State().paused = paused;
  State().ApplyLevels();
}

bool IsPaused() { return State().paused; }

const std::deque<std::string>& RecentSounds() { return State().recentSounds; }

void Connect(std::shared_ptr<Mixer> mixer) {
  AudioState& state = State();
  state.mixer = std::move(mixer);
  // The levels go first, because a new channel starts at the volume set at that moment.
  state.ApplyLevels();
  // Only names that the library has found are stored, so this lookup does not give null.
  if (state.mixer && !state.music.empty()) state.mixer->PlayMusic(SoundLibrary::Shipped().FindMusic(state.music), 0);
}

}  // namespace Audio
