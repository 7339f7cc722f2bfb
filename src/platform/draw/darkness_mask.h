#pragma once

#include "platform/draw/drawable.h"

/// Darkens the whole view except for a circle around its object. Two parameters of its material drive it:
/// "_MainTexAlpha" is the opacity, and "_MaskScale" the clear radius at 0.02 to a unit.
class DarknessMask : public Drawable {
 public:
  DarknessMask();

  float softEdge = 3;  // units over which the dark closes in, beyond the clear circle
  FIELDS(DarknessMask, softEdge)

  float Radius() const;

  void Draw(Painter& painter) override;
};
