#pragma once

#include <string>
#include <string_view>

struct SettingRoammingData;

/// The game's code for a device's language tag, such as "fr" for "fr-CA". It is "en" for any that the game lacks.
std::string MapSystemLanguageToLocaleCode(std::string_view language);

/// Follows the device's language once for each save; from then on the stored choice wins.
void SetLocaleBySystem(const SettingRoammingData& setting);
