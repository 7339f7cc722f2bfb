/*
 * Measures the room around an enemy as a flat box and answers questions about it. Probes from the
 * character's middle find floor and walls, a ray upwards finds the ceiling, and the box is built
 * from these points. Enabling and landing both lead through Initialized, so the box follows the
 * enemy to new ground.
 */
#include "ai/abilities/bound_helper.h"

#include "ai/abilities/room_probe.h"
#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/helpers/debug_extensions.h"
#include "foundation/math/geometry_utils.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"

REGISTER_COMPONENT(BoundHelper)

void BoundHelper::OnBind() {
  _characterActor = ComponentUtilities::GetComponentInBranch<CharacterActor>(*this);
  _character = ComponentUtilities::GetComponentInBranch<Character>(*this);
}

void BoundHelper::OnEnable() {
  Initialized();
  // Ends with the enabling, so that a body which is disabled and enabled again does not measure
  // twice at a landing.
  _characterActor->OnGroundedStateEnter.Subscribe(this, &BoundHelper::HandleEnterGround).Until(DisableToken());
}

void BoundHelper::Initialized() {
  DetectBounds();
  if (isDrawBounds) DebugDrawBounds();
}

void BoundHelper::DebugDrawBounds() const { DebugExtensions::DrawBounds2D(_bounds, color, duration); }

bool BoundHelper::DetectSurface(Vec2 direction, float distance, LayerMask targetMask, RaycastHit2D& hit) const {
  // Overwrites the caller's hit even when the ray finds nothing.
  hit = Physics2D::Raycast(_character->MidPosition(), direction, distance, targetMask);
  return static_cast<bool>(hit);
}

void BoundHelper::DetectBounds() {
  const RoomProbe room =
      RoomProbe::From(_character->MidPosition(), {wallLayer, rayCheckSideDistance, rayCheckGroundDistance});
  if (!room.floor) return Log::Error("Ground not found !!! ");
  if (!room.HasWalls() && !isFlexibleTerrain) {
    return Log::Error("{} finds no wall on one side within {}", Owner().name, rayCheckSideDistance);
  }
  const auto limit = [this](const RaycastHit2D& wall, float side) {
    // Reached without a wall only on flexible terrain, where the search for the edge of the ground
    // starts at the feet's position and goes to that side.
    return wall ? wall.point : Vec2(GetEdgePoint(_characterActor->Position(), {side, 0, 0}));
  };
  CreateBounds(limit(room.left, -1), limit(room.right, 1), room.floor.point);
}

Vec3 BoundHelper::GetEdgePoint(Vec3 startPosition, Vec3 direction) const {
  return RoomProbe::EdgeOfGround(startPosition, direction, rayCheckGroundDistance, wallLayer);
}

void BoundHelper::CreateBounds(Vec2 leftPoint, Vec2 rightPoint, Vec2 groundPoint) {
  const float width = glm::distance(leftPoint, rightPoint);
  RaycastHit2D ceiling;
  const bool hasCeiling = DetectSurface({0, 1}, rayCheckSideDistance, wallLayer, ceiling);
  const float height = hasCeiling ? ceiling.point.y - groundPoint.y : width;
  // With walls at x -4 and 6, both hit at one height, the floor at y 0 and a ceiling at 8, the
  // centre is (1, 4) and the size 10 by 8. Without the ceiling the height would be 10 and the
  // centre's y 5.
  _bounds = {{(leftPoint.x + rightPoint.x) / 2, groundPoint.y + height / 2, 0}, {width, height, 0}};
}

bool BoundHelper::IsInBounds(Vec3 point) const {
  // The box has no depth, so the point's own z is dropped before the test.
  if (!MathUtils::IsEmptyBound(_bounds)) return _bounds.Contains({point.x, point.y, 0});
  Log::Warning("## Bounds is not initialized or empty, cannot check if point is in bounds.");
  return false;
}

Vec3 BoundHelper::LimitedToMapBound(float xAxis, float size) const {
  // In a room from x -4 to 6, an x of 9 with a size of 1 becomes 5.
  return {Math::Clamp(xAxis, _bounds.Min().x + size, _bounds.Max().x - size), _bounds.Min().y, 0};
}
