#pragma once

#include "platform/draw/material.h"
#include "platform/draw/painter.h"
#include "platform/ui/widget.h"

/// A widget that shows something in its rectangle: an image, a text, a figure.
class Graphic : public Widget {
 public:
  Color color;  // tints this graphic, and not the objects below it
  Blend blend = Blend::Normal;
  Material material;
  bool raycastTarget = false;  // stops pointers, as panels and veils do
  FIELDS(Graphic, color, blend, material, raycastTarget)

  void Draw(Painter& painter) final;
  bool StopsPointer() const override { return raycastTarget; }

 protected:
  /// The painter is in the object's own space, and has the colour, blend and material.
  virtual void DrawContent(Painter& painter, const Rect& rect) = 0;
};
