#pragma once

#include "platform/ui/widget.h"

/// Fades an object and all below it, and switches their input off.
class CanvasGroup : public Widget {
 public:
  float alpha = 1;
  bool interactable = true;    // when off, controls still stop pointers but do nothing
  bool blocksRaycasts = true;  // when off, pointers pass through
  FIELDS(CanvasGroup, alpha, interactable, blocksRaycasts)

  /// What the groups on and above an object come to.
  static float AlphaOf(const SceneObject& object);
  static bool AllowsInteraction(const SceneObject& object);

  void Affect(Painter& painter) override;
  bool LetsPointerIn(Vec2) const override { return blocksRaycasts; }
};

/// Cuts off what lies outside its rectangle, for drawing and for pointers.
class RectMask : public Widget {
 public:
  void Affect(Painter& painter) override;
  bool LetsPointerIn(Vec2 localPoint) const override { return LocalRect().Contains(localPoint); }
};
