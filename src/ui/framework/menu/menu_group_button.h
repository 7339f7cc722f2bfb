#pragma once

#include "ui/framework/menu/open_window_button.h"

/// An entry that opens a popup with several others, and is gone while none of those has anything to offer.
class MenuGroupButton : public OpenWindowButton {
 public:
  Task<> OnRefresh() override;
  void OnBind() override;

 private:
  std::vector<MenuEntry> entries;
  FIELDS(MenuGroupButton, entries)
};
