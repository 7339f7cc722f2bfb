#pragma once

#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class ScheduledEvent;

/// Writes below the event's name how long it lasts, and refreshes its place in the menu once that is over.
Task<> ShowTimeLeft(Ref<Component> menuEntry, Ref<IRefresh> place, int64_t seconds, CancelToken token);

/// The way in to an event from the menu, which is there only while the event is on.
class SeasonEventButton : public BaseButtonExtendAction, public IRefresh {
 public:
  void OnClicked() override;
  Task<> OnRefresh() override;

 protected:
  /// `report` is the button's name in analytics. One that `waitsForClock` shows only while that is synced.
  explicit SeasonEventButton(const char* report, bool waitsForClock = false)
      : report(report), waitsForClock(waitsForClock) {}

  Ref<ScheduledEvent> event;

 private:
  const char* report;
  bool waitsForClock;
  CancelSource waiting;
};
