#pragma once

#include "platform/ui/tab_strip.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

/// A button of a `UITabSystem`. It is active while its tab is selected.
class UIButtonTab : public BaseButton {};

using ButtonTabAction = Event<int>;
using ButtonTabActivateCondition = std::function<bool(int)>;

/// Tabs and their pages, which it finds below itself unless its template lists them. It starts on the first.
class UITabSystem : public Component, public ITabStrip {
 public:
  /// Hands a window's arguments to every page.
  void Initialize(const Args& args);
  /// Shows only the first so many tabs.
  void LimitTab(int limit);
  void UpdateButtonTab(const std::function<void(UIButtonTab&, int)>& tabAction);
  int CurrentIndex() const { return currentIndex; }
  std::vector<Ref<Selectable>> TabControls() const override;
  int OpenTab() const override { return currentIndex; }

  void OnBind() override;
  void OnStart() override;
  void OnEnable() override;

  ButtonTabActivateCondition ConditionTab;  // may refuse a press
  ButtonTabAction ActionTab;                // hears every press, refused or not

 private:
  void Select(int index);

  std::vector<Ref<UIButtonTab>> tabs;
  std::vector<Ref<UIBaseTabContent>> contents;  // a tab without a page shows the first
  FIELDS(UITabSystem, tabs, contents)
  int currentIndex = 0;
  bool isInit = false;
};
