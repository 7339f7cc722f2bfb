#pragma once

#include <functional>
#include <string>

#include "config/core/base_item.h"

/// The argument of "PopupItemSelect". Both actions are given the pick, and either may be empty.
struct PopupItemSelectData {
  ItemPtr dataInput;                          // the choose-one item
  std::function<void(ItemPtr)> onItemSelect;  // when it is closed without claiming
  std::function<void(ItemPtr)> onClaim;
  bool CanClaim = false;
  std::string Key;  // under which the pick is saved; an empty one saves nothing
};
