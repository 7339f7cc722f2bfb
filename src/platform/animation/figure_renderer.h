#pragma once

#include "platform/animation/figure_holder.h"
#include "platform/draw/drawable.h"

/// A figure in the world, standing on its object's origin.
class FigureRenderer : public Drawable, public FigureHolder {
 public:
  FigureRenderer() { sortingLayer = SortingLayer::Units; }

  void OnBind() override { SetUpFigure(*this); }
  void OnEnable() override;
  void OnDisable() override;
  void Draw(Painter& painter) override;

 private:
  FIELDS(FigureRenderer, rig, skins, play, timeScale, flip, unscaledTime, stage)
};
