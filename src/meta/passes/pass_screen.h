#pragma once

#include "ui/framework/windows/base_menu.h"

/// The screen of a pass, which closes when the pass's season ends.
class PassScreen : public BaseMenu {
 public:
  /// While it was covered, it missed what changed and did not watch for the end.
  Task<> WillPopEnter(Args args) override;

 protected:
  virtual void Refresh() = 0;
  /// Only the latest call counts. False when the season is over, and the screen on its way out.
  bool StaysOpenFor(int64_t seconds);

  FIELDS(PassScreen)

 private:
  CancelSource closing;
};
