#include "platform/audio/speakers.h"

#include <SDL.h>

#include "platform/audio/audio.h"
#include "platform/audio/mixer.h"
#include "platform/core/log.h"

Speakers::Speakers() : mixer(std::make_shared<Mixer>()) {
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
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
  if (device == 0) {
    Log::Info("Running without sound: {}", SDL_GetError());
    return;
  }
  Audio::Connect(mixer);
  SetSuspended(false);
}

Speakers::~Speakers() {
  if (device != 0) SDL_CloseAudioDevice(device);
}

void Speakers::SetSuspended(bool suspended) {
  if (device != 0) SDL_PauseAudioDevice(device, suspended);
}
