#pragma once

#include "platform/math/color.h"
#include "platform/navigation/window.h"

class Image;

/// A plain cover over the battle while it prepares a level.
class FadeTransitionActivity : public ActivityWindow {
 public:
  /// From its present opacity, on game time.
  Task<> FadeIn();
  /// From nothing to an opaque colour, and back, on unscaled time.
  Task<> Trigger(Color color, float fadeInDuration);
  Task<> Release(float fadeOutDuration);

 private:
  Task<> Fade(float from, float to, float duration);

  Ref<Image> blackOverlay;
  float fadeInTime = 0.5f;
  FIELDS(FadeTransitionActivity, blackOverlay, fadeInTime)
};
