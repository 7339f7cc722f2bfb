#pragma once

#include "platform/core/reactive.h"
#include "platform/ui/tab_strip.h"
#include "ui/framework/buttons/base_button.h"

/// How the opening of a tab ended. Without an error it succeeded.
struct TabOpenResult {
  std::exception_ptr error;
};

/// A page that may take time to open, and may fail to.
class TabBase : public Component {
 public:
  virtual bool CanOpen() = 0;
  virtual Task<TabOpenResult> Open() = 0;
  virtual Task<> Close() = 0;
};

/// A page that is simply shown and hidden.
class TabContent : public TabBase {
 public:
  bool CanOpen() override { return true; }
  Task<TabOpenResult> Open() override;
  Task<> Close() override;
  virtual void SetActive(bool isActive);
};

/// A button of a `TabManager`.
class TabButton : public BaseButton {};

struct TabComponent {
  bool operator==(const TabComponent&) const = default;

  Ref<TabButton> Button;
  Ref<TabBase> Content;
  FIELDS(TabComponent, Button, Content)
};

/// Closes the page that loses the selection and opens the one that gains it. If that fails, it goes back.
class TabManager : public Component, public ITabStrip {
 public:
  /// Once, before anything else.
  void Initialize();
  /// Opens that tab even if it is the selected one.
  void Reload(int tabIndex);
  void OnClickTab(const TabComponent& tab);
  /// Without asking the page.
  void SetTab(const TabComponent& tab);
  std::vector<Ref<Selectable>> TabControls() const override;
  int OpenTab() const override;

  std::vector<TabComponent> tabComponents;
  float timeOutOpenTab = 10;  // after which it is reported; the tab may still open, or fail
  bool forceNotify = false;   // a press on the selected tab opens it again
  bool showLogs = false;
  std::string logFormat = "TabLog: {0}";
  FIELDS(TabManager, tabComponents, timeOutOpenTab, forceNotify, showLogs, logFormat)
  /// The previous and the new tab, before that opens.
  Subject<std::pair<TabComponent, TabComponent>> TabChangedSubject;

 private:
  Task<> OnTabChanged(TabComponent previousTab, TabComponent currentTab);

  ReactiveProperty<TabComponent> _currentTab;
  Ref<TabBase> _failedTab;  // the last that did not open, until another has
  bool _isReload = false;
};
