#pragma once

#include <optional>

#include "foundation/layers.h"
#include "platform/math/rect.h"
#include "platform/physics/physics_2d.h"

struct RoomProbeOptions {
  LayerMask walls = Layers::WallMask;
  float reach = 500;
  std::optional<float> floorReach;  // if it differs
};

/// What four rays from one point meet. Every measurement of a room starts from this, and makes its own box of it.
struct RoomProbe {
  static RoomProbe From(Vec2 origin, const RoomProbeOptions& options = {});

  /// The first whole step in that direction that has no ground within `reach` below it.
  static Vec3 EdgeOfGround(Vec3 start, Vec3 direction, float reach, LayerMask ground);

  bool HasWalls() const { return left && right; }
  /// From wall to wall, 100 high, around the height of the probe. Without two walls the box stays as it was.
  void MeasureWalls(Bounds& box) const;
  Vec2 BetweenWalls() const { return (left.point + right.point) / 2.0f; }

  RaycastHit2D left;
  RaycastHit2D right;
  RaycastHit2D floor;
  RaycastHit2D ceiling;
};

/// The room that an enemy fights in, between the corners that its template names. Nothing outside a room.
std::optional<Rect> RoomOf(const Component& enemy);
