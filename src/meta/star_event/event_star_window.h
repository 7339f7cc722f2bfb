#pragma once

#include "meta/star_event/event_star_controller.h"
#include "ui/framework/windows/seasonal_window.h"

/// A window of the star event, which reads this argument before anything else.
template <class Window = SeasonalPopup>
class EventStarWindow : public Window {
 protected:
  int64_t SecondsLeft() const override { return _controller.Controller->TimeRemain(); }

  EventStarDataSource _controller;
};
