/*
 * Looks up the object's rect transform on first use, and scales drawing about the rectangle's
 * center.
 */
#include "platform/ui/widget.h"

#include "platform/draw/painter.h"

RectTransform& Widget::GetRectTransform() const {
  if (!rectTransform) rectTransform = RectTransform::Of(Owner());
  return *rectTransform;
}

void Widget::ScaleAboutCenter(Painter& painter, float scale) const {
  // The shift keeps the center fixed: with a center of 10 and a scale of 2 it is -10, and 2 * 10 -
  // 10 is 10 again.
  painter.Apply(Affine::Of(LocalRect().Center() * (1 - scale), 0, Vec2(scale)));
}
