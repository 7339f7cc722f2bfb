#pragma once

#include "backend/local_backend.h"
#include "platform/playtest/playtest.h"

/// Redeems the code that makes the player a tester or an operator, as one would in the menu's settings.
inline void TakeRole(Playtest& playtest, const std::filesystem::path& dataFolder, BackendRole role) {
  const std::string code = LocalBackend(dataFolder, DateTime::UtcNow).CodeThatGrants(role);
  playtest.RunScript(
      "skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for PopupRedemCode");
  playtest.RunScript("tap Code \n type " + code + "\n tap Redeem \n wait 2 \n back");
  playtest.RunScript("wait-gone PopupRedemCode \n back \n wait-gone PopupMenuSettings");
}
