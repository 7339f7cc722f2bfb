#pragma once

#include <optional>
#include <set>
#include <string>

#include "platform/input/control.h"
#include "platform/ui/pointer_events.h"
#include "platform/ui/widget.h"

/// Holds a button of the virtual gamepad for as long as a finger is on this object.
class OnScreenButton : public Widget, public IPressHandler {
 public:
  void AfterLoad();
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnDisable() override;

  /// The button that a thumb was meant for which landed right beside it, or null.
  static SceneObject* Beside(Vec2 screenPoint);

 private:
  std::string control = "<Gamepad>/buttonSouth";
  FIELDS(OnScreenButton, control)

  std::set<int> fingers;
};

/// How a stick meets the thumb. With `MoveToTouch` its base comes to wherever the thumb lands, and follows it from
/// there. Otherwise it stays, and takes a touch anywhere in its area, one that slides onto it, or only one that lands
/// on it. Players' settings store these by number.
ENUM(StickStartMode, MoveToTouch, Fixed, PanInside, StartInside)

/// The left stick of the virtual gamepad. Its rectangle is the area in which a touch is meant for it.
class OnScreenStick : public Widget, public IPressHandler, public IDragHandler {
 public:
  StickStartMode startMode = StickStartMode::MoveToTouch;
  Ref<RectTransform> base;
  Ref<RectTransform> knob;  // a child of the base
  // Both are shares of the base's radius: below the first nothing is read, from the second on all of it.
  float deadZone = 0.12f;
  float fullTilt = 0.55f;
  FIELDS(OnScreenStick, startMode, base, knob, deadZone, fullTilt)
  /// If set, a touch must also land in this rectangle.
  Ref<RectTransform> mask;

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  bool DragsAtOnce() const override { return true; }
  void OnDrag(const PointerEvent& event) override;
  void OnDisable() override { LetGo(); }

 private:
  /// From the middle of the base, in radii.
  Vec2 Tilt(Vec2 screenPoint) const;
  /// Draws the base along behind the thumb, and away from an edge of the screen that leaves it no room for a full tilt.
  void Follow(Vec2 thumb);
  void LetGo();

  std::optional<int> finger;
  bool engaged = false;
  Vec2 home;
};
