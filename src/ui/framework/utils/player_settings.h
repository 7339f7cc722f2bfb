#pragma once

#include <functional>

struct SettingRoammingData;

namespace Utils {

/// Sets the volumes, the vibration and the resolution to what the player has chosen.
void ApplySettings(const SettingRoammingData& settings);

/// For what the player changes. It is on the disk within a second, whatever window stays open.
void ChangeSettings(const std::function<void(SettingRoammingData&)>& change);

/// For the slider of the sounds' volume, which lets the player hear each step.
void TryOutSoundVolume(float volume);

}  // namespace Utils
