#pragma once

#include <optional>

#include "platform/draw/sprite.h"
#include "platform/ui/graphic.h"

/// A sprite in a rectangle, or while it has none, a drawn box. A sprite with a border is nine-sliced.
class Image : public Graphic {
 public:
  Sprite sprite;
  std::optional<BoxStyle> box;
  Paint paint;                 // runs down the sprite; icons are white and take their colour from it
  bool preserveAspect = true;  // of a sprite without a border
  float borderScale = 1;
  FillMethod fillMethod = FillMethod::LeftToRight;
  float fillAmount = 1;
  FIELDS(Image, sprite, box, paint, preserveAspect, borderScale, fillMethod, fillAmount)

 protected:
  void DrawContent(Painter& painter, const Rect& rect) override;

 private:
  void DrawSprite(Painter& painter, const Rect& rect) const;
};
