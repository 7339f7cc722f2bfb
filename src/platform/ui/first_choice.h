#pragma once

#include "platform/scene/component.h"
#include "platform/scene/scene_object.h"

/// Marks where the ring starts in a window: on what leads on, and what nobody regrets having pressed. It never deletes
/// anything or leaves the game, and spends nothing. Without a mark it is the open tab, or else the way out, or else
/// nothing until the player steers: then it is what `isPaid`, as a price is, or else the largest control. Where nothing
/// is paid, a press brings the ring there too.
class FirstChoice : public Component {
 public:
  bool isWayOut = false;   // a close or back button
  Ref<SceneObject> tapAt;  // for a veil whose middle is covered: something that lies where it is not
  bool isHeld = false;     // the key presses it for as long as it is down
  Ref<SceneObject> sign;   // it counts only while this shows, as a red dot
  bool isPaid = false;     // costs something, so the ring waits for the player
  bool isGoal = false;     // what its page is for, so a press brings the ring there although it `isPaid`
  FIELDS(FirstChoice, isWayOut, tapAt, isHeld, sign, isPaid, isGoal)
};
