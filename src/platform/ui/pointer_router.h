#pragma once

#include <map>
#include <set>
#include <string>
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

  /// Whoever taps one place again and again means what lay there, and not the button of a window that has come under
  /// his finger: until he pauses, or has had time to see it, it takes no press. But he may close one window after
  /// another, and go on with the buttons that he used before a window came over them: at once if they only lead on, or
  /// else after a moment.
  bool IsHammered(Vec2 position) const;

 private:
  /// One pointer, from its press to its release.
  struct Gesture {
    PointerEvent event;
    Ref<SceneObject> origin;
    Ref<SceneObject> pressed;
    Ref<SceneObject> clickable;
    Rental window;
    double meantAt = 0;
    double lostSince = 0;
    bool dragsAtOnce = false;
  };

  /// A press that has ended, and the window that it was meant for.
  struct PastPress {
    Vec2 position{0};
    Rental window;
    double endedAt = 0;
    double meantAt = 0;    // the latest in its row that was not lost
    double lostSince = 0;  // the first in its row of those that were, if it was lost too
  };

  /// What has been pressed in a window.
  struct Use {
    Rental window;
    std::set<std::string> controls;
  };

  void Route();
  void Press(int id, Vec2 position);
  void Move(Gesture& gesture, Vec2 position);
  void TryBeginDrag(Gesture& gesture);
  void Release(Gesture gesture, bool cancelled);
  void RouteMouse();
  const PastPress* LastPressAt(Vec2 position) const;

  std::map<int, Gesture> gestures;
  std::vector<PastPress> pastPresses;  // of the last moment
  std::map<int, Use> uses;             // by the window's id
  std::string lastUsed;
  Ref<SceneObject> hovered;
};
