/*
 * Sets the stage for tests of a single boss move: a room walled at -40 and 40, and a hero with so
 * much health that he outlasts the blows. Begin spawns the boss facing the hero, puts its script
 * on the wanted turn and runs until the named action plays, so a test measures from there.
 */
#pragma once

#include "ai/abilities/straight_missile.h"
#include "ai/brains/scripted_brain.h"
#include "ai/enemy_test.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/scene/scenes.h"

/// Single moves of the bosses that play a script.
class BossMoves : public EnemyTest {
 protected:
  BossMoves() {
    AddWalls(-40, 40);
    SceneObject::Create("Room")->AddComponent<BaseMapConfiguration>()->cornerMap = {
        {-40, 0, 0}, {40, 0, 0}, {-40, 40, 0}, {40, 40, 0}};
    SetStat(hero, AttributeType::HealthMax, 1e6f);
    hero->vitals->SetHealth(1e6f);
  }

  /// The boss, as it begins the action of that turn.
  Ref<BaseEnemy> Begin(const std::string& key, int turn, const std::string& action, float x) {
    const Ref<BaseEnemy> boss = SpawnEnemy(x, key);
    boss->FacingTarget(hero->MidPosition());
    EnemyBrain& script = *boss->brain.As<EnemyBrain>();
    // The turn must be in one of the groups, because finding it is what ends this search.
    for (int group = 0; std::ranges::count(script.actionSequenceManager.CurrentGroup()->actions, turn) == 0; ++group) {
      script.actionSequenceManager.SetNewGroup(group);
    }
    script.SetBlackBoardAction(turn);
    TimeUntil([&] { return Doing(boss) == action; });
    return boss;
  }

  static std::vector<Ref<StraightMissile>> Shots() { return Scenes::FindComponents<StraightMissile>(); }
  static int Turn(const Ref<BaseEnemy>& boss) { return boss->blackBoard->GetInt(GameWorldIds::CurrentActionSequence); }

  // Spawned before the constructor's body runs, which already needs him.
  Ref<Hero> hero = SpawnHero();
};
