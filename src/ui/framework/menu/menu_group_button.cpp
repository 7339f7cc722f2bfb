#include "ui/framework/menu/menu_group_button.h"

#include <algorithm>

Task<> MenuGroupButton::OnRefresh() {
  const bool isDue = std::ranges::any_of(entries, [&](const MenuEntry& entry) { return entry.IsDue(*scope) == true; });
  GetTransform().Parent()->Owner().SetActive(isDue);
  return {};
}

REGISTER_COMPONENT(MenuGroupButton)
