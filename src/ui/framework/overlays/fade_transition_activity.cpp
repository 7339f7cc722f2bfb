/*
 * Fades one overlay image by changing its alpha each frame. Trigger activates the overlay's object
 * and Release deactivates it after fading, so Trigger comes first.
 */
#include "ui/framework/overlays/fade_transition_activity.h"

#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/ui/image.h"

Task<> FadeTransitionActivity::FadeIn() {
  while (blackOverlay->color.a < 1) {
    // A fadeInTime of zero covers in one step, avoiding a division by zero.
    const float step = fadeInTime > 0 ? Clock::DeltaTime() / fadeInTime : 1;
    blackOverlay->color.a = std::min(1.f, blackOverlay->color.a + step);
    co_await NextFrame(DestroyToken());
  }
}

Task<> FadeTransitionActivity::Trigger(Color color, float fadeInDuration) {
  blackOverlay->Owner().SetActive(true);
  blackOverlay->color = color;
  return Fade(0, 1, fadeInDuration);
}

Task<> FadeTransitionActivity::Release(float fadeOutDuration) {
  co_await Fade(1, 0, fadeOutDuration);
  blackOverlay->Owner().SetActive(false);
}

Task<> FadeTransitionActivity::Fade(float from, float to, float duration) {
  for (float elapsed = 0; elapsed < duration; elapsed += Clock::UnscaledDeltaTime()) {
    blackOverlay->color.a = std::lerp(from, to, elapsed / duration);
    co_await NextFrame(DestroyToken());
  }
  // The loop stops short of the end value, and a zero duration skips it altogether.
  blackOverlay->color.a = to;
}

REGISTER_COMPONENT(FadeTransitionActivity)
