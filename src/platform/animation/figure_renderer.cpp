#include "platform/animation/figure_renderer.h"

REGISTER_COMPONENT(FigureRenderer)

void FigureRenderer::OnEnable() {
  Drawable::OnEnable();
  RunFigure(*this);
}

void FigureRenderer::OnDisable() {
  Drawable::OnDisable();
  figure.Suspend();
}

void FigureRenderer::Draw(Painter& painter) {
  if (!figure.IsReadyToDraw()) return;
  // Generous, since clips swing and leap out of the rest pose; it only spares the posing of what is far off screen.
  const Rect rest = figure.RestBounds();
  if (painter.IsVisible(rest.Expanded(2 * std::max(rest.width, rest.height)))) figure.Draw(painter);
}
