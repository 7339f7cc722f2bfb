#include "ui/framework/menu/menu_group_button.h"

#include <algorithm>

#include "domain/messages/menu_messages.h"
#include "platform/core/bus.h"
#include "platform/scene/transform.h"

void MenuGroupButton::OnBind() {
  // This early, because it may be hidden when the first of its features opens.
  Bus::Subscribe<OnNofityFeatureOnly>(this, &MenuGroupButton::OnRefresh);
}

Task<> MenuGroupButton::OnRefresh() {
  const bool isDue = std::ranges::any_of(entries, [&](const MenuEntry& entry) { return entry.IsDue(*scope) == true; });
  GetTransform().Parent()->Owner().SetActive(isDue);
  return {};
}

REGISTER_COMPONENT(MenuGroupButton)
