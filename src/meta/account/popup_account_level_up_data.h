#pragma once

#include <functional>

#include "config/core/base_item.h"
#include "domain/messages/menu_messages.h"

/// The argument of "PopupAccountLevelUp".
struct PopupAccountLevelUpData {
  OnAccountChangeLevel levelData;
  std::function<void()> callback;  // when the popup exits
  ItemList rewards;                // granted already
};
