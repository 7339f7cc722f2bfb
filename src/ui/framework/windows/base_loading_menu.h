#pragma once

#include <map>
#include <string>

#include "ui/framework/windows/base_menu.h"
#include "ui/framework/windows/ui_base_tab_content.h"

/// A screen whose tab pages are built when they are first shown, and then kept.
class BaseLoadingMenu : public BaseMenu {
 public:
  /// Shows and refreshes the page of `TabSelect`, and hides the others.
  virtual Task<> Refresh();
  /// The template of a tab's page.
  virtual std::string GetKey(int index) { return {}; }
  Task<Ref<UIBaseTabContent>> GetTabContent(int index);

  /// The screen that lay above it may have changed what it shows.
  Task<> WillPopEnter(Args args) override;
  void Inject(Scope& scope) override;

  int TabSelect = 0;

 protected:
  Ref<Transform> contentRight;                      // the pages' parent
  Ref<SceneObject> goLoading;                       // shows while a page loads
  std::map<int, Ref<UIBaseTabContent>> _tabsCache;  // the template may bring some pages along
  FIELDS(BaseLoadingMenu, contentRight, goLoading, _tabsCache)

  Ref<Scope> ObjectResolver;

 private:
  void SetLoading(bool loading);
  /// A page that was asked for earlier may arrive after the selected one.
  Task<> ShowOnlySelectedSoon(CancelToken token);

  Ref<UIBaseTabContent> _shownPage;  // has been told that it shows
  bool _isLoading = false;
  CancelSource _ctsDelay;
};
