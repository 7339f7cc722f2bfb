#pragma once

#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class SeasonEvent;

/// The way in to an event from the menu, which is there only while the event is on.
class SeasonEventButton : public BaseButtonExtendAction, public IRefresh {
 public:
  void OnClicked() override;
  Task<> OnRefresh() override;

 protected:
  /// `report` is the button's name in analytics.
  explicit SeasonEventButton(const char* report) : report(report) {}

  Ref<SeasonEvent> event;

 private:
  Task<> DelayRefresh(int64_t seconds);

  const char* report;
  CancelSource waiting;
};
