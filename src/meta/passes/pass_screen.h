#pragma once

#include "ui/framework/windows/base_menu.h"

/// The screen of a pass, which closes when the pass's season ends.
class PassScreen : public BaseMenu {
 protected:
  /// Only the latest call counts. False when the season is over, and the screen on its way out.
  bool StaysOpenFor(int64_t seconds);

  FIELDS(PassScreen)

 private:
  CancelSource closing;
};
