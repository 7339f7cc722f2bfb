#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/scene/scene_object.h"

/// Marks where the ring starts in a window: see docs/windows.md. A plain one is for what leads on, and what nobody
/// regrets having pressed: it spends and deletes nothing, and never leaves the game.
class FirstChoice : public Component {
 public:
  /// That of the control. Null also while its sign does not show.
  static const FirstChoice* Of(const SceneObject& control);

  bool isWayOut = false;   // a close or back button
  Ref<SceneObject> tapAt;  // for a veil whose middle is covered: something that lies where it is not
  bool isHeld = false;     // the key presses it for as long as it is down
  Ref<SceneObject> sign;   // it counts only while this shows, as a red dot
  bool isPaid = false;     // costs something, so the ring waits for the player
  bool isGoal = false;     // what its page is for, so a press brings the ring there although it `isPaid`
  FIELDS(FirstChoice, isWayOut, tapAt, isHeld, sign, isPaid, isGoal)
};
