/*
 * Opens an SDL output device that pulls stereo float samples from a shared mixer through a
 * callback. The constructor hands the mixer to Audio only if a device opened. A device that stops
 * later is replaced through the same Open, with the mixer kept.
 */
#include "platform/audio/speakers.h"

#include <SDL.h>

#include "platform/audio/audio.h"
#include "platform/audio/mixer.h"
#include "platform/core/log.h"

namespace {

constexpr uint32_t kBetweenAttempts = 3000;

}  // namespace

Speakers::Speakers() : mixer(std::make_shared<Mixer>()) {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Open()) {
    Audio::Connect(mixer);
  } else {
    Log::Info("Running without sound: {}", SDL_GetError());
  }
}

Speakers::~Speakers() {
  if (device != 0) SDL_CloseAudioDevice(device);
}

bool Speakers::Open() {
  const SDL_AudioSpec format{
      .freq = kSampleRate,
      .format = AUDIO_F32SYS,
      .channels = 2,
      .samples = 512,
      .callback =
          [](void* source, Uint8* bytes, int size) {
            static_cast<Mixer*>(source)->Render({reinterpret_cast<float*>(bytes), size / sizeof(float)});
          },
      .userdata = mixer.get(),
  };
  const uint32_t opened = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
  if (opened == 0) return false;
  // Closed only after the new one has opened: a failed attempt leaves the stopped device in place,
  // so ReopenIfLost tries again.
  if (device != 0) SDL_CloseAudioDevice(device);
  device = opened;
  // SDL opens a device paused.
  SetSuspended(false);
  return true;
}

void Speakers::ReopenIfLost() {
  if (device == 0 || SDL_GetAudioDeviceStatus(device) != SDL_AUDIO_STOPPED) return;
  if (SDL_GetTicks() - lastAttempt < kBetweenAttempts) return;
  lastAttempt = SDL_GetTicks();
  if (Open()) Log::Info("The sound is back");
}

void Speakers::SetSuspended(bool suspended) {
  if (device != 0) SDL_PauseAudioDevice(device, suspended);
}
