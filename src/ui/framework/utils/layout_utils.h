#pragma once

#include <string_view>
#include <vector>

#include "platform/math/rect.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/transform.h"

class RectTransform;

namespace Utils {

// Milestone bars give each milestone an equal stretch. `configs` are the milestones' points, rising.

/// The fill of a bar that starts at 0 points.
float GetAmountFull(float point, const std::vector<int>& configs);
/// The fill of a bar that starts at its first milestone.
float GetAmountFullIgnoreFirst(float point, const std::vector<int>& configs);
/// The fill of the piece of a pass's bar in whose middle the node of `configLevel` sits. It may exceed 1.
float GetFillAmount(int totalExp, int configLevel, const std::vector<int>& expConfigs);
/// Fills a bar by scaling it.
void SetFillAmount(Transform& transform, float fill);

/// How much of the child lies inside the parent, from 0 to 100.
float GetOverlapPercent(const RectTransform& child, const RectTransform& parent);
/// All zero for rectangles that are apart.
Rect RectIntersection(const Rect& a, const Rect& b);
bool IsRectTransformInside(const RectTransform& child, const RectTransform& parent);
/// Zero for an object without a rectangle.
Vec2 GetSizeRectTransform(const Component& component);

/// At each level, the children come before what lies below them.
Ref<Transform> FindChildByRecursion(const Ref<Transform>& parent, std::string_view name);
inline LayerMask AddLayer(LayerMask mask, int layer) { return mask | LayerMask::Of(layer); }
inline void SetActive(const Ref<Component>& component, bool active) { component->Owner().SetActive(active); }

}  // namespace Utils
