#pragma once

#include <optional>

#include "platform/draw/drawable.h"
#include "platform/draw/sprite.h"

/// A sprite in the world.
class SpriteRenderer : public Drawable {
 public:
  NESTED_ENUM(Mode, Stretched, Sliced, Tiled)

  Sprite sprite;
  std::optional<Vec2> size;  // in world units, around the sprite's pivot; the sprite's own when not given
  Mode mode = Mode::Stretched;
  bool flipX = false;
  bool flipY = false;
  FillMethod fillMethod = FillMethod::LeftToRight;
  float fillAmount = 1;  // of a stretched sprite
  FIELDS(SpriteRenderer, sprite, size, mode, flipX, flipY, fillMethod, fillAmount)

  /// What it covers in its object's space, before flipping.
  Rect LocalBounds() const;

  void Draw(Painter& painter) override;
};

/// A rounded box in the world: a health bar, a marker.
class BoxRenderer : public Drawable {
 public:
  BoxStyle box;
  Vec2 size{1, 1};
  Vec2 pivot{0.5f, 0.5f};
  FillMethod fillMethod = FillMethod::LeftToRight;
  float fillAmount = 1;
  FIELDS(BoxRenderer, box, size, pivot, fillMethod, fillAmount)

  void Draw(Painter& painter) override;
};
