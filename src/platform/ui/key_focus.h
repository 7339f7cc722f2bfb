#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/ref.h"
#include "platform/draw/painter.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

class ScrollView;
class Selectable;

/// Lets a keyboard or gamepad work the menus. The keys that steer move a ring between the controls that a finger
/// could reach, scrolling where more lies beyond, and Enter, Space or the south button taps the one inside it. The east
/// button goes back, and Q, E and the shoulder buttons change the tabs of the topmost window. The first canvas starts
/// it.
///
/// From the first such key until the next click or touch, each window shows the ring unasked, where Enter does nothing
/// that the player might regret: see `FirstChoice`. It stands back while on-screen play controls are within reach,
/// because those keys then steer the hero.
class KeyFocus : public Object {
 public:
  KeyFocus();

  /// Whether the player steers the hero: no window lies over the fight's controls.
  static bool IsPlaying();

  Ref<Selectable> Focused() const { return focused; }
  /// Keeps where the control is drawn, if it has the focus.
  void PlaceRing(const Selectable& control, const Painter& painter);
  /// After all else on its canvas, so that no neighbour covers it.
  void DrawRing(Painter& painter);
  /// Something points the player to this control, so the ring goes there and comes back there. Null ends that.
  void Guide(Ref<Selectable> control);
  /// The player goes on, and not back to where he has left the ring in the windows below.
  void GoOn() { places.clear(); }

  Event<> moved;  // by a key that steers

 private:
  /// Where the player left the ring in a window.
  struct Place {
    Rental window;
    Ref<Selectable> control;
    std::string name;
    Vec2 center{0};
    bool wasDue = false;
  };

  /// A step into a list that has scrolled, once it has filled its new rows.
  struct LateStep {
    Vec2 direction{0};
    Ref<ScrollView> list;
    double dueAt = 0;
  };

  /// What was pressed in this frame.
  struct Keys {
    bool Any() const { return direction != Vec2(0) || confirm || back || tabStep != 0; }

    Vec2 direction{0};
    bool confirm = false;
    bool back = false;
    int tabStep = 0;
    double at = 0;
  };

  void Update();
  void Answer(const Keys& keys);
  /// The direction that was pressed in this frame, or is held down long enough to count again; else zero.
  Vec2 ReadStep();
  void Step(Vec2 direction);
  void Focus(Ref<Selectable> control);
  /// There may be none that nobody regrets. Then the ring waits until the player steers, or asks for it by a press
  /// where nothing costs, or where the page is for that.
  void FocusFirstChoice(Vec2 steering, bool isAskedFor);
  /// Where the ring was in the window of `choice`, or what took its place there; else empty.
  Ref<Selectable> LastChoice(const Selectable& choice, const std::vector<Ref<Selectable>>& controls) const;
  void RememberPlace();
  /// Taps what is in the ring, unless the key was meant for another window: see `PressGuard`.
  void Press();
  void Tap(const Selectable& control);
  /// To the next tab that can be opened, or the previous one.
  void ChangeTab(int step);
  std::vector<Ref<Selectable>> Candidates() const;

  Ref<Selectable> focused;
  std::optional<Painter::State> ringPlace;
  Ref<Selectable> guided;
  Ref<Selectable> pressed;  // since the ring was moved
  bool wasDue = false;      // what was pressed was a first choice then. A reward that was claimed is none any more
  bool wasMoved = false;    // or used, by the player, since the ring appeared
  bool usesKeys = false;
  std::map<int, Place> places;  // by the window's id
  std::optional<LateStep> stepAfterScroll;
  Vec2 heldStep{0};
  double nextRepeat = 0;
  Vec2 stickStep{0};  // while it is tilted
  double nextLook = 0;
  std::vector<Keys> early;  // pressed as a window opens, for when it takes them
};
