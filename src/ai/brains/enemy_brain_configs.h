#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class MapManager;

/// Where and whether an enemy walks while it has nobody to fight.
struct PatrolSettings {
  bool usePatrol = true;
  bool useBoundPatrol = false;        // between the two ends, instead of walls and ledges
  bool horizontalBoundPatrol = true;  // the ends lie on the x axis, or else on y
  Vec2 boundPatrolStart{0};
  Vec2 boundPatrolEnd{0};
};

/// Beside an enemy's brain: the patrol that its spawn point has given it, which wins over its behaviour's.
class EnemyBrainConfigs : public Component, public PatrolSettings {
 public:
  void SetBoundPatrol(bool newUsePatrol, bool newUseBoundPatrol, bool newHorizontalBoundPatrol,
                      Vec2 newBoundPatrolStart, Vec2 newBoundPatrolEnd);
  void Inject(Scope& scope) override;

  /// The way to the current room; empty outside a battle.
  Ref<MapManager> mapManager;

  FIELDS(EnemyBrainConfigs, usePatrol, useBoundPatrol, horizontalBoundPatrol, boundPatrolStart, boundPatrolEnd)
};
