/*
 * Holds the layout of the on-screen controls in one shared object, which the first `Load` fills
 * from the preferences or with defaults. `CreateOneTime` and `Reset` save by themselves, while
 * `EditProfile` changes only memory until `SaveFile` is called.
 */
#include "domain/records/edit_controller_profile.h"

#include <optional>

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/storage/preferences.h"

EditControllerProfile& EditControllerProfile::Load() {
  auto& layout = Global<std::optional<EditControllerProfile>>();
  if (layout) return *layout;

  layout.emplace();
  if (!Preferences::HasKey(key)) {
    layout->SaveFile();
    return *layout;
  }
  const std::string text = Preferences::GetString(key);
  try {
    layout = FromJson<EditControllerProfile>(Json::Parse(text));
  } catch (const JsonError& error) {
    Log::Error("The layout of the controls is unreadable and gives way to the default ({}): {}", error.what(), text);
    layout->SaveFile();
  }
  return *layout;
}

void EditControllerProfile::SaveFile() const {
  Preferences::SetString(key, ToJson(*this).Dump());
  Preferences::SaveInBackground();
}

void EditControllerProfile::CreateOneTime(const std::vector<ButtonSettingProfile>& buttons) {
  const size_t before = profilers.size();
  // Known ids are skipped, so a button that the player has moved keeps its place.
  for (const ButtonSettingProfile& button : buttons) {
    if (!GetProfile(button.id)) profilers.push_back(button);
  }
  if (profilers.size() != before) SaveFile();
}

void EditControllerProfile::EditProfile(int id, Vec2 position) {
  if (ButtonSettingProfile* button = GetProfile(id)) button->SetNewPos(position);
}

void EditControllerProfile::Reset() {
  size = 1;
  joystickMode = 0;
  for (ButtonSettingProfile& button : profilers) button.newPosition = {};
  SaveFile();
}

// An unmoved button holds (-1, -1), whose squared distance from the marker is 0, so the origin
// counts. One moved to (0, -1) is 1 away and keeps that position.
Vec2 ButtonSettingProfile::Now() const {
  const Vec2 moved = NewPos() - PlayerPrefVector2Serialize().Vector();
  return moved.x * moved.x + moved.y * moved.y < 1e-10f ? OriginPos() : NewPos();
}
