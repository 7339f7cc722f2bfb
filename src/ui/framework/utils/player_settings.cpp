#include "ui/framework/utils/player_settings.h"

#include <cmath>

#include "config/sound/sound_list.h"
#include "domain/player/player_data.h"
#include "domain/records/setting_record.h"
#include "platform/audio/audio.h"
#include "platform/device/device.h"
#include "ui/framework/utils/graphics_quality.h"

void Utils::TryOutSoundVolume(float volume) {
  constexpr float kSteps = 10;
  const bool isNextStep = std::lround(volume * kSteps) != std::lround(Audio::SoundVolume() * kSteps);
  Audio::SetSoundVolume(volume);
  if (isNextStep) Audio::PlaySound(ZQAudioLibrarySounds::UI_CheckButton);
}

void Utils::ChangeSettings(const std::function<void(SettingRoammingData&)>& change) {
  PlayerData::Manager().SettingRoammingData.Update(change);
  PlayerData::RequestSave();
}

void Utils::ApplySettings(const SettingRoammingData& settings) {
  Device::SetHapticsEnabled(settings.haptics != 0);
  Audio::SetSoundVolume(settings.soundValue);
  Audio::SetMusicVolume(settings.musicValue);
  SetUpQualityLevel(settings.graphicQuantity);
}
