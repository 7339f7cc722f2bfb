/*
 * Turns the settings of a boss's action into the result that is passed on. A teleport is resolved
 * against the room that BoundHelper measured, while a summons goes through unchanged.
 */
#include "ai/abilities/action_parameters.h"

#include "ai/abilities/bound_helper.h"
#include "foundation/math/geometry_utils.h"

Observable<TeleportFilter::Outcome> TeleportFilter::InternalProcess(CancelToken) {
  // Captures the filter itself, which must therefore still exist when the calculation runs.
  return Once([this] { return CalculateTeleportPosition(_parameter); });
}

Vec3 TeleportFilter::CalculateTeleportPosition(const TeleportParameter& parameter) const {
  if (parameter.optionTeleport == ETeleportOption::MapCenter) return CalculateMapBoundCenter(parameter);
  if (parameter.optionTeleport == ETeleportOption::PlayerPosition) return CalculatePlayerPosition(parameter);
  return Vec3(0);
}

Vec3 TeleportFilter::CalculateMapBoundCenter(const TeleportParameter& parameter) const {
  const Bounds& room = _boundHelper->GetBounds();
  // Ignores the sideways offset. With the centre at x 4, the floor at y -2 and an offset of 3 in
  // y, the result is (4, 1, 0).
  return {room.center.x, room.Min().y + parameter.distanceFromTarget.y, 0};
}

Vec3 TeleportFilter::CalculatePlayerPosition(const TeleportParameter& parameter) const {
  const Bounds& room = _boundHelper->GetBounds();
  // The offset is added before clamping, so it cannot carry the boss through a wall.
  return ToVec3(
      MathUtils::ClampToBound(Vec2(parameter.TargetPosition.x, room.Min().y) + parameter.distanceFromTarget, room));
}

SummonFilter& SummonFilter::SetParam(SummonParameter parameter) {
  _parameter = std::move(parameter);
  return *this;
}

Observable<SummonFilter::Outcome> SummonFilter::InternalProcess(CancelToken) {
  return Once([this] { return ProcessSummonParameter(_parameter); });
}
