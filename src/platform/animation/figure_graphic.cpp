/*
 * Shows a figure in the UI: binding sets it up, enabling starts its clips, disabling suspends it,
 * and drawing fits it to the rectangle.
 */
#include "platform/animation/figure_graphic.h"

REGISTER_COMPONENT(FigureGraphic)

void FigureGraphic::OnBind() {
  Graphic::OnBind();
  SetUpFigure(*this);
}

void FigureGraphic::OnEnable() {
  Graphic::OnEnable();
  RunFigure(*this);
}

void FigureGraphic::OnDisable() {
  Graphic::OnDisable();
  figure.Suspend();
}

Affine FigureGraphic::FigureToLocal() const {
  const Rect rect = LocalRect();
  const float height = figure.RestBounds().YMax();
  // In a rectangle 300 high, a figure 2 units tall is drawn at 150. Without any height to go by,
  // the size is 1.
  const float size = unitSize > 0 ? unitSize : height > 0 ? rect.height / height : 1;
  return Affine::Of(rect.PointAt({0.5f, 0}), 0, Vec2(size));
}

void FigureGraphic::DrawContent(Painter& painter, const Rect&) {
  if (!figure.IsReadyToDraw()) return;
  const auto saved = painter.Save();
  painter.Apply(FigureToLocal());
  figure.Draw(painter);
}
