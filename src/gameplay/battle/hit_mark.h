#pragma once

#include "platform/core/ref.h"

class BaseEnemy;
class Hero;
class UnitManager;

/// Once the hero holds the boon for it, one enemy always bears a mark.
class HitMark {
 public:
  void Begin(Ref<Hero> markedFor, Ref<UnitManager> among);
  /// The hero's boons or the enemies may have changed.
  void CheckBoonHitMark();
  void Clear() { _enemyHitMarkBoon.Reset(); }

 private:
  Ref<Hero> hero;
  Ref<UnitManager> unitManager;
  Ref<BaseEnemy> _enemyHitMarkBoon;
};
