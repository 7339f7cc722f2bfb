/*
 * Computes the fills of milestone bars, compares rectangles on the screen and searches the
 * transform tree by name. The bar functions share LastReached, which needs rising milestones. They
 * settle empty lists and points beyond the last milestone first, because the steps after that read
 * the milestone following the one reached.
 */
#include "ui/framework/utils/layout_utils.h"

#include <algorithm>

#include "platform/ui/rect_transform.h"

namespace Utils {
namespace {

/// -1 when none is reached.
int LastReached(float point, const std::vector<int>& milestones) {
  // upper_bound finds the first milestone above the point, so a point equal to a milestone has
  // reached it: with {10, 20, 40}, 20 gives 1 and 5 gives -1.
  return static_cast<int>(std::ranges::upper_bound(milestones, point) - milestones.begin()) - 1;
}

/// How many stretches lie between the first milestone and a point that is before the last.
float StretchesPassed(float point, const std::vector<int>& milestones) {
  // With {10, 20, 40} and 25 points, k is 1 and the result 1 + 5 / 20 = 1.25. The next milestone
  // is above the point, so the divisor is never zero, even with repeated milestones.
  const int k = LastReached(point, milestones);
  return k + (point - milestones.at(k)) / (milestones.at(k + 1) - milestones.at(k));
}

}  // namespace

float GetAmountFull(float point, const std::vector<int>& configs) {
  if (configs.empty()) return 0;
  // The stretch from 0 to the first milestone counts as well: with {10, 20, 40}, 5 points fill 0.5
  // / 3, and 25 points fill (1 + 1.25) / 3 = 0.75.
  if (point < configs.front()) return point / configs.front() / configs.size();
  return point >= configs.back() ? 1 : (1 + StretchesPassed(point, configs)) / configs.size();
}

float GetAmountFullIgnoreFirst(float point, const std::vector<int>& configs) {
  if (configs.empty() || point < configs.front()) return 0;
  // With {10, 20, 40}, 25 points fill 1.25 / 2 = 0.625. A single milestone has returned by now
  // with 0 or 1, so size - 1 is not zero here.
  return point >= configs.back() ? 1 : StretchesPassed(point, configs) / (configs.size() - 1);
}

float GetFillAmount(int totalExp, int configLevel, const std::vector<int>& expConfigs) {
  if (totalExp < 0 || configLevel < 0 || expConfigs.empty()) return 0;
  if (totalExp >= expConfigs.back()) return 1;
  const int level = LastReached(totalExp, expConfigs);
  // The piece spans half a level on each side of its node. With {0, 100, 200} and configLevel 1,
  // 75 exp gives 0.75 - 0.5 = 0.25 and 120 exp gives 0.2 + 0.5 = 0.7.
  if (level < 0 || level < configLevel - 1) return 0;
  if (level > configLevel) return 1;

  const float gained = totalExp - expConfigs.at(level);
  const float length = expConfigs.at(level + 1) - expConfigs.at(level);
  // The first half of a node's piece fills during the second half of the level before it.
  if (level < configLevel) return std::clamp(gained / length - 0.5f, 0.f, 1.f);
  // At level 0 the divisor is the first milestone itself, which may be 0; the next line then
  // returns 0 instead of dividing.
  const float piece = level == 0 ? expConfigs.front() : length;
  return piece == 0 ? 0 : gained / piece + 0.5f;
}

void SetFillAmount(Transform& transform, float fill) { transform.SetLocalScale({std::clamp(fill, 0.f, 1.f), 1, 1}); }

float GetOverlapPercent(const RectTransform& child, const RectTransform& parent) {
  const Rect whole = child.ScreenRect();
  if (whole.IsEmpty()) return 0;
  const Rect inside = RectIntersection(whole, parent.ScreenRect());
  return inside.width * inside.height / (whole.width * whole.height) * 100;
}

Rect RectIntersection(const Rect& a, const Rect& b) {
  const Vec2 low = glm::max(a.Min(), b.Min());
  const Vec2 high = glm::min(a.Max(), b.Max());
  // Rectangles that merely touch pass this test and give a rectangle of no area at the shared
  // edge.
  return high.x < low.x || high.y < low.y ? Rect{} : Rect::FromMinMax(low, high);
}

bool IsRectTransformInside(const RectTransform& child, const RectTransform& parent) {
  const Rect bounds = parent.ScreenRect();
  // The parent's bounds are convex, so four corners inside mean that the whole child is inside,
  // even when it is rotated.
  return std::ranges::all_of(child.WorldCorners(), [&](Vec3 corner) { return bounds.Contains(Vec2(corner)); });
}

Vec2 GetSizeRectTransform(const Component& component) {
  const Ref<RectTransform> rect = component.GetComponent<RectTransform>();
  return rect ? rect->Size() : Vec2(0);
}

Ref<Transform> FindChildByRecursion(const Ref<Transform>& parent, std::string_view name) {
  if (!parent) return nullptr;
  if (const Ref<Transform> child = parent->Find(name)) return child;
  for (const Ref<Transform>& child : parent->Children()) {
    if (const Ref<Transform> found = FindChildByRecursion(child, name)) return found;
  }
  return nullptr;
}

}  // namespace Utils
