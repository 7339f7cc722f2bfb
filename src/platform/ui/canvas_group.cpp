/*
 * Applies the fade of a group and the clip of a mask while drawing, and works out for other
 * callers what nested groups add up to.
 */
#include "platform/ui/canvas_group.h"

#include "platform/draw/painter.h"

// Multiplies from the top down: a group at 0.5 inside another at 0.5 gives 0.25.
float CanvasGroup::AlphaOf(const SceneObject& object) {
  float alpha = UiTree::Parent(object) ? AlphaOf(*UiTree::Parent(object)) : 1;
  UiTree::ForEach<CanvasGroup>(object, [&](const CanvasGroup& group) { alpha *= Math::Clamp01(group.alpha); });
  return alpha;
}

// One group that is switched off is enough; a group further down cannot switch input on again.
bool CanvasGroup::AllowsInteraction(const SceneObject& object) {
  bool allows = !UiTree::Parent(object) || AllowsInteraction(*UiTree::Parent(object));
  UiTree::ForEach<CanvasGroup>(object, [&](const CanvasGroup& group) { allows &= group.interactable; });
  return allows;
}

void CanvasGroup::Affect(Painter& painter) { painter.Tint(Color::kWhite.WithAlpha(Math::Clamp01(alpha))); }

void RectMask::Affect(Painter& painter) { painter.Clip(LocalRect()); }

REGISTER_COMPONENT(CanvasGroup)
REGISTER_COMPONENT(RectMask)
