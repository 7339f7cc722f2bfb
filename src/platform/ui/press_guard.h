#pragma once

#include <map>
#include <optional>
#include <vector>

#include "platform/core/object.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

/// No window takes a press before the player has seen it, and presses in a row go on in another window only with what
/// leads on. That holds for keys, gamepad, mouse and finger alike.
///
/// - He has seen a window at once if it answers a press, and after a moment if it comes by itself.
/// - A row is presses at one place, until he pauses, presses elsewhere or leads the ring on. Over a fight it is all
///   presses, wherever they fall, until he pauses.
/// - What leads on is a `FirstChoice` that costs nothing, what a guide points at, one way out after another, and
///   `PressedInRows`: the mark of what players do again and again on purpose, as "Train".
/// - Whoever presses on for long means the window, and may then leave it in a row too. After a fight he may only then
///   lead on, and never leave.
/// - Veils take every press.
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
