#include "platform/draw/world_text.h"

REGISTER_COMPONENT(WorldText)

const TextLayout& WorldText::Layout() {
  if (text != laidOutText || width != laidOutWidth || style != layout.Style()) {
    layout = TextLayout(text, style, {width, TextLayout::kUnbounded});
    laidOutText = text;
    laidOutWidth = width;
  }
  return layout;
}

void WorldText::Draw(Painter& painter) { painter.DrawText(Layout(), Rect{}); }
