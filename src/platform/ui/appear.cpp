/*
 * Draws the entrance from the unscaled time since the object was shown, and leaves the painter
 * alone once it is over.
 */
#include "platform/ui/appear.h"

#include "platform/core/clock.h"
#include "platform/draw/painter.h"

void Appear::Restart(float newDelay) {
  delay = newDelay;
  OnEnable();
}

void Appear::OnEnable() { shownAt = Clock::UnscaledTime(); }

void Appear::Affect(Painter& painter) {
  // Negative during the delay. After Finish() it is infinite, so the next line returns.
  const float elapsed = Clock::UnscaledTime() - shownAt - delay;
  if (elapsed >= seconds) return;
  const float time = Math::InverseLerp(0, seconds, elapsed);
  const float progress = Eased(ease, time);
  painter.Tint(Color::kWhite.WithAlpha(Eased(Ease::OutCubic, time)));
  painter.Apply(Affine::Translation(from * (1 - progress)));
  // Unclamped, so an ease that overshoots grows it past full size for a moment.
  ScaleAboutCenter(painter, Math::LerpUnclamped(scale, 1, progress));
}

REGISTER_COMPONENT(Appear)
