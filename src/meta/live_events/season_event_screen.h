#pragma once

#include "ui/framework/windows/base_menu.h"

class SeasonEvent;
class UITimeRemain;

/// One after another, so that they open without a pause later.
Task<> PreloadPopups(std::vector<std::string> keys);

/// The screen of an event with a season. It closes when that is over.
class SeasonEventScreen : public BaseMenu {
 public:
  void OnDisable() override;
  /// The screen that lay above it may have changed what it shows.
  Task<> WillPopEnter(Args args) override;

 protected:
  virtual void Refresh() = 0;
  /// False, and the screen goes, once the season is over.
  bool ShowSeason(const SeasonEvent& event);

 private:
  Ref<UITimeRemain> timeRemain;
  FIELDS(SeasonEventScreen, timeRemain)
  CancelSource closing;
};
