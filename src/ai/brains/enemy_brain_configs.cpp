/*
 * Overwrites an enemy's patrol settings as one block and, on injection, looks up the map manager.
 */
#include "ai/brains/enemy_brain_configs.h"

#include "map/rooms/map_manager.h"
#include "platform/core/scope.h"

REGISTER_COMPONENT(EnemyBrainConfigs)

void EnemyBrainConfigs::SetBoundPatrol(bool newUsePatrol, bool newUseBoundPatrol, bool newHorizontalBoundPatrol,
                                       Vec2 newBoundPatrolStart, Vec2 newBoundPatrolEnd) {
  // The values are matched by position, so their order must stay that of the fields in
  // `PatrolSettings`.
  static_cast<PatrolSettings&>(*this) = {newUsePatrol, newUseBoundPatrol, newHorizontalBoundPatrol, newBoundPatrolStart,
                                         newBoundPatrolEnd};
}

void EnemyBrainConfigs::Inject(Scope& scope) { mapManager = scope.TryResolve<MapManager>(); }
