/*
 * Tests the engine that scores actions and picks one, together with the behavior sets and the
 * blackboard it works on. Give fills one action set with actions of fixed scores and starts a
 * brain on it; a test then changes a value, steps the engine and looks at which action runs and
 * how often each has finished. Target choice, random selection and blackboard changes are called
 * directly, without waiting for the brain.
 */
#include "ai/engine/brain.h"

#include <gmock/gmock.h>

#include <set>

#include "ai/considerations/state_considerations.h"
#include "ai/engine/black_board.h"
#include "ai/engine/black_board_change.h"
#include "support/engine_test.h"

namespace {

class CountingAction : public ActionBase {
 public:
  // Leaves the targets alone, so an action has just those that a test adds.
  void UpdateTargets() override {}
  void OnFinish() override { ++finishes; }
  int finishes = 0;
};
REGISTER_TYPE(CountingAction)

/// A target's worth is its x.
class ByPosition : public ConsiderationBase {
  float GetValue(const Ref<Component>& target) override { return target->GetTransform().Position().x; }
};
REGISTER_TYPE(ByPosition)

class BrainTest : public EngineTest {
 protected:
  struct Candidate {
    int priority;
    std::vector<float> values;
  };

  // Each value becomes a consideration that returns it unchanged through a linear curve, so a test
  // sets scores by plain numbers. The behavior has to be complete before Initialize, which comes
  // last.
  void Give(const std::vector<Candidate>& candidates) {
    for (const Candidate& candidate : candidates) {
      const auto action = std::make_shared<CountingAction>();
      action->_priority = candidate.priority;
      for (const float value : candidate.values) {
        const auto constant = std::make_shared<AIReduceValueConsideration>();
        constant->value = value;
        constant->ResponseCurve = Curve::Linear();
        action->Considerations().push_back(constant);
      }
      set->Actions().push_back(action);
    }
    const auto behavior = std::make_shared<AgentBehavior>();
    behavior->ActionSets().push_back(set);
    brain->context = brain;
    brain->SetBehavior(behavior);
    brain->Initialize();
  }
  CountingAction& Action(int index) {
    return static_cast<CountingAction&>(*brain->Behavior()->ActionSets()[0]->Actions().at(index));
  }
  // Needs an action with at least one consideration. The step lets the brain score again, so the
  // caller sees its new choice.
  void SetValue(int action, float value) {
    static_cast<AIReduceValueConsideration&>(*Action(action).Considerations()[0]).value = value;
    Step();
  }
  bool Runs(int index) { return brain->currentAction() == &Action(index); }

