#pragma once

#include <vector>

#include "domain/time/period_begun.h"
#include "ui/framework/tabs/tab_manager.h"
#include "ui/framework/windows/base_menu.h"

class Button;
class UIListButtonTab;

/// The events hub. Its optional argument is the tab to open.
class ScreenEvent : public BaseMenu {
 public:
  Task<> Initialize(Args args) override;
  /// A page that is covered misses the new day.
  Task<> WillPopEnter(Args args) override;
  void OnCreate() override;

 private:
  void SetupTab();
  /// The pages know little without them.
  Task<> ReloadWithSchedules();
  void ShowLocks();
  void HandleTabClick(int index);
  void HandleOnClickButtonCalendar();
  void OnTabChanged(const TabComponent& current);

  Ref<UIListButtonTab> ListButtonTab;
  std::vector<bool> canClick{true, false, false};
  Ref<TabContent> WeeklyEvents;
  Ref<TabContent> GoldMine;
  Ref<TabContent> Survival;
  Ref<TabContent> menuArena;
  Ref<Button> buttonCalendar;
  Ref<TabManager> pages;
  FIELDS(ScreenEvent, ListButtonTab, canClick, WeeklyEvents, GoldMine, Survival, menuArena, buttonCalendar, pages)

  std::vector<TabComponent> _goTabs;
  int indexTab = 0;
  PeriodBegun shownDay;
};
