#pragma once

#include <string>

#include "platform/draw/drawable.h"
#include "platform/draw/text_layout.h"

/// Outlined text in the world: a damage number, a price, a name. Its style's lengths are world units.
class WorldText : public Drawable {
 public:
  WorldText() { sortingLayer = SortingLayer::Hud; }

  std::string text;
  TextStyle style{.font = "title", .size = 1.1f, .outlineWidth = 0.13f};
  float width = TextLayout::kUnbounded;  // at which it wraps
  FIELDS(WorldText, text, style, width)

  Vec2 Size() { return Layout().Size(); }

  void Draw(Painter& painter) override;

 private:
  const TextLayout& Layout();

  TextLayout layout;
  std::string laidOutText;
  float laidOutWidth = 0;
};
