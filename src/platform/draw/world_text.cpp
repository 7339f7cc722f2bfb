/*
 * Draws a text in the world from a cached layout, which is made again only when the text, the
 * width or the style has changed.
 */
#include "platform/draw/world_text.h"

#include "platform/assets/string_tables.h"
#include "platform/core/global.h"

REGISTER_COMPONENT(WorldText)

const TextLayout& WorldText::Layout() {
  if (text != laidOutText || width != laidOutWidth || style != layout.Style()) {
    layout = TextLayout(Global<StringTables>().WithDecimalMark(text), style, {width, TextLayout::kUnbounded});
    laidOutText = text;
    laidOutWidth = width;
  }
  return layout;
}

void WorldText::Draw(Painter& painter) { painter.DrawText(Layout(), Rect{}); }
