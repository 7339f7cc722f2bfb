#pragma once

#include <vector>

#include "platform/core/ref.h"
#include "platform/math/vector.h"

class Painter;
class Selectable;

/// Lets a keyboard or gamepad work the menus. The arrows, the pad or the stick move a ring between the controls that a
/// finger could reach, and Enter or the south button taps the one inside it. It stands back while on-screen play
/// controls are within reach, because those keys then steer the hero. The first canvas starts it.
class KeyFocus : public Object {
 public:
  KeyFocus();

  Ref<Selectable> Focused() const { return focused; }
  /// Draws the ring if the control has the focus.
  void DrawRing(const Selectable& control, Painter& painter) const;

 private:
  void Update();
  /// The direction that was pressed in this frame, or zero.
  Vec2 ReadStep();
  void Step(Vec2 direction);
  void Focus(Ref<Selectable> control);
  std::vector<Ref<Selectable>> Candidates() const;

  Ref<Selectable> focused;
  bool stickPushed = false;
  float playingUntil = 0;
};
