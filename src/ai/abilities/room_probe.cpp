/*
 * Measures rooms in two ways: by rays against walls and ground, or by the corners that the current
 * map names.
 */
#include "ai/abilities/room_probe.h"

#include "ai/brains/enemy_brain_configs.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "platform/scene/scenes.h"

RoomProbe RoomProbe::From(Vec2 origin, const RoomProbeOptions& options) {
  const auto cast = [&](Vec2 direction, float reach) {
    return Physics2D::Raycast(origin, direction, reach, options.walls);
  };
  return {cast({-1, 0}, options.reach), cast({1, 0}, options.reach),
          cast({0, -1}, options.floorReach.value_or(options.reach)), cast({0, 1}, options.reach)};
}

void RoomProbe::MeasureWalls(Bounds& box) const {
  constexpr float kHeight = 100;
  if (HasWalls()) box = {ToVec3(BetweenWalls()), {left.distance + right.distance, kHeight, 0}};
}

// With ground up to x = 3.5, a start at 0 and a direction of (1, 0), the points 0 to 3 meet ground
// and 4 is returned. A direction without an x returns the start, since the loop would otherwise
// never leave it.
Vec3 RoomProbe::EdgeOfGround(Vec3 start, Vec3 direction, float reach, LayerMask ground) {
  Vec3 point = start;
  while (direction.x != 0 && Physics2D::Raycast(point, {0, -1}, reach, ground)) point += direction;
  return point;
}

std::optional<Rect> RoomOf(const Component& enemy) {
  const auto configs = enemy.GetComponent<EnemyBrainConfigs>();
  Ref<BaseMapConfiguration> room;
  if (configs && configs->mapManager) room = configs->mapManager->CurrentMap;
  // The search of the scenes is the fallback for an enemy without brain configs, a map manager or
  // a current map.
  if (!room) room = Scenes::FindComponent<BaseMapConfiguration>();
  if (!room || !room->GetBottomLeftCorner() || !room->GetTopRightCorner()) return std::nullopt;
  return Rect::FromMinMax(Vec2(*room->GetBottomLeftCorner()), Vec2(*room->GetTopRightCorner()));
}
