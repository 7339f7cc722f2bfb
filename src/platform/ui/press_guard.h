#pragma once

#include <map>
#include <optional>
#include <vector>

#include "platform/core/object.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

/// A press counts only for the window that the player saw as he pressed. Whoever presses in a row sees none that comes
/// under it, so there the row only leads on. docs/windows.md tells when a window has been seen, and what leads on.
class PressGuard : public Object {
 public:
  /// `place` is where a finger or the mouse presses. It is empty for keys, as the game itself puts their ring
  /// somewhere.
  bool Takes(SceneObject& control, std::optional<Vec2> place) const;
  /// For the gamepad's button that goes back.
  bool TakesBack() const;
  /// Until the presses of a fight have rested. The keys that work the menus also steer the hero, so they lead the ring
  /// nowhere till then.
  bool IsFighting() const;

  /// Once a frame, before its presses.
  void NoteWindows();
  /// Any press, at its end. One that hits no control begins no row.
  void NotePress(std::optional<Vec2> place, bool hitsControl = true);
  /// A press acts on the control.
  void NoteUse(SceneObject& control);
  /// The player leads the ring on.
  void NoteMove() { presses.clear(); }
  void NoteBack();
  /// The player steers the hero, or else still presses what both jumps and confirms.
  void NoteFight(bool steers = true);

 private:
  static constexpr double kLongAgo = -10;

  struct Press {
    std::optional<Vec2> place;
    double at = 0;
  };

  struct Window {
    Rental window;
    double seenAt = 0;
  };

  bool IsInRow(std::optional<Vec2> place) const;
  /// And that for so long.
  bool IsSeen(SceneObject& window, double seconds = 0) const;

  std::vector<Press> presses;     // of the last moment
  std::map<int, Window> windows;  // that have come, by their ids
  Rental usedIn;                  // the window of the latest use
  double usedAt = kLongAgo;
  bool isClosing = false;  // one window after another
  bool isInFight = false;  // since the latest use
  double foughtAt = kLongAgo;
  double steeredAt = kLongAgo;
};
