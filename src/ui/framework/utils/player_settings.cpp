/*
 * Hands the player's settings to the device, the audio and the renderer, and previews a sound
 * volume while it is being chosen.
 */
#include "ui/framework/utils/player_settings.h"

#include <cmath>

#include "config/sound/sound_list.h"
#include "domain/records/setting_record.h"
#include "platform/audio/audio.h"
#include "platform/device/device.h"
#include "ui/framework/utils/graphics_quality.h"

void Utils::TryOutSoundVolume(float volume) {
  constexpr float kSteps = 10;
  // Compared before the new volume is set. From 0.52, a move to 0.54 stays on step 5 and is
  // silent, while 0.56 reaches step 6.
  const bool isNextStep = std::lround(volume * kSteps) != std::lround(Audio::SoundVolume() * kSteps);
  Audio::SetSoundVolume(volume);
  if (isNextStep) Audio::PlaySound(ZQAudioLibrarySounds::UI_CheckButton);
}

void Utils::ApplySettings(const SettingRoammingData& settings) {
  Device::SetHapticsEnabled(settings.haptics != 0);
  Audio::SetSoundVolume(settings.soundValue);
  Audio::SetMusicVolume(settings.musicValue);
  SetUpQualityLevel(settings.graphicQuantity);
}
