/*
 * Breaks debug shapes into line segments and raises one global event for each, so drawing is left
 * to the subscribers.
 */
#include "foundation/helpers/debug_extensions.h"

#include <array>

#include "platform/core/global.h"
#include "platform/math/geometry.h"

namespace {

constexpr int kCircleSegments = 36;

struct LineEvent : Event<DebugLine> {};

}  // namespace

Event<DebugLine>& DebugExtensions::OnLine() { return Global<LineEvent>(); }

void DebugExtensions::DebugCircle(Vec3 center, Vec3 up, Color color, float radius, float duration) {
  // Skips the trigonometry when nobody listens.
  if (!OnLine().HasHandlers()) return;
  const Vec3 spoke = Math::LookRotation(up) * Vec3(radius, 0, 0);
  // Each step turns the spoke by 10 degrees, so point 36 falls back on point 0 and closes the
  // circle.
  const auto point = [&](int index) { return center + Math::AngleAxis(360.f * index / kCircleSegments, up) * spoke; };
  for (int i = 0; i < kCircleSegments; ++i) OnLine()({point(i), point(i + 1), color, duration});
}

void DebugExtensions::DebugBox2D(Vec2 center, Vec2 size, Color color, float duration) {
  const Rect box = Rect::FromCenter(center, size);
  // The corners run around the outline, so joining neighbours draws edges and no diagonals.
  const std::array<Vec2, 4> corners = {box.PointAt({0, 1}), box.Max(), box.PointAt({1, 0}), box.Min()};
  for (size_t i = 0; i < corners.size(); ++i) {
    OnLine()({ToVec3(corners[i]), ToVec3(corners[(i + 1) % corners.size()]), color, duration});
  }
}
