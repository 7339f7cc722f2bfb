/*
 * Draws a sprite, or a box when there is no sprite, as far as `fillAmount` says. Straight fills of
 * boxes and bordered sprites shorten the rectangle. Partial radial fills, and partial fills of
 * plain sprites, are left to the painter.
 */
#include "platform/ui/image.h"

namespace {

bool IsRadial(FillMethod method) { return method == FillMethod::Clockwise || method == FillMethod::CounterClockwise; }

/// What a straight fill has covered.
Rect FilledPart(const Rect& rect, FillMethod method, float amount) {
  // RightToLeft at 0.25 starts from x 0.75 and so keeps the right quarter. Radial methods match
  // none of these and get the whole rectangle.
  Vec2 from(0), to(1);
  if (method == FillMethod::LeftToRight) to.x = amount;
  if (method == FillMethod::RightToLeft) from.x = 1 - amount;
  if (method == FillMethod::BottomToTop) to.y = amount;
  if (method == FillMethod::TopToBottom) from.y = 1 - amount;
  return Rect::FromMinMax(rect.PointAt(from), rect.PointAt(to));
}

}  // namespace

void Image::DrawContent(Painter& painter, const Rect& rect) {
  // The negated test also turns away a fill that is not a number. The glow reaches past the
  // rectangle, so a box just off the screen may still show.
  if (!(fillAmount > 0) || rect.IsEmpty() || !painter.IsVisible(rect.Expanded(box ? box->glowWidth : 0))) return;
  if (sprite) return DrawSprite(painter, rect);
  if (!box) return;
  // A bar's fill gets shorter rather than being cut, so that its end stays round.
  if (fillAmount < 1 && IsRadial(fillMethod)) return painter.DrawFilledBox(rect, *box, fillMethod, fillAmount);
  painter.DrawBox(FilledPart(rect, fillMethod, Math::Clamp01(fillAmount)), *box);
}

void Image::DrawSprite(Painter& painter, const Rect& rect) const {
  const float amount = Math::Clamp01(fillAmount);
  const bool sliced = sprite.Border() != Vec2(0);
  if (sliced && !(IsRadial(fillMethod) && amount < 1)) {
    return painter.DrawSliced(sprite, FilledPart(rect, fillMethod, amount), borderScale, paint);
  }
  const Vec2 room = rect.Size() / sprite.Size();
  // A 100 x 50 sprite in 200 x 200 has room for 2 and 4 times its size; the smaller makes it 200 x
  // 100, centred.
  const Rect area =
      preserveAspect && !sliced ? Rect::FromCenter(rect.Center(), sprite.Size() * std::min(room.x, room.y)) : rect;
  if (amount < 1) return painter.DrawFilled(sprite, area, fillMethod, amount, paint);
  painter.DrawSprite(sprite, area, paint);
}

REGISTER_COMPONENT(Image)
