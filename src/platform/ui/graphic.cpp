#include "platform/ui/graphic.h"

void Graphic::Draw(Painter& painter) {
  if (color.a <= 0) return;
  const auto saved = painter.Save();
  painter.Tint(color);
  painter.state.blend = blend;
  material.ApplyTo(painter);
  DrawContent(painter, LocalRect());
}

REGISTER_COMPONENT(Graphic)
