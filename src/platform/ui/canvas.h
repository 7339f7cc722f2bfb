#pragma once

#include <optional>
#include <vector>

#include "platform/ui/widget.h"

/// The root of a UI tree. It covers the screen and scales the tree so that 1920 x 1080 units always fit, with room to
/// spare on one axis. Inside another canvas it keeps its own rectangle, and only lifts its tree to `sortingOrder`,
/// out of the masks above it.
class Canvas : public Widget {
 public:
  static constexpr Vec2 kReferenceSize{1920, 1080};

  int sortingOrder = 0;        // higher is in front; among equals, what was enabled later
  std::optional<float> match;  // 0 fits the width alone and 1 the height alone
  bool receivesInput = true;
  FIELDS(Canvas, sortingOrder, match, receivesInput)

  /// The enabled canvases, from back to front.
  static std::vector<Canvas*> All();
  /// The outermost canvas on or above `object`, or null.
  static Canvas* RootOf(const SceneObject& object);
  /// What holds `object` and lies directly on one of the outermost canvases, or has a canvas of its own, as a list that
  /// has dropped down.
  static SceneObject& WindowOf(SceneObject& object);

  /// Screen pixels to one unit.
  float ScaleFactor() const;
  Rect PixelRect() const { return GetRectTransform().ScreenRect(); }

  void FitScreen();
  void DrawTree(Painter& painter);

  void OnEnable() override;
  void OnDisable() override;
};
