/*
 * Maps a share of time to a share of change. Eased settles the ends, Step and Linear itself, then
 * derives the Out and InOut forms from the In curves in EaseIn by mirroring and halving.
 */
#include "platform/tween/ease.h"

#include "platform/math/scalar.h"

namespace {

float Bounce(float t) {
  // Since 7.5625 is 2.75 squared, neighbouring arcs meet at 1: at t = 2 / 2.75 the second gives
  // 0.5 * 0.5 + 0.75 and the third 0.25 * 0.25 + 0.9375.
  const auto arc = [t](float top, float height) { return 7.5625f * (t - top / 2.75f) * (t - top / 2.75f) + height; };
  if (t < 1 / 2.75f) return arc(0, 0);
  if (t < 2 / 2.75f) return arc(1.5f, 0.75f);
  return t < 2.5f / 2.75f ? arc(2.25f, 0.9375f) : arc(2.625f, 0.984375f);
}

float EaseIn(Ease ease, float t) {
  constexpr float kPullBack = 1.70158f;  // goes a tenth of the way in the wrong direction
  switch (ease) {
    case Ease::InSine:
      return 1 - std::cos(t * Math::kPi / 2);
    case Ease::InQuad:
      return t * t;
    case Ease::InCubic:
      return t * t * t;
    case Ease::InQuart:
      return t * t * t * t;
    case Ease::InQuint:
      return t * t * t * t * t;
    case Ease::InExpo:
      // This is still about 0.001 at t = 0; Eased returns the exact 0 there.
      return std::exp2(10 * (t - 1));
    case Ease::InCirc:
      return 1 - std::sqrt(1 - t * t);
    case Ease::InElastic:
      return std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * Math::kPi / 0.3f);
    case Ease::InBack:
      return t * t * ((kPullBack + 1) * t - kPullBack);
    case Ease::InBounce:
      return 1 - Bounce(1 - t);
    default:
      return t;
  }
}

}  // namespace

float Eased(Ease ease, float t) {
  if (t >= 1) return 1;
  if (t <= 0 || ease == Ease::Step) return 0;
  if (ease == Ease::Linear) return t;
  // The rest come in threes: a curve, its mirror image, and the two joined.
  const int form = (static_cast<int>(ease) - static_cast<int>(Ease::InSine)) % 3;
  // Depends on the declared order of the enum: OutQuad lies 4 after InSine, so its form is 1 and
  // its curve InQuad.
  const auto in = static_cast<Ease>(static_cast<int>(ease) - form);
  if (form == 0) return EaseIn(in, t);
  if (form == 1) return 1 - EaseIn(in, 1 - t);
  return t < 0.5f ? EaseIn(in, 2 * t) / 2 : 1 - EaseIn(in, 2 - 2 * t) / 2;
}
