/*
 * Measures the room around the enemy with rays from its middle, at the start and again at each
 * revival, and stores the result as a box. The clamping methods read that box, so they depend on
 * SetupBounds having found walls and a floor.
 */
#include "ai/abilities/enemy_action_base.h"

#include "ai/abilities/room_probe.h"
#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(EnemyActionBase)

void EnemyActionBase::OnBind() {
  _characterActor = ComponentUtilities::GetComponentInBranch<CharacterActor>(*this);
  _character = ComponentUtilities::GetComponentInBranch<Character>(*this);
}

void EnemyActionBase::OnStart() {
  SetupBounds();
  // Every later spawn revives the enemy once it has been placed.
  if (_character) _character->vitals->OnRevived.Subscribe(this, &EnemyActionBase::SetupBounds);
}

void EnemyActionBase::SetupBounds() {
  const RoomProbe room = RoomProbe::From(_characterActor->Center(), {mapBoundHitFilter, rayCheckBoundDistance});
  _topHitCount = room.ceiling ? 1 : 0;
  if (!room.HasWalls() || !room.floor) return;
  // With the floor at 0 and a ceiling at 12, the center lies at 6 and the height is 12. Without a
  // ceiling, an enemy whose middle is at 1.5 gets a height of 3.
  Vec2 center = room.BetweenWalls();
  if (room.ceiling) center.y = (room.floor.point.y + room.ceiling.point.y) / 2;
  _mapBound = {ToVec3(center),
               {glm::distance(room.left.point, room.right.point), 2 * std::abs(center.y - room.floor.point.y), 0}};
}

Vec3 EnemyActionBase::LimitedToMapBound(float xAxis, float yAxis) const {
  const Vec3 min = _mapBound.Min(), max = _mapBound.Max();
  const float top = _topHitCount > 0 ? max.y - _character->BodyHeight() / 2 : Math::kInfinity;
  return {Math::Clamp(xAxis, min.x, max.x), Math::Clamp(yAxis, min.y, top), 0};
}

Vec3 EnemyActionBase::LimitedToMapBound(float xAxis) const {
  return {Math::Clamp(xAxis, _mapBound.Min().x, _mapBound.Max().x), _mapBound.Min().y, 0};
}

CancelToken EnemyActionBase::AgentCancelToken() const {
  return _character->vitals->DeadCancellationTokenRef() | RentalToken() | DestroyToken();
}
