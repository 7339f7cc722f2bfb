#pragma once

#include "platform/core/ref.h"
#include "platform/math/vector.h"

class SceneObject;

/// What one finger, or the mouse, is doing. Positions are screen pixels from the bottom-left corner.
struct PointerEvent {
  int pointerId = 0;
  bool secondary = false;  // the right mouse button
  Vec2 position{};
  Vec2 delta{};  // since this pointer's previous event
  Vec2 pressPosition{};
  Vec2 wheel{};  // notches; positive y is away from the player
  bool dragging = false;
  Ref<SceneObject> over;     // the front-most object under the pointer
  Ref<SceneObject> dragged;  // the object that receives this pointer's drag
};

// An object with an enabled component that implements one of these is hit anywhere in its rectangle. An event goes to
// the nearest object, from the one hit upward, that handles its kind, and there to every component that does.

/// The release goes to whoever got the press, wherever the pointer is by then.
class IPressHandler {
 public:
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}

 protected:
  ~IPressHandler() = default;
};

/// A press and a release on the same object, with no drag of another object in between.
class IClickHandler {
 public:
  virtual void OnPointerClick(const PointerEvent& event) = 0;

 protected:
  ~IClickHandler() = default;
};

class IDragHandler {
 public:
  /// A pointer went down on this object or below it, and may become a drag.
  virtual void OnGrab(const PointerEvent&) {}
  /// Whether the smallest movement is a drag, as on a slider or a stick. Otherwise a tap may wobble a little.
  virtual bool DragsAtOnce() const { return false; }
  /// Asked when a drag starts in a direction; a refusal passes the drag to the objects above.
  virtual bool AcceptsDrag(Vec2 /*direction*/) const { return true; }
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnEndDrag(const PointerEvent&) {}

 protected:
  ~IDragHandler() = default;
};

/// A drag ended over this object. Comes before the dragged object's OnEndDrag.
class IDropHandler {
 public:
  virtual void OnDrop(const PointerEvent& event) = 0;

 protected:
  ~IDropHandler() = default;
};

class IHoverHandler {
 public:
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}

 protected:
  ~IHoverHandler() = default;
};

class IWheelHandler {
 public:
  virtual void OnWheel(const PointerEvent& event) = 0;

 protected:
  ~IWheelHandler() = default;
};
