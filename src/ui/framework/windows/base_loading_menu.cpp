/*
 * Shows one tab page at a time and keeps each page in _tabsCache once it is built. Refresh hides
 * the other cached pages, waits for GetTabContent to find or build the selected one, then
 * activates and refreshes it. Inject must come before the first build, because new pages are
 * created with the scope that it stores.
 */
#include "ui/framework/windows/base_loading_menu.h"

#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"

void BaseLoadingMenu::Inject(Scope& scope) {
  BaseMenu::Inject(scope);
  ObjectResolver = scope;
}

Task<> BaseLoadingMenu::WillPopEnter(Args args) {
  Refresh().Forget();
  return BaseMenu::WillPopEnter(std::move(args));
}

Task<> BaseLoadingMenu::Refresh() {
  // Renewing the token drops the check that an earlier Refresh started, so quick tab changes leave
  // one pending.
  if (_isLoading) ShowOnlySelectedSoon(_ctsDelay.Renew() | DisableToken()).Forget();
  for (const auto& [index, page] : _tabsCache) {
    if (page && index != TabSelect) page->SetActive(false);
  }
  const Ref<UIBaseTabContent> page = co_await GetTabContent(TabSelect);
  // One that shows already keeps its place, as when a popup above it has closed.
  const bool isAnother = std::exchange(_shownPage, page) != page;
  if (isAnother || !page->Owner().IsActive()) page->SetActive(true);
  page->Refresh().Forget();
}

Task<> BaseLoadingMenu::ShowOnlySelectedSoon(CancelToken token) {
  co_await DelayFrames(2, token);
  const Ref<UIBaseTabContent> selected = co_await GetTabContent(TabSelect);
  for (const auto& [index, page] : _tabsCache) {
    if (page) page->SetActive(page == selected);
  }
}

Task<Ref<UIBaseTabContent>> BaseLoadingMenu::GetTabContent(int index) {
  // Indexing adds an empty entry for an unknown tab, which is why the loops over the cache test
  // each page.
  if (_tabsCache[index]) co_return _tabsCache[index];

  const std::string key = GetKey(index);
  SetLoading(true);
  try {
    co_await Assets::Fetch(key).WithCancellation(DestroyToken());
    // Another request for the same page may have built it meanwhile.
    if (!_tabsCache[index]) {
      _tabsCache[index] = Instantiate<UIBaseTabContent>(key, {.parent = contentRight, .scope = ObjectResolver.Get()});
    }
  } catch (const std::exception&) {
    // Without this a failed load would leave the loading mark up.
    SetLoading(false);
    throw;
  }
  SetLoading(false);
  co_return _tabsCache[index];
}

void BaseLoadingMenu::SetLoading(bool loading) {
  _isLoading = loading;
  if (goLoading) goLoading->SetActive(loading);
}
