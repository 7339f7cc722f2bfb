#pragma once

struct SettingRoammingData;

namespace Utils {

/// Sets the volumes, the vibration and the resolution to what the player has chosen.
void ApplySettings(const SettingRoammingData& settings);

/// For the slider of the sounds' volume, which lets the player hear each step.
void TryOutSoundVolume(float volume);

}  // namespace Utils
