#pragma once

#include "platform/data/fields.h"
#include "platform/ui/widget.h"

/// A flash, a ripple or a throb. It plays from the start each time its object is shown, also in a pause, and is only
/// drawn: layout and taps see the object at rest.
class UIFlourish : public Widget {
 public:
  void OnEnable() override;
  void Affect(Painter& painter) override;

 private:
  float seconds = 0.35f;
  // Each is a start and an end.
  Vec2 scale{1, 1.5f};
  Vec2 alpha{1, 0};
  bool throbs = false;  // back and forth for ever
  FIELDS(UIFlourish, seconds, scale, alpha, throbs)

  double shownAt = 0;
};

/// Starts the effect on this object over.
inline void RestartEffect(SceneObject& effect) {
  effect.SetActive(false);
  effect.SetActive(true);
}
