#pragma once

#include <cstdint>

#include "ui/framework/windows/base_menu.h"
#include "ui/framework/windows/base_popup.h"

/// Closes that window with its question, and no other, a second after the season that ends then, also if it is covered.
/// In its last second nothing in it works any more.
Task<> CloseWithSeason(Ref<StackedWindow> window, int64_t secondsLeft);

/// A window that belongs to a season, and goes with it. `Base` is the window's kind.
template <class Base>
class SeasonalWindow : public Base {
 public:
  /// A subclass reads its arguments first, if they say which season it is.
  Task<> Initialize(Args args) override {
    Refresh();
    CloseWithSeason(this, SecondsLeft()).Forget();
    return Base::Initialize(std::move(args));
  }

 protected:
  /// 0 or less once the season is over.
  virtual int64_t SecondsLeft() const = 0;
  bool IsOver() const { return SecondsLeft() <= 0; }
  /// Draws the window as it opens, and whenever what it shows has changed. Also after the end.
  virtual void Refresh() {}
};

using SeasonalPopup = SeasonalWindow<BasePopup>;

/// The screen of a season.
class SeasonalScreen : public SeasonalWindow<BaseMenu> {
 public:
  /// While it was covered, it missed what changed.
  Task<> WillPopEnter(Args args) override {
    Refresh();
    return SeasonalWindow::WillPopEnter(std::move(args));
  }
};
