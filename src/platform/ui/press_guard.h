#pragma once

#include <map>
#include <optional>

#include "platform/core/object.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

class Selectable;

/// Beside a control that cannot be used yet. It refuses presses until then, and looks so.
class IPressDelay {
 public:
  virtual double SecondsUntilReady() const = 0;

 protected:
  ~IPressDelay() = default;
};

/// Tells what a player means from what his hand still does. A window that comes by itself takes presses once he has
/// seen it, and one in which he would only press on, once his hand could have stopped: see docs/windows.md. Neither
/// wait grows, whatever he presses or holds meanwhile.
class PressGuard : public Object {
 public:
  /// For which a press is refused, at most: by then those have stopped too who were at it.
  static constexpr double kStopSeconds = 1;
  /// In which everybody sees what has come.
  static constexpr double kSeenSeconds = 0.5;
  /// In which controls light up, before presses count.
  static constexpr double kLightUpSeconds = 0.3;

  /// `place` is where a finger or the mouse presses. It is empty for keys, as the game itself puts their ring
  /// somewhere.
  bool Takes(SceneObject& control, std::optional<Vec2> place) const { return SecondsUntilTaken(control, place) == 0; }
  /// For the gamepad's button that goes back.
  bool TakesBack() const;
  /// Until the controls of what has come over a fight light up. The keys that work the menus also steer the hero, so
  /// they lead the ring nowhere till then.
  bool IsFighting() const;
  /// Until the player has seen the window of `control`, or that itself if it is one.
  double SecondsUntilSeen(SceneObject& control) const;
  /// For which the control looks as if it refused a press. What has come since the last one does so for the hand that
  /// made it. What was there before and is uncovered keeps its look.
  double SecondsOfDark(const Selectable& control) const;

  /// Once a frame, before its presses.
  void NoteWindows();
  /// The control has taken it.
  void NotePress(SceneObject& control, std::optional<Vec2> place);
  /// The player leads the ring on.
  void NoteMove() { latest.at = kLongAgo; }
  void NoteBack();
  /// The keys steer the hero.
  void NoteFight();

 private:
  static constexpr double kLongAgo = -10;

  struct Press {
    std::optional<Vec2> place;
    double at = kLongAgo;
    Rental window;  // none for a veil, which takes presses that were meant for anything
    bool isInFight = false;
    bool isWayOut = false;
  };

  struct Window {
    Rental window;
    double cameAt = 0;
    double seenAt = 0;
  };

  double SecondsUntilTaken(SceneObject& control, std::optional<Vec2> place) const;
  double SecondsUntilFrontIsSeen() const;
  double SecondsUntilReady(SceneObject& control) const;
  /// For a window that comes now.
  double SecondsToSee();
  double CameAt(SceneObject& window) const;
  /// Whether he would hit the control where he has pressed last.
  bool IsPressingOn(SceneObject& control, std::optional<Vec2> place) const;
  /// For which a press there is still meant for what was there before.
  double SecondsOfPressingOn(SceneObject& control, std::optional<Vec2> place) const;
  /// That his hand gets to stop, before a press on `control` is meant. None where one too many does no harm.
  double StopSeconds(SceneObject& control) const;

  std::map<int, Window> windows;  // that have come, by their ids
  double allSeenAt = 0;
  Press latest;
  double askedAt = kLongAgo;       // for a window, by a press
  double pauseAskedAt = kLongAgo;  // by the back key
};
