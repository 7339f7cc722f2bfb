#pragma once

#include "ui/framework/buttons/base_button.h"

/// What the three tab controls share: hearing which of their buttons was pressed, and marking the selected one.
namespace TabRow {

/// Skips the buttons that are missing.
template <class Tab>
void Listen(Component& owner, const std::vector<Ref<Tab>>& tabs, std::function<void(int)> onPress) {
  for (int i = 0; i < std::ssize(tabs); ++i) {
    if (tabs[i]) tabs[i]->buttonClick->onClick.Subscribe(&owner, [onPress, i] { onPress(i); });
  }
}

template <class Tab>
void MarkSelected(const std::vector<Ref<Tab>>& tabs, int selected) {
  for (int i = 0; i < std::ssize(tabs); ++i) tabs[i]->SetActiveButton(i == selected, true, true);
}

/// For `ITabStrip`.
template <class Tab, class CanOpen>
std::vector<Ref<Selectable>> Controls(const std::vector<Ref<Tab>>& tabs, CanOpen canOpen) {
  std::vector<Ref<Selectable>> controls(tabs.size());
  for (int i = 0; i < std::ssize(tabs); ++i) {
    if (tabs[i] && canOpen(i)) controls[i] = tabs[i]->buttonClick;
  }
  return controls;
}

}  // namespace TabRow
