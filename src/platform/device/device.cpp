/*
 * Passes requests about the clipboard, links, rumble and the machine's names to whichever
 * `Desktop` is installed at that moment, and keeps the remaining settings in one global
 * `DeviceState`. Links and haptics are filtered here first. `Quit` and `SetTargetFrameRate` only
 * record a wish, which the caller of `IsQuitRequested` and `TargetFrameRate` has to act on.
 */
#include "platform/device/device.h"

#include "app_version.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/device/desktop.h"
#include "platform/math/random.h"
#include "platform/storage/files.h"
#include "platform/storage/preferences.h"
#include "platform/text/secrets.h"
#include "platform/text/strings.h"

namespace {

struct DeviceState {
  std::string uniqueId;
  bool hapticsEnabled = true;
  bool quitRequested = false;
  int targetFrameRate = 60;
};

DeviceState& State() { return Global<DeviceState>(); }

bool IsSafeLink(const std::string& url) {
  const std::string lower = Strings::ToLower(url);
  return (lower.starts_with("http://") || lower.starts_with("https://") || lower.starts_with("mailto:")) &&
         std::ranges::none_of(url, [](unsigned char c) { return std::iscntrl(c); });
}

}  // namespace

namespace Device {

void SetClipboard(const std::string& text) { Desktop::Current().SetClipboard(text); }
std::string Clipboard() { return Desktop::Current().Clipboard(); }

bool OpenUrl(const std::string& url) {
  if (IsSafeLink(url) && Desktop::Current().OpenUrl(Strings::Replace(url, " ", "%20"))) return true;
  Log::Warning("The link \"{}\" was not opened", url);
  return false;
}

void PlayHaptic(HapticImpact impact) {
  struct Pulse {
    float strength;
    float seconds;
  };
  constexpr std::array<Pulse, 3> kPulses = {{{0.3f, 0.06f}, {0.6f, 0.11f}, {1, 0.2f}}};
  // The table follows the order of `HapticImpact`: Medium is 1, so strength 0.6 for 0.11 seconds.
  // A value outside the enum makes `at` throw.
  const Pulse pulse = kPulses.at(static_cast<size_t>(impact));
  if (HapticsEnabled()) Desktop::Current().Rumble(pulse.strength, pulse.seconds);
}

void SetHapticsEnabled(bool enabled) { State().hapticsEnabled = enabled; }
bool HapticsEnabled() { return State().hapticsEnabled; }

std::string SystemLanguage() { return Desktop::Current().language; }

// The file decides, then the copy in the preferences, then a new secret. Whichever is missing or
// differs is rewritten to match, and later calls return the cached id without touching the disk.
std::string UniqueId() {
  std::string& id = State().uniqueId;
  if (!id.empty()) return id;
  // Twice, since it may be the only way into the player's account.
  constexpr char kCopy[] = "DeviceId";
  const auto file = Files::InDataFolder("device-id");
  const std::string copy = Preferences::GetString(kCopy);
  std::string stored = Strings::Trim(Files::Read(file).value_or(""));
  if (!IsSecret(stored)) {
    stored = IsSecret(copy) ? copy : NewSecret();
    // Without room on the disk the copy follows later, and the player signs in all the same.
    Guarded("the device's id", [&] { Files::WriteAtomically(file, stored); });
  }
  if (stored != copy) {
    Preferences::SetString(kCopy, stored);
    Preferences::SaveInBackground();
  }
  return id = stored;
}

// May create the id, since it goes through `UniqueId`; the same id gives the same result.
std::string PublicId() {
  constexpr size_t kLength = 32;
  return DigestOf(UniqueId()).substr(0, kLength);
}

std::string Name() { return Desktop::Current().deviceName; }
std::string Model() { return Desktop::Current().model; }
std::string OperatingSystem() { return Desktop::Current().operatingSystem; }
std::string AppVersion() { return kAppVersion; }

void Quit() { State().quitRequested = true; }
bool IsQuitRequested() { return State().quitRequested; }

// Negative rates become 0, so -1 also follows the display.
void SetTargetFrameRate(int framesPerSecond) { State().targetFrameRate = std::max(framesPerSecond, 0); }
int TargetFrameRate() { return State().targetFrameRate; }

}  // namespace Device
