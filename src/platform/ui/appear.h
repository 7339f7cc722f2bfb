#pragma once

#include "platform/tween/ease.h"
#include "platform/ui/widget.h"

/// Fades, grows or slides its object in each time it is shown. It is only drawn: layout and taps see the object at
/// rest.
class Appear : public Widget {
 public:
  float delay = 0;
  float seconds = 0.25f;
  float scale = 0.85f;  // that it starts at
  Vec2 from{0};         // where it starts, from its place
  Ease ease = Ease::OutBack;
  FIELDS(Appear, delay, seconds, scale, from, ease)

  void Restart(float newDelay);
  /// Shows it at rest.
  void Finish() { shownAt = -Math::kInfinity; }

  void OnEnable() override;
  void Affect(Painter& painter) override;

 private:
  double shownAt = 0;
};
