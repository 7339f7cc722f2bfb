#pragma once

#include <vector>

#include "platform/core/ref.h"
#include "platform/math/vector.h"

class Painter;
class Selectable;

/// Lets a keyboard or gamepad work the menus. The keys that steer move a ring between the controls that a finger
/// could reach, and Enter, Space or the south button taps the one inside it. From the first such key until the next
/// click or touch, each window shows the ring unasked, on its `FirstChoice`. It stands back while on-screen play
/// controls are within reach, because those keys then steer the hero. Q, E and the shoulder buttons change the tabs of
/// the topmost window. The first canvas starts it.
class KeyFocus : public Object {
 public:
  KeyFocus();

  Ref<Selectable> Focused() const { return focused; }
  /// Draws the ring if the control has the focus.
  void DrawRing(const Selectable& control, Painter& painter) const;
  /// Whether the latest press was a finger's, on a touch screen.
  bool IsTouched() const { return isTouched; }

 private:
  void Update();
  /// The direction that was pressed in this frame, or zero.
  Vec2 ReadStep();
  void Step(Vec2 direction);
  void Focus(Ref<Selectable> control);
  void FocusFirstChoice();
  static void Tap(const Selectable& control);
  /// To the next tab that can be opened, or the previous one.
  void ChangeTab(int step) const;
  std::vector<Ref<Selectable>> Candidates() const;

  Ref<Selectable> focused;
  bool wasMoved = false;  // by the player, since the ring appeared
  bool usesKeys = false;
  bool isTouched = false;
  bool stickPushed = false;
  float nextLook = 0;
  float playingUntil = 0;
};
