#pragma once

#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "platform/assets/assets.h"
#include "support/battle_test.h"

/// A battle with short ways to make an enemy of a few actions, and to see what it is doing.
class EnemyTest : public BattleTest {
 protected:
  /// The inner faces of two walls.
  static void AddWalls(float left, float right) {
    for (const float x : {left - 2, right + 2}) {
      AddWall({x, 20}, {4, 48});
      // As in a room: the boss that splits measures on this layer.
      AddWall({x, 20}, {4, 48})->Owner().SetLayer(Layers::Ignore_Raycast);
    }
  }

  /// A brute with these actions, and the template's other members. Its brain has made its first decision.
  Ref<BaseEnemy> SpawnWith(float x, std::string_view actions, std::string_view more = "",
                           std::string_view brain = "Brain") {
    const std::string key = fmt::format("Subject{}", ++subjects);
    AddTemplate(key, fmt::format(R"({{"base": "unit_thinking_enemy", {} {} "{}": {{"context": ".",
        "behavior": {{"actionSets": [{{"actions": [{}]}}]}}}}}})",
                                 more, brain == "Brain" ? "" : R"("Brain": null,)", brain, actions));
    return Await(units->SpawnEnemy(key, {x, 0, 0})).As<BaseEnemy>();
  }

  /// The class of its current action; empty when it has none.
  static std::string Doing(const Ref<BaseEnemy>& enemy) {
    const Ref<ActionBase> action = enemy->brain->currentAction();
    return action ? TypeNameOf(*action) : "";
  }
  /// What a blow deals, in multiples of its dealer's attack: his tuning record holds what that field adds. Without a
  /// field it is the plain attack.
  static float FactorOf(std::string_view id, const std::string& field = "") {
    if (field.empty()) return 1;
    return 1 + Assets::LoadJson(fmt::format("Data-Enemy{0}Config-EnemyConfiguration-enemy_{0}.asset", id))
                   .At(field)
                   .AsFloat();
  }
  static float X(const Ref<Character>& character) { return character->characterActor->Position().x; }

  /// How long it took to come true.
  float TimeUntil(const std::function<bool()>& condition, double limit = 20) {
    const double start = Clock::Time();
    EXPECT_TRUE(RunUntil(condition, limit));
    return Clock::Time() - start;
  }

 private:
  int subjects = 0;
};
