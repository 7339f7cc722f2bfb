/*
 * Covers the view in concentric rings around the object, clear inside the radius that the material
 * gives and dark beyond the soft edge.
 */
#include "platform/draw/darkness_mask.h"

REGISTER_COMPONENT(DarknessMask)

DarknessMask::DarknessMask() {
  sortingLayer = SortingLayer::Darkness;
  color = Color::FromRgb(0x05040c).WithAlpha(0.97f);
}

// A "_MaskScale" of 0.1 clears 5 units.
float DarknessMask::Radius() const { return std::max(material.GetFloat("_MaskScale") / 0.02f, 0.0f); }

void DarknessMask::Draw(Painter& painter) {
  const Rect view = painter.VisibleRect();
  const float dark = Radius() + softEdge;
  // No corner of the view is further from the origin than this, so the outer ring covers them all.
  const float beyondTheView = 1.1f * glm::length(glm::max(glm::abs(view.Min()), glm::abs(view.Max())));
  const RingStop stops[] = {{std::max(beyondTheView, dark), Color::kWhite},
                            {dark, Color::kWhite},
                            {Radius() + softEdge * 0.5f, Color::kWhite.WithAlpha(0.65f)},
                            {Radius(), Color::kClear}};
  painter.FillRings({0, 0}, stops);
}
