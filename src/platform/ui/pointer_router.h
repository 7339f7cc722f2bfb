#pragma once

#include <map>
#include <vector>

#include "platform/core/object.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/pointer_events.h"

/// Turns fingers and the mouse into the events of pointer_events.h. The first canvas starts it.
class PointerRouter : public Object {
 public:
  PointerRouter();

  /// The object that a pointer at this screen position lands on, or null.
  static SceneObject* HitTest(Vec2 position);
  /// Every object under the position that stops pointers, from front to back.
  static std::vector<SceneObject*> HitTestAll(Vec2 position);

  /// Whether a press there would act on what lies under it.
  static bool TakesPress(Vec2 position);
  /// False while that still waits for something of its own: see `IPressDelay`.
  static bool IsReady(Vec2 position);

  /// A key presses what lies there, in the next frame. If that has closed by then, the press hits nothing.
  void PressByKey(Vec2 position);

 private:
  /// One pointer, from its press to its release.
  struct Gesture {
    PointerEvent event;
    Ref<SceneObject> origin;
    Ref<SceneObject> pressed;
    Ref<SceneObject> clickable;
    bool dragsAtOnce = false;
  };

  void Route();
  void Press(int id, Vec2 position);
  void Move(Gesture& gesture, Vec2 position);
  void TryBeginDrag(Gesture& gesture);
  void Release(Gesture gesture, bool cancelled);
  void RouteMouse();

  std::map<int, Gesture> gestures;
  Ref<SceneObject> hovered;
  Ref<SceneObject> pressedByKey;
};
