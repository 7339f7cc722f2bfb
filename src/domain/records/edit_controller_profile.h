#pragma once

#include <string_view>
#include <vector>

#include "domain/records/entry_list.h"
#include "platform/math/vector.h"

/// A position as the layout stores it. (-1, -1) means none.
struct PlayerPrefVector2Serialize {
  Vec2 Vector() const { return {x, y}; }

  float x = -1;
  float y = -1;
  FIELDS(PlayerPrefVector2Serialize, x, y)
};

/// Where one on-screen button sits.
struct ButtonSettingProfile {
  Vec2 OriginPos() const { return originPosition.Vector(); }
  void SetOriginPos(Vec2 position) { originPosition = {position.x, position.y}; }
  Vec2 NewPos() const { return newPosition.Vector(); }
  void SetNewPos(Vec2 position) { newPosition = {position.x, position.y}; }
  /// Where the player moved it, or else its origin.
  Vec2 Now() const;

  int id = 0;
  PlayerPrefVector2Serialize originPosition;
  PlayerPrefVector2Serialize newPosition;
  FIELDS(ButtonSettingProfile, id, originPosition, newPosition)
};

/// The layout of the on-screen controls. It belongs to the device, so it is a preference and not part of the save.
struct EditControllerProfile {
  static constexpr std::string_view key = "edit profile v3";

  /// The one layout, read on first use.
  static EditControllerProfile& Load();
  void SaveFile() const;

  /// Takes and saves the buttons that it lacks: all at the first start, and later those that an update has brought.
  void CreateOneTime(const std::vector<ButtonSettingProfile>& buttons);
  /// Null when there is no such button.
  ButtonSettingProfile* GetProfile(int id) { return profilers.Find(&ButtonSettingProfile::id, id); }
  void EditProfile(int id, Vec2 position);
  void SetSize(int value) { size = value; }
  int GetSize() const { return size; }
  /// Puts everything back as it was at first, and saves.
  void Reset();

  EntryList<ButtonSettingProfile> profilers;
  int size = 1;  // an index into each button's table of scales
  int joystickMode = 0;
  FIELDS(EditControllerProfile, profilers, size, joystickMode)
};
