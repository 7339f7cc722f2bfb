#pragma once

#include "meta/events_hub/event_tab.h"

class UIWeeklyEvent;
struct AfterBuyIAPComplete;

/// The hub's first tab: the weekly dungeons of the day.
class UIListWeeklyEvent : public EventTab {
 public:
  Task<TabOpenResult> Open() override;

  void OnCreate() override;

 private:
  Task<> Refresh();
  void OnHeroSelected() override { Refresh().Forget(); }
  void AfterPurchase(const AfterBuyIAPComplete& purchase);

  std::vector<Ref<UIWeeklyEvent>> weeklyEvents;
  FIELDS(UIListWeeklyEvent, weeklyEvents)
};
