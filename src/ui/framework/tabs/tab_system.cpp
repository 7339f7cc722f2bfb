/*
 * Shows one page per selected tab and lets outside code watch or refuse presses. OnBind collects
 * tabs and pages, OnStart wires the buttons, numbers the pages and selects the first tab, and from
 * then on Select does every switch. Enabling the object again selects the current tab anew.
 */
#include "ui/framework/tabs/tab_system.h"

#include "ui/framework/tabs/tab_row.h"
#include "ui/framework/widgets/show.h"

void UITabSystem::OnBind() {
  if (tabs.empty()) tabs = GetComponentsInChildren<UIButtonTab>(Inactive::Include);
  if (contents.empty()) contents = GetComponentsInChildren<UIBaseTabContent>(Inactive::Include);
}

void UITabSystem::OnStart() {
  TabRow::Listen(*this, tabs, [this](int index) {
    // Listeners hear the press before the condition is asked, while CurrentIndex still gives the
    // old tab.
    ActionTab(index);
    if (!ConditionTab || ConditionTab(index)) Select(index);
  });
  for (int i = 0; i < std::ssize(contents); ++i) contents[i]->SetIndex(i);
  Select(0);
  isInit = true;
}

void UITabSystem::OnEnable() {
  // Before OnStart the pages have no index yet, and OnStart makes the first selection itself.
  if (isInit) Select(currentIndex);
}

void UITabSystem::Select(int index) {
  for (const Ref<UIBaseTabContent>& page : contents) page->SetActive(false);
  TabRow::MarkSelected(tabs, index);
  // With three pages, tab 4 shows page 0. That page is told index 4, so it can tell which tab it
  // stands for.
  const Ref<UIBaseTabContent> page = contents.at(index < std::ssize(contents) ? index : 0);
  page->SetIndex(index);
  page->SetActive(true);
  currentIndex = index;
}

void UITabSystem::Initialize(const Args& args) {
  for (const Ref<UIBaseTabContent>& page : contents) page->Initialize(args);
}

std::vector<Ref<Selectable>> UITabSystem::TabControls() const {
  return TabRow::Controls(tabs, [](int) { return true; });
}

void UITabSystem::LimitTab(int limit) { ShowFirstParts(tabs, limit); }

void UITabSystem::UpdateButtonTab(const std::function<void(UIButtonTab&, int)>& tabAction) {
  for (int i = 0; tabAction && i < std::ssize(tabs); ++i) tabAction(*tabs[i], i);
}

REGISTER_COMPONENT(UIButtonTab)
REGISTER_COMPONENT(UITabSystem)
