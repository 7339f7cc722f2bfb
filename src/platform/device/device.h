#pragma once

#include <string>
#include <string_view>

enum class HapticImpact { Light, Medium, Heavy };

/// The machine that the game runs on. Only the real window connects these to the desktop (see `Desktop`).
namespace Device {

void SetClipboard(const std::string& text);
std::string Clipboard();

/// Opens an http, https or mailto link in the player's browser or mail program. Anything else is refused.
bool OpenUrl(const std::string& url);

/// A short rumble of the gamepad, unless haptics are switched off.
void PlayHaptic(HapticImpact impact);
void SetHapticsEnabled(bool enabled);
bool HapticsEnabled();

/// The player's language as a tag such as "en", "de-DE" or "zh-TW".
std::string SystemLanguage();

/// Made at random on first use and kept in the data folder, so each data folder is a device of its own.
/// The device can be signed in with by whoever knows it, so only the back end is told.
std::string UniqueId();
/// What stands for that id in reports, in the log and on the screen.
std::string PublicId();
std::string Name();
std::string Model();
std::string OperatingSystem();
std::string AppVersion();

/// Ends the game after this frame, saving as closing the window does.
void Quit();
bool IsQuitRequested();

/// Frames per second; 0 follows the display.
void SetTargetFrameRate(int framesPerSecond);
int TargetFrameRate();

}  // namespace Device
