#pragma once

#include <vector>

#include "combat/boons/boon_view.h"
#include "platform/core/ref.h"

class BattleData;
class BattleManager;
class Hero;
class UnitManager;

/// The battle as its windows see it. They outlive its scene, so they ask each time, and get nothing when it has gone.
namespace CurrentBattle {

Ref<BattleData> Data();
Ref<BattleManager> Manager();
Ref<UnitManager> Units();
Ref<Hero> GetHero();
/// The hero's boons and blessings.
std::vector<BoonViewItemData> HeldBoons();

}  // namespace CurrentBattle
