/*
 * Switches between pages that may open slowly or fail. A press or Reload passes the page's CanOpen
 * and reaches SetTab, which stores the tab in _currentTab; the subscription made in Initialize
 * then runs OnTabChanged. That closes the old page, announces the change, opens the new page and,
 * on failure, may set the selection back, which runs the same path again.
 */
#include "ui/framework/tabs/tab_manager.h"

#include "platform/core/log.h"
#include "platform/text/format.h"
#include "ui/framework/tabs/tab_row.h"
#include "ui/framework/widgets/time_remain.h"

Task<TabOpenResult> TabContent::Open() {
  SetActive(true);
  return Completed(TabOpenResult{});
}

Task<> TabContent::Close() {
  SetActive(false);
  return {};
}

void TabContent::SetActive(bool isActive) {
  // The page may have been destroyed by the time a switch reaches it; then there is no owner left
  // to show or hide.
  if (!Ref(this)) return;
  Owner().SetActive(isActive);
  if (isActive) UITimeRemain::CatchUp(*this);
}

void TabManager::Initialize() {
  std::vector<Ref<TabButton>> buttons;
  // A tab without a page leaves a null in the list instead of being dropped, so that the index of
  // a press still fits tabComponents.
  for (const TabComponent& tab : tabComponents) buttons.push_back(tab.Content ? tab.Button : nullptr);
  TabRow::Listen(*this, buttons, [this](int index) { OnClickTab(tabComponents.at(index)); });
  // The lambda keeps the last tab itself, because the notification carries only the new one. On a
  // forced notification both are the same.
  _currentTab.Subscribe(this, [this, previous = _currentTab.Value()](const TabComponent& tab) mutable {
    OnTabChanged(std::exchange(previous, tab), tab).Forget();
  });
}

std::vector<Ref<Selectable>> TabManager::TabControls() const {
  std::vector<Ref<Selectable>> controls;
  for (const auto& [button, content] : tabComponents) {
    controls.push_back(button && content && content->CanOpen() ? button->buttonClick : nullptr);
  }
  return controls;
}

int TabManager::OpenTab() const {
  const auto open = std::ranges::find(tabComponents, _currentTab.Value());
  return open == tabComponents.end() ? -1 : static_cast<int>(open - tabComponents.begin());
}

void TabManager::Reload(int tabIndex) {
  _isReload = true;
  OnClickTab(tabComponents.at(tabIndex));
}

void TabManager::OnClickTab(const TabComponent& tab) {
  tab.Content->CanOpen() ? SetTab(tab) : Log::Error("## Tab {0} cannot be opened.", tab.Content->Owner().name);
}

void TabManager::SetTab(const TabComponent& tab) {
  _currentTab.Set(tab);
  // The flag from Reload is used up here, so it forces one notification and not those of later
  // presses.
  if (std::exchange(_isReload, false) || forceNotify) _currentTab.ForceNotify();
}

Task<> TabManager::OnTabChanged(TabComponent previousTab, TabComponent currentTab) {
  const auto report = [this](const std::exception& error) {
    if (showLogs) Log::Error("{}", Format(logFormat, error.what()));
  };
  try {
    // When the selected tab is opened again, its page is not closed first.
    if (previousTab.Content && previousTab.Content != currentTab.Content) previousTab.Content->Close().Forget();
    TabChangedSubject.OnNext({previousTab, currentTab});
    // Going back from the very first tab leads to the empty component: the failed page has just
    // been closed, and nothing opens.
    if (!currentTab.Content) co_return;

    const Task<TabOpenResult> opening = currentTab.Content->Open().WithCancellation(DestroyToken());
    // The limit only reports; the same task is awaited again below for its result.
    if (!co_await FinishesWithin(opening, timeOutOpenTab, TimeKind::Scaled)) report(TimeoutError());
    const TabOpenResult result = co_await opening;  // It may still open, or fail.
    if (result.error) std::rethrow_exception(result.error);
    _failedTab = nullptr;
  } catch (const std::exception& error) {
    report(error);
    // Two that fail must not hand over to each other for ever.
    const bool goesBack = _currentTab.Value() == currentTab && !(_failedTab && _failedTab == previousTab.Content);
    // Stored after goesBack was worked out, which compares with the failure before this one. If B
    // fails, the selection returns to A; if A then fails too, the previous page is B, the one
    // remembered, and the selection stays on A.
    _failedTab = currentTab.Content;
    if (goesBack) _currentTab.Set(previousTab);
  }
}

REGISTER_COMPONENT(TabContent)
REGISTER_COMPONENT(TabButton)
REGISTER_COMPONENT(TabManager)
