#pragma once

struct SettingRoammingData;

namespace Utils {

/// Sets the volumes, the vibration and the resolution to what the player has chosen.
void ApplySettings(const SettingRoammingData& settings);

}  // namespace Utils
