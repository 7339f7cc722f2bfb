#include "platform/ui/next_control.h"

#include <algorithm>

#include "platform/math/geometry.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/selectable.h"

namespace {

constexpr float kSidewaysCost = 2.5f;
constexpr float kOffCenterCost = 0.1f;
constexpr float kOutOfLineCost = 1e5f;
constexpr float kLeastSlope = 0.5f;  // of what is out of line: a step to the left does not lead far up

/// What a step in the direction costs, from one rectangle to another: infinite if it does not lead there.
float CostOfStep(const Rect& from, const Rect& to, Vec2 direction, float leastSlope) {
  const Axis along = direction.x != 0 ? kAxisX : kAxisY, across = along == kAxisX ? kAxisY : kAxisX;
  const Vec2 offset = to.Center() - from.Center();
  if (glm::dot(offset, direction) < 1) return Math::kInfinity;
  const Vec2 gap = glm::max(to.Min() - from.Max(), from.Min() - to.Max());
  const float cost = std::max(gap[along], 0.f) + kSidewaysCost * std::max(gap[across], 0.f) +
                     kOffCenterCost * std::abs(offset[across]);
  // What lies in line, by half at least, comes before all that does not.
  const bool isInLine = -gap[across] >= 0.5f * std::min(from.Size()[across], to.Size()[across]);
  if (isInLine) return cost;
  return glm::dot(offset, direction) < leastSlope * std::abs(offset[across]) ? Math::kInfinity : cost + kOutOfLineCost;
}

/// Whether a step up or down to `next` would skip the row of `between`, in which nothing lies in line.
bool IsSkipped(const Rect& from, const Rect& between, const Rect& next, Vec2 direction) {
  const auto gap = [&](const Rect& near, const Rect& far) {
    return direction.y > 0 ? far.Min().y - near.Max().y : near.Min().y - far.Max().y;
  };
  const float aside = std::max(between.Min().x - from.Max().x, from.Min().x - between.Max().x);
  return direction.y != 0 && aside < std::max(from.width, between.width) && gap(from, between) >= 0 &&
         gap(between, next) >= 0;
}

}  // namespace

Ref<Selectable> NextControl(const Selectable& from, const std::vector<Ref<Selectable>>& controls, Vec2 direction,
                            const ScrollView* within) {
  const auto rectOf = [](const Selectable& control) { return control.GetRectTransform().ScreenRect(); };
  const Rect start = rectOf(from);
  const auto find = [&](const auto& counts, float leastSlope = kLeastSlope) {
    Ref<Selectable> best;
    float leastCost = Math::kInfinity;
    for (const Ref<Selectable>& control : controls) {
      if (within && !control->GetTransform().IsChildOf(within->GetTransform())) continue;
      if (!control->feedback) continue;  // A veil would hide the ring.
      const float cost = CostOfStep(start, rectOf(*control), direction, leastSlope);
      if (cost >= leastCost || !counts(*control)) continue;
      best = control;
      leastCost = cost;
    }
    return best;
  };
  const Ref<Selectable> next = find([](const Selectable&) { return true; });
  if (!next && !within && direction.y < 0) {
    // From the end of a row, the buttons below it may lie far aside.
    return find([&](const Selectable& control) { return rectOf(control).Max().y <= start.Min().y; }, 0);
  }
  if (!next) return next;
  const Ref<Selectable> skipped =
      find([&](const Selectable& control) { return IsSkipped(start, rectOf(control), rectOf(*next), direction); });
  return skipped ? skipped : next;
}
