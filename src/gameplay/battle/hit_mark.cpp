/*
 * Moves the mark on when its bearer is gone: a living enemy who still has it is left alone,
 * otherwise a random one is chosen.
 */
#include "gameplay/battle/hit_mark.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/boons/agent_abilities.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/math/random_utils.h"

void HitMark::Begin(Ref<Hero> markedFor, Ref<UnitManager> among) {
  hero = std::move(markedFor);
  unitManager = std::move(among);
}

void HitMark::CheckBoonHitMark() {
  // The hero is tested first, which also covers calls before `Begin`.
  if (!hero || !hero->abilities->HasAbility(AbilityEnum::HitMark) || unitManager->enemiesCanHitMark.empty()) return;
  if (_enemyHitMarkBoon && !_enemyHitMarkBoon->vitals->IsDead && _enemyHitMarkBoon->IsBoonHitMark) return;
  _enemyHitMarkBoon = *MathUtils::Random(unitManager->enemiesCanHitMark);
  _enemyHitMarkBoon->SetHitMark();
}
