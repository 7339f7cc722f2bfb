/*
 * Puts sprites and rounded boxes into the world as components, each turning its settings into a
 * rectangle around its pivot for the painter.
 */
#include "platform/draw/sprite_renderer.h"

#include "platform/draw/svg.h"

REGISTER_COMPONENT(SpriteRenderer)
REGISTER_COMPONENT(BoxRenderer)

Rect SpriteRenderer::LocalBounds() const {
  const Rect own = sprite.WorldBounds();
  if (!size || own.IsEmpty()) return own;
  // Both corners scale about the pivot at zero, which therefore stays put: a sprite from -1 to 3
  // with a size of 8 covers -2 to 6.
  const Vec2 scale = *size / own.Size();
  return Rect::FromMinMax(own.Min() * scale, own.Max() * scale);
}

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite || sprite.Picture()->IsBeingMeasured()) return;
  if (flipX || flipY) painter.Apply(Affine::Scaling({flipX ? -1 : 1, flipY ? -1 : 1}));
  switch (mode) {
    case Mode::Stretched:
      return painter.DrawFilled(sprite, LocalBounds(), fillMethod, fillAmount);
    case Mode::Sliced:
      return painter.DrawSliced(sprite, LocalBounds(), 1 / sprite.PixelsPerUnit());
    case Mode::Tiled:
      return painter.DrawTiled(sprite, LocalBounds(), sprite.WorldBounds().Size());
  }
}

void BoxRenderer::Draw(Painter& painter) {
  painter.DrawFilledBox(Rect::FromMinMax(-pivot * size, (1.0f - pivot) * size), box, fillMethod, fillAmount);
}
