/*
 * Draws a timed change of scale and opacity from the unscaled clock.
 */
#include "ui/battle/flourish.h"

#include <cmath>

#include "platform/core/clock.h"
#include "platform/draw/painter.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(UIFlourish)

void UIFlourish::OnEnable() {
  Widget::OnEnable();
  shownAt = Clock::UnscaledTime();
}

void UIFlourish::Affect(Painter& painter) {
  const float phase = (Clock::UnscaledTime() - shownAt) / seconds;
  // A single play stops at its end value; halfway, the share is about 0.71, so the default scale
  // is 1.35. A throb returns to its start after twice `seconds`.
  const float share = throbs ? (1 - std::cos(phase * Math::kPi)) / 2 : std::sin(std::min(phase, 1.0f) * Math::kPi / 2);
  painter.Tint(Color::kWhite.WithAlpha(std::lerp(alpha.x, alpha.y, share)));
  ScaleAboutCenter(painter, std::lerp(scale.x, scale.y, share));
}
