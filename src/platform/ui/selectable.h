#pragma once

#include "platform/ui/pointer_events.h"
#include "platform/ui/widget.h"

/// A control. It dips while it is pressed, lights up under the mouse and turns grey when it is switched off; all of
/// that is only drawn, so the object's transform stays free for animations. A press selects it.
class Selectable : public Widget, public IPressHandler, public IHoverHandler {
 public:
  bool interactable = true;
  bool feedback = true;  // off for a veil that is tapped to close a window
  float pressedScale = 0.95f;
  FIELDS(Selectable, interactable, feedback, pressedScale)

  /// Its own flag and those of the groups above it.
  bool IsInteractable() const;

  /// The one control that has the keyboard, or null.
  static Selectable* Selected();
  static void ClearSelection();
  void Select();
  bool IsSelected() const { return Selected() == this; }
  virtual void OnSelect() {}
  virtual void OnDeselect() {}

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent&) override { hover.Aim(1); }
  void OnPointerExit(const PointerEvent&) override { hover.Aim(0); }
  void Affect(Painter& painter) override;
  void DrawOver(Painter& painter) override;
  void OnDisable() override;

 private:
  /// A value on its way to a target. It is read from the clock, so a control at rest needs no update.
  struct Glide {
    float Value() const;
    void Aim(float target);

    float from = 0;
    float to = 0;
    double start = 0;
  };

  Glide press;
  Glide hover;
};
