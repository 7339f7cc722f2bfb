#pragma once

#include "platform/core/event.h"
#include "platform/math/color.h"
#include "platform/math/rect.h"
#include "platform/math/vector.h"

struct DebugLine {
  Vec3 from;
  Vec3 to;
  Color color;
  float duration;
};

/// Shapes for a development view. They have no effect on play.
namespace DebugExtensions {

/// A view that wants the lines subscribes here.
Event<DebugLine>& OnLine();

/// In the plane normal to `up`.
void DebugCircle(Vec3 center, Vec3 up, Color color, float radius, float duration = 0);
void DebugBox2D(Vec2 center, Vec2 size, Color color, float duration = 0);
/// Draws nothing: the boss abilities mark their bounds with it, and those would cover the room.
inline void DrawBounds2D(const Bounds& bounds, Color color, float duration = 0) {}

}  // namespace DebugExtensions
