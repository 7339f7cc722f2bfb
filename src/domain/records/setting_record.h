#pragma once

#include <cstdint>

#include "config/core/config_constants.h"
#include "config/enums/setting_types.h"
#include "platform/data/fields.h"

/// The player's settings, and when the save was last uploaded.
struct SettingRoammingData {
  float musicValue = 1;
  float soundValue = 1;
  EGraphicQuality graphicQuantity = EGraphicQuality::High;
  int maxFPS = 60;
  int language = 0;  // an index into the list of languages
  int haptics = 1;   // 0 is off
  bool wasAutoSetLanguageBySystem = false;
  int64_t obscuredUnixAddLocal = 0;  // seconds by which the developer tools shift the clock
  int64_t obscuredLastTimeAutoSave = 0;
  int64_t obscuredLastTimeForceSave = 0;  // from the settings screen

 private:
  void AfterLoad() {
    constexpr int64_t kCentury = 100LL * 365 * ConfigConstants::TimeOfDaySeconds;
    if (!IsEnumMember(graphicQuantity)) graphicQuantity = EGraphicQuality::High;
    if (obscuredUnixAddLocal < -kCentury || obscuredUnixAddLocal > kCentury) obscuredUnixAddLocal = 0;
  }

  FIELDS(SettingRoammingData, musicValue, soundValue, graphicQuantity, maxFPS, language, haptics,
         wasAutoSetLanguageBySystem, obscuredUnixAddLocal, obscuredLastTimeAutoSave, obscuredLastTimeForceSave)
};
