#pragma once

#include <limits>

/// Marks the main menu: the screen that the back key never closes, and that `CloseAllScreen` stops at.
class IMainMenuScreen {
 public:
  virtual ~IMainMenuScreen() = default;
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
  float TimeShowPopupPause = -std::numeric_limits<float>::infinity();
};
