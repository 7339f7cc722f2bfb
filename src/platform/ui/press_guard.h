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
/// - A window that comes by itself, and not in answer to a press, has been seen after a moment.
/// - A row is presses at one place, until the player pauses, presses elsewhere or leads the ring on.
/// - What leads on is a `FirstChoice` that costs nothing, what a guide points at, one way out after another, and
///   `PressedInRows`: the mark of what players do again and again on purpose, as "Train". For whoever still fights,
///   nothing does.
/// - Whoever presses on for long means the window: then a way out leads on too, and after a fight, in which he has
///   steered no more, all but that.
/// - Veils take every press.
class PressGuard : public Object {
 public:
  /// `place` is where a finger or the mouse presses. It is empty for keys, as the game itself puts their ring
  /// somewhere.
  bool Takes(SceneObject& control, std::optional<Vec2> place) const;
  /// For the gamepad's button that goes back.
  bool TakesBack() const;
  /// The keys that work the menus also steer the hero. So after a fight they are all one row until they have rested,
  /// and lead the ring nowhere.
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
