#pragma once

#include "platform/animation/figure_holder.h"
#include "platform/ui/graphic.h"

/// A figure in the UI. It stands on the middle of its rectangle's lower edge, and moves while the game is paused.
class FigureGraphic : public Graphic, public FigureHolder {
 public:
  FigureGraphic() { unscaledTime = true; }

  void OnBind() override;
  void OnEnable() override;
  void OnDisable() override;
  Affine FigureToLocal() const override;

  float unitSize = 0;  // canvas units to one of the figure's; at 0 the figure is as tall as the rectangle

 private:
  void DrawContent(Painter& painter, const Rect& rect) override;

  FIELDS(FigureGraphic, rig, skins, play, timeScale, flip, unscaledTime, stage, unitSize)
};
