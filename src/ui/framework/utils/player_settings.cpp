#include "ui/framework/utils/player_settings.h"

#include "domain/records/setting_record.h"
#include "platform/audio/audio.h"
#include "platform/device/device.h"
#include "ui/framework/utils/graphics_quality.h"

void Utils::ApplySettings(const SettingRoammingData& settings) {
  Device::SetHapticsEnabled(settings.haptics != 0);
  Audio::SetSoundVolume(settings.soundValue);
  Audio::SetMusicVolume(settings.musicValue);
  SetUpQualityLevel(settings.graphicQuantity);
}
