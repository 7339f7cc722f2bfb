/*
 * Tests how scripts and brains choose a boss's next action. An AIActionSequenceManager and an
 * ActionPhaseConfig are asked directly; the brains go through Spawn, which registers a template
 * for the brain type and puts one such enemy in the scene. After that a test either asks the brain
 * for its next action or reads Turn, the action number on the enemy's blackboard.
 */
#include <gmock/gmock.h>

#include "ai/brains/boss_brains.h"
#include "ai/brains/phased_brain.h"
#include "ai/enemy_test.h"

namespace {

using testing::AnyOf;
using testing::ElementsAre;
using Stand = std::pair<int, int>;

class ScriptTest : public EnemyTest {
 protected:
  /// Its groups are [0], [1] and [2], unless it is given others.
  template <class BrainType>
  Ref<BrainType> Spawn(std::string_view fields) {
    const std::string type = TypeName(typeid(BrainType));
    // The fields are pasted into the JSON between two commas, so they must be at least one
    // complete member and carry no comma at the end.
    AddTemplate(type, fmt::format(R"({{"base": "unit_thinking_enemy", "Brain": null, "{}": {{"context": ".", {},
        "actionSequenceManager": {{"actionSequences": [[[0]], [[1]], [[2]]]}}}}}})",
                                  type, fields));
    enemy = SpawnEnemy(0, type);
    return enemy->brain.As<BrainType>();
  }
  int Turn() { return enemy->blackBoard->GetInt(GameWorldIds::CurrentActionSequence); }
  /// The steps, counted from 1, at which action 2 came.
  static std::vector<int> StepsWithTwo(const std::function<int()>& next) {
    std::vector<int> steps;
    for (int step = 1; step <= 11; ++step) {
      if (next() == 2) steps.push_back(step);
    }
    return steps;
  }

  // Another Spawn in the same test replaces it, and Turn reads whichever came last.
  Ref<BaseEnemy> enemy;
};

TEST_F(ScriptTest, SteppingWrapsRoundAndPassesIgnoredGroups) {
  AIActionSequenceManager script;
  EXPECT_EQ(script.GetNextAction(0), Stand(-1, -1));
  script.actionSequences = {{{10, 11}}, {{20}}, {{30}}};
  EXPECT_EQ(script.GetNextAction(10), Stand(11, 0));
  EXPECT_EQ(script.GetNextAction(11, {1}), Stand(30, 2));
  // From 30, in the last group, the step wraps round to 0 and 1, finds both ignored and gives the
  // pair of -1 instead of circling on.
  EXPECT_EQ(script.GetNextAction(30, {0, 1}), Stand(-1, -1));
  // With a list of ignored groups, even an empty one, an unknown action throws; without a list it
  // begins the script again.
  EXPECT_THROW(script.GetNextAction(99, {}), std::runtime_error);
  EXPECT_EQ(script.GetNextAction(99), Stand(10, 0));
}

TEST_F(ScriptTest, DrawsAndPhasesWithNothingToGiveDoNotHang) {
  AIActionSequenceManager script;
  script.actionSequences = {{{10}}, {{20}}};
  ExpectError("No action group can be drawn");
  EXPECT_EQ(script.RandomNewGroup(std::vector{1}), 10);
  std::vector<float> weights{1, 0};
  EXPECT_EQ(script.RandomNewGroup({script.actionSequences, weights}), 10);

  ActionPhaseConfig phase;
  phase.AllGroups = {{0, 1, {}}, {1, 1, {}}};
  phase.Initialize();
  ExpectError("only empty action groups");
  EXPECT_EQ(phase.GetNextAction(false), -1);
}

TEST_F(ScriptTest, APhaseBringsItsSpecialGroupBackAndChangesOnlyAtAFinish) {
  const auto brain = Spawn<EnemyBrainVer2>(R"("phaseConfigs": [
      {"amountAction": 2, "specialGroupId": 2, "AllGroups": [[0, 1, [0]], [1, 1, [1]], [2, 1, [2]]]},
      {"firstGroupId": -1, "AllGroups": [[4, 0, [40]], [5, 0, [50]]]}])");
  // The opening turn counts too, so five finishes give six turns: two ordinary groups, the special
  // 2, the two ordinary ones in either order, and 2 again.
  std::vector<int> turns{Turn()};
  for (int step = 0; step < 5; ++step) {
    brain->FinishCurrentAction();
    turns.push_back(Turn());
  }
  EXPECT_THAT(turns, AnyOf(ElementsAre(0, 1, 2, 0, 1, 2), ElementsAre(0, 1, 2, 1, 0, 2)));

  // The old turn stays on the blackboard until its action finishes.
  brain->GoNextPhase();
  EXPECT_EQ(Turn(), 2);
  brain->FinishCurrentAction();
  brain->RewindCurrentActionGroup();
  EXPECT_EQ(Turn(), 40);
  brain->SkipCurrentAction();
  EXPECT_EQ(Turn(), 50);
  enemy->ReInitialize();
  EXPECT_EQ(Turn(), 0);
}

TEST_F(ScriptTest, EachBossBrainKeepsItsOwnRhythm) {
  const auto fifth = Spawn<Enemy3005Brain>(R"("excludedRandomGroups": [2])");
  EXPECT_THAT(StepsWithTwo([&] { return fifth->GetNextAction(); }), ElementsAre(5, 10));
  const auto counted = Spawn<Enemy3009Brain>(R"("excludedRandomGroups": [2], "ultimateAction": 3)");
  EXPECT_THAT(StepsWithTwo([&] { return counted->GetTheNextAction(); }), ElementsAre(3, 7, 11));
  const auto ultimate =
      Spawn<Enemy3011Brain>(R"("hasUltimate": true, "ultimateActionID": 2, "actionBeforeUltimate": 3)");
  EXPECT_THAT(StepsWithTwo([&] { return ultimate->GoNextAction(Turn()), Turn(); }), ElementsAre(3, 7, 11));
  // Group 1 weighs nothing and no group may follow itself, so the draw between 0 and 2 can only
  // alternate.
  const auto weighted = Spawn<Enemy3007Brain>(R"("probabilities": [1, 0, 1])");
  EXPECT_THAT(StepsWithTwo([&] { return weighted->GetNextAction(); }), ElementsAre(1, 3, 5, 7, 9, 11));

  const auto ordered = Spawn<Enemy3006Brain>(R"("firstAction": 7, "excludedRandomGroups": [1, 2])");
  EXPECT_EQ(Turn(), 7);
  EXPECT_EQ(ordered->GetNextAction(0), 7);
  Spawn<Enemy2101Brain>(R"("initActionId": 2)");
  EXPECT_EQ(Turn(), 0);
}

}  // namespace
