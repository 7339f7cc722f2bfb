#pragma once

#include <limits>

#include "config/enums/feature.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"

class UIButtonFeature;

/// Marks the main menu: the screen that the back key never closes, and that `CloseAllScreen` stops at.
class IMainMenuScreen {
 public:
  virtual ~IMainMenuScreen() = default;

  virtual void Refresh() {}
  /// Whether this visit's announcements are still to come. One that is left from the last would get ahead of them.
  virtual bool IsArriving() const { return false; }
  /// Takes no taps while something is about to come up over it, so that none that was meant for that starts a run.
  virtual Task<> DisableInteractFor(float seconds) { return {}; }
  /// Empty if the feature has no button.
  virtual Ref<UIButtonFeature> FindButtonFeature(EFeature feature) const;
};

/// The battle screen, on which the back key pauses.
class IBattleScreen {
 public:
  virtual ~IBattleScreen() = default;

  /// Whether the battle has been won or lost, after which there is nothing to pause.
  virtual bool IsEndGame() const = 0;
  /// Opens "PopupPause".
  virtual void ShowPause();

  /// When the pause was last asked for, in unscaled time.
  double TimeShowPopupPause = -std::numeric_limits<double>::infinity();
};
