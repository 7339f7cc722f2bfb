#include "ai/abilities/room_probe.h"

RoomProbe RoomProbe::From(Vec2 origin, const RoomProbeOptions& options) {
  const auto cast = [&](Vec2 direction, float reach) {
    return Physics2D::Raycast(origin, direction, reach, options.walls);
  };
  return {cast({-1, 0}, options.reach), cast({1, 0}, options.reach),
          cast({0, -1}, options.floorReach.value_or(options.reach)), cast({0, 1}, options.reach)};
}

Vec3 RoomProbe::EdgeOfGround(Vec3 start, Vec3 direction, float reach, LayerMask ground) {
  Vec3 point = start;
  while (direction.x != 0 && Physics2D::Raycast(point, {0, -1}, reach, ground)) point += direction;
  return point;
}