  const std::shared_ptr<ActionSet> set = std::make_shared<ActionSet>();
  const Ref<Brain> brain = Make<Brain>();
};

TEST_F(BrainTest, ScoresAreCompensatedAndAnActionWithoutConsiderationsNeverStarts) {
  Give({{5, {}}, {0, {0.5f, 0.5f}}});
  // This is 0.625 times 0.625, while the bare product of the two values would be 0.25: the
  // compensation keeps actions with many considerations from sinking.
  EXPECT_FLOAT_EQ(Action(1).Score(), 0.390625f);
  EXPECT_TRUE(Runs(1));
}

TEST_F(BrainTest, APriorityWinsWithAnyScoreUnlessTheRunningActionForbidsIt) {
  // The second action has the higher priority but a score of 0, which keeps it out until it gets
  // any worth at all.
  Give({{0, {0.5f}}, {1, {0}}});
  EXPECT_TRUE(Runs(0));
  Action(0)._isInterruptable = false;
  SetValue(1, 0.01f);
  EXPECT_TRUE(Runs(0));
  Action(0)._isInterruptable = true;
  Step();
  EXPECT_TRUE(Runs(1));
  EXPECT_EQ(Action(0).finishes, 1);

  brain->ForceDoNothing();
  EXPECT_EQ(Action(1).finishes, 2);
  EXPECT_FALSE(brain->currentAction());
}

TEST_F(BrainTest, AnEqualPriorityNeedsTheScoreGap) {
  brain->scoreDeltaForMidExecutionActionChange = 0.1f;
  Give({{0, {0.5f}}, {0, {0.4f}}});
  // 0.55 beats 0.5 by only 0.05, less than the gap of 0.1; 0.7 beats it by 0.2 and takes over.
  SetValue(1, 0.55f);
  EXPECT_TRUE(Runs(0));
  SetValue(1, 0.7f);
  EXPECT_TRUE(Runs(1));
}

TEST_F(BrainTest, EachAlgorithmDrawsFromItsOwnCandidates) {
  using enum ActionSelectionAlgorithm;
  brain->itemCountForRandomActionSelection = 3;
  for (const auto& [algorithm, expected] :
       std::map<ActionSelectionAlgorithm, std::set<int>>{{HighestScore, {2}},
                                                         {RandomConsideringPriority, {1, 2}},
                                                         {RandomWithoutConsideringPriority, {0, 1, 2}},
                                                         {WeightedRandomConsideringPriority, {1, 2}},
                                                         {WeightedRandomWithoutConsideringPriority, {0, 1, 2}}}) {
    brain->actionSelectionAlgorithm = algorithm;
    std::set<int> drawn;
    for (int draw = 0; draw < 200; ++draw) {
      // Each candidate is a score, a priority and an index. The last has the highest priority but
      // a score of 0 and must never be drawn. By priority and then score the rest are ordered 2,
      // 1, 0, 3, and three items are kept, so index 3 drops out although its 0.5 beats the scores
      // of 1 and 2.
      drawn.insert(brain->GetMaxScoreIndex({{0.9f, 0, 0}, {0.2f, 1, 1}, {0.3f, 1, 2}, {0.5f, 0, 3}, {0, 9, 4}}));
    }
    EXPECT_EQ(drawn, expected) << EnumName(algorithm);
  }
}

TEST_F(BrainTest, TheChosenTargetKeepsItsPlaceByMomentum) {
  Give({{0, {}}});
  const auto byPosition = std::make_shared<ByPosition>();
  byPosition->NeedTarget = true;
  byPosition->ResponseCurve = Curve::Linear();
  CountingAction& action = Action(0);
  action.Considerations().push_back(byPosition);
  // The consideration was added after the brain had started, so it has to be initialized
  // separately.
  action.InitializeConsiderations();
  EXPECT_EQ(action.GetScore(), 0);

  const auto addTarget = [&](float worth) {
    const Ref<Transform> target = SceneObject::Create("Target")->GetTransform();
    target->SetPosition({worth, 0, 0});
    action.AddTarget(target);
    return target;
  };
  const Ref<Transform> first = addTarget(0.6f);
  // This scoring makes the first target the chosen one before a better one appears.
  action.GetScore();
  addTarget(0.7f);
  // The newcomer is worth 0.7, yet the score stays that of the chosen target until it is
  // destroyed.
  EXPECT_NEAR(action.GetScore(), 0.6f, 1e-5);
  first->Owner().DestroyNow();
  EXPECT_NEAR(action.GetScore(), 0.7f, 1e-5);
}

TEST_F(BrainTest, ASetIsMergedOnceAndCanBeTakenOutWhileItRuns) {
  set->guid = "own";
  Give({{0, {0.5f}}});
  const auto extra = std::make_shared<AgentBehavior>();
  // The behavior brings the set that already runs and a clone of it. The clone gets another guid
  // and so is merged, while the first is turned away with a warning.
  extra->ActionSets() = {set, set->Clone(*extra)};
  extra->ActionSets()[1]->guid = "extra";
  extra->ActionSets()[1]->Actions()[0]->_weight = 2;
  brain->AddBehavior(extra);
  Step();
  EXPECT_EQ(CountLogged(LogLevel::Warning, "is already added."), 1);
  // The weight of 2 identifies the clone's action as the one now running.
  EXPECT_EQ(brain->currentAction()->Weight(), 2);
  EXPECT_EQ(brain->Behavior()->RemoveRuntimeActionSet(extra->ActionSets()[1]), 1);
  Step();
  EXPECT_TRUE(Runs(0));
}

TEST_F(BrainTest, ABlackboardHasOnlyItsDeclaredKeysAndTakesChanges) {
  const SerializableId key(11);
  const Ref<BlackBoard> board = SceneObject::Create("Board", {}, false)->AddComponent<BlackBoard>();
  // One id is declared with two types: the int and the bool live side by side, and a type that is
  // not declared throws.
  board->blackBoard =
      std::make_shared<BlackBoardDefinition>(BlackBoardDefinition{{{key, KeyType::Int}, {key, KeyType::Bool}}});
  board->SetBool(key, true);
  EXPECT_THAT([&] { board->GetFloat(key); },
              testing::ThrowsMessage<std::invalid_argument>(testing::StrEq("The float key '11' doesn't exist")));

  BlackBoardChangeer changer{.changeType = BlackBoardChangeer::ChangeType::RepeatWithDelay,
                             .delayInSeconds = 1,
                             .change = {.key = {key, KeyType::Int}, .intValue = 5, .maxIntValue = 12},
                             .maxExecutionCount = 3};
  std::vector<int> values;
  for (int look = 0; look < 5; ++look) {
    Run(1.1);
    changer.Update(*board);
    // The second call in the same look comes before the delay of one second is over and must
    // change nothing.
    changer.Update(*board);
    values.push_back(board->GetInt(key));
  }
  // 5, then 10, then 15 cut to the maximum of 12; after three executions the later looks add
  // nothing.
  EXPECT_THAT(values, testing::ElementsAre(5, 10, 12, 12, 12));
  EXPECT_EQ(changer.executionCount, 3);
  EXPECT_TRUE(board->GetBool(key));
  board->Reset();
  EXPECT_EQ(board->GetInt(key), 0);
}

}  // namespace
