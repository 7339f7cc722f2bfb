#pragma once

#include <string>

/// Gear was equipped, taken off or upgraded.
struct UserUpdateInventory {};

/// A rune was equipped, taken off or moved.
struct UserUpdateRune {};

/// The back end has accepted a new name for the player.
struct ChangeNickNameMessage {
  std::string NickName;
};
