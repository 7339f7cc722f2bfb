/*
 * Runs the AI toolkit against real engine objects. Build registers a JSON template under a fresh
 * name and instantiates it; Agent uses it to make a Brain with a single action and notes in
 * outcome how that action ends, while Outcome runs the engine until such a note arrives. Starting
 * another Agent clears outcome, so a result has to be read before the next agent is made. The
 * remaining tests call searches, sight checks and influence maps directly and compare them with
 * values worked out by hand.
 */
#include <gmock/gmock.h>

#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "ai/influence/influencer_agent.h"
#include "ai/toolkit/generic_actions.h"
#include "ai/toolkit/generic_considerations.h"
#include "ai/toolkit/movement_utilities.h"
#include "ai/toolkit/search_utilities.h"
#include "ai/world/ai_tags.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/instantiate.h"
#include "platform/physics/collider_3d.h"
#include "support/add_template.h"
#include "support/engine_test.h"

namespace {

using testing::ElementsAre;
using Cell = InfluenceMap::Cell;

// This list and kNavigator end in a comma because Agent pastes them directly in front of its own
// "BlackBoard" member. An agent without extra parts passes an empty string.
constexpr char kWalker[] =
    R"("CharacterController3D": {}, "CharacterControllerBasedAIMovement": {"CalculateOnXZPlane": true},)";
constexpr char kNavigator[] = R"("NavMeshAgent": {"speed": 10}, "NavmeshBasedAIMoement": {},)";
// The slot lies 2 along x from the bench, so a bench at (8, 0, 10) offers a seat at (10, 0, 10).
constexpr char kBench[] =
    R"({"SmartObject": {"tags": ["seat"], "definition": {"slots": [{"positionOffset": [2, 0, 0]}]}}})";

class AiToolkitTest : public EngineTest {
 protected:
  // The counter gives each template its own key, so the same JSON can be built several times in
  // one test.
  Ref<SceneObject> Build(const std::string& json, Vec3 position = Vec3(0)) {
    const std::string key = fmt::format("Thing{}", ++things);
    AddTemplate(key, json);
    return Instantiate(key, {.position = position});
  }

  /// An agent that does this once.
  Ref<Brain> Agent(std::string_view action, std::string_view parts,
                   const std::function<void(BlackBoard&)>& prepare = {}) {
    // Doubled braces come out as single ones. The two plain placeholders take parts and then
    // action, and the constant consideration gives the action something to be chosen by.
    const auto brain = Build(fmt::format(R"({{{} "BlackBoard": {{"blackBoard": {{"definitions":
        [["Player", "GameObject"], ["Player", "Vector3"], ["LastAction", "Int"]]}}}},
        "Brain": {{"context": ".", "behavior": {{"actionSets": [{{"actions": [
        {{{}, "overrideAnimatorController": false, "considerations": [{{"type": "ConstBoolConsideration"}}]}}]}}]}}}}}})",
                                         parts, action))
                           ->GetComponent<Brain>();
    // The blackboard has to be filled before Initialize, because the action is chosen and started
    // in there and reads its targets then.
    if (prepare) prepare(*brain->GetComponent<BlackBoard>());
    // Cleared and subscribed before Initialize, since an action can end inside it: the second
    // walker is read as "failed" without a frame being run.
    outcome = "";
    brain->OnActionSucceeded.Subscribe([this](Ref<ActionBase>) { outcome += "succeeded"; });
    brain->OnActionFailed.Subscribe([this](Ref<ActionBase>) { outcome += "failed"; });
    brain->PauseThinking(true);
    brain->Initialize();
    return brain;
  }
  // Gives up after 20 and returns an empty string, which then fails the comparison. Endings are
  // appended, so an action that ended twice would show up as well.
  std::string Outcome() {
    RunUntil([&] { return !outcome.empty(); }, 20);
    return outcome;
  }

  std::string outcome;
  int things = 0;
};

TEST_F(AiToolkitTest, TheOctreeAgreesWithAScan) {
  // The points reach up to 399 / 4 = 99.75 from the middle, so the tree has to take in far more
  // than the 10 it starts with.
  PointOctree<int> tree(10, Vec3(0), 1);
  std::vector<Vec3> points;
  for (int item = 0; item < 400; ++item) {
    tree.Add(item, points.emplace_back(ToVec3(Random::InsideUnitCircle() * (item / 4.0f), Random::Range(-5, 5))));
  }
  // Takes out 134 of the 400 items, 0 to 399 in steps of three. Items 50 and 200 both leave a
  // remainder of 2 and stay in.
  for (int item = 0; item < 400; item += 3) tree.Remove(item);
  // Item 200 lies exactly on the edge of the search, which makes the comparison in the scan below
  // inclusive on purpose.
  const float radius = glm::distance(points[200], points[50]);
  std::vector<int> near;
  for (int item = 0; item < 400; ++item) {
    if (item % 3 != 0 && glm::distance(points[item], points[50]) <= radius) near.push_back(item);
  }
  EXPECT_THAT(tree.GetNearby(points[50], radius), testing::UnorderedElementsAreArray(near));
}

TEST_F(AiToolkitTest, TagsAreFoundWhereTheyWereLastIndexed) {
  const auto holder = Build(R"({"AITags": {"tagsList": ["enemy"], "updatePositionInOctreeAutomatically": true,
                                           "delayBetweenPositionUpdates": 0.5}})")
                          ->GetComponent<AITags>();
  // A filter that names no wanted tag matches nobody, not even a holder that has tags.
  EXPECT_FALSE(holder->SupportsFilter(std::vector<std::string>(), {}));
  const auto found = [] {
    return AITagsManager::Instance()->GetTagsAroundPoint({300, 0, 0}, 1, "enemy", "dead").size();
  };
  holder->GetTransform().SetPosition({300, 0, 0});
  // Positions are indexed every 0.5. After 0.3 the holder is still filed at its old place, and
  // after 0.6 it is found at the new one.
  Run(0.3);
  EXPECT_EQ(found(), 0);
  Run(0.3);
  EXPECT_EQ(found(), 1);
  // An excluded tag counts at once, with no Run in between, unlike a change of position.
  holder->AddItem("dead");
  EXPECT_EQ(found(), 0);
}

TEST_F(AiToolkitTest, SlotsAreClaimedUsedAndFreedInOrder) {
  const auto bench = Build(kBench)->GetComponent<SmartObject>();
  const auto first = SceneObject::Create("First");
  const auto second = SceneObject::Create("Second");
  const auto owner = SceneObject::Create("Owner");
  bench->SetOwner(owner, 0);
  // Asking for a null owner looks for an unowned slot. Once the owner is destroyed its reference
  // counts as null, so slot 0 is found without a frame passing.
  EXPECT_EQ(bench->GetFirstOwnedSlotIndex(nullptr), -1);
  owner->DestroyNow();
  EXPECT_EQ(bench->GetFirstOwnedSlotIndex(nullptr), 0);
  // The refused attempt must leave the slot unclaimed, or the next claim could not succeed.
  EXPECT_FALSE(bench->Claim(0, first, true));
  EXPECT_TRUE(bench->Claim(0, first, false));
  // A slot claimed by one user cannot be used by another, and freeing it by index is refused while
  // it is claimed but not yet in use.
  EXPECT_FALSE(bench->Use(0, second, false) || bench->Free(0, first, false));
  EXPECT_TRUE(bench->Use(0, first, false));
  EXPECT_FALSE(bench->Free(first) || bench->SupportsBehavior({.options = SearchQueryOptions::Free}).isSupported);
  // A user that is destroyed without leaving gives up its slot within the next frames.
  first->DestroyNow();
  Run(0.05);
  EXPECT_EQ(bench->GetFreeSlotIndex(), 0);

  // No Run is needed before the check, because the slot is claimed and taken while the brain
  // initializes. Stopping the action hands it back.
  const auto brain = Agent(R"("type": "BlackboardActionWithSmartObjectTarget", "ClaimAndUseSmartObject": true)", "");
  EXPECT_EQ(bench->GetSlotData(0).state, SlotState::InUse);
  brain->ForceDoNothing();
  EXPECT_EQ(bench->GetSlotData(0).state, SlotState::Free);
}

TEST_F(AiToolkitTest, AWalkerPatrolsOnceAndFailsToWalkToWhereItStands) {
  // The floor is 1 thick around y = -1.2, so its top is at -0.7 and the walker is expected to come
  // to rest 0.5 above that.
  Build(R"({"BoxCollider3D": {"size": [50, 1, 50]}})", {0, -1.2f, 0});
  const auto route = SceneObject::Create("Route");
  for (const Vec3& point : {Vec3(5, 0, 0), Vec3(5, 0, 5)}) {
    SceneObject::Create("Point", route->GetTransform())->GetTransform().SetPosition(point);
  }
  const auto brain = Agent(R"("type": "MoveAndPatrol", "gameObjectKeyName": "Player", "FinishAfterOneCycle": true)",
                           kWalker, [&](BlackBoard& board) { board.SetGameObject(GameWorldIds::Player, route); });
  EXPECT_EQ(Outcome(), "succeeded");
  EXPECT_LT(glm::distance(brain->GetTransform().Position(), Vec3(5, -0.2f, 5)), 0.55f);
  // Nothing is written under "Player", so the target is the zero vector, which is exactly where
  // the agent was built.
  Agent(R"("type": "MoveToVector3Action", "positionKeyName": "Player")", kWalker);
  EXPECT_EQ(outcome, "failed");
}

TEST_F(AiToolkitTest, ANavigatorGoesRoundACornerAndKnowsAnIsland) {
  // The first two areas form an L: x from -1 to 11 along z = 0, then z from -1 to 11 along x = 10.
  // The third one touches neither and is the island.
  Build(R"({"NavMeshArea": {"size": [12, 1, 2]}})", {5, 0, 0});
  Build(R"({"NavMeshArea": {"size": [2, 1, 12]}})", {10, 0, 5});
  Build(R"({"NavMeshArea": {}})", {0, 0, 10});
  Build(kBench, {8, 0, 10});
  const auto brain = Agent(R"("type": "MoveToSmartObject", "includedTags": ["seat"])", kNavigator);
  // At speed 10 it covers at most 9 of the first leg's 10, so a z of exactly 0 shows that it
  // follows the leg instead of cutting across.
  Run(0.9);
  EXPECT_EQ(brain->GetTransform().Position().z, 0);
  EXPECT_EQ(Outcome(), "succeeded");
  EXPECT_EQ(brain->GetTransform().Position(), Vec3(10, 0, 10));

  const auto path = std::make_shared<ValidPathConsideration>();
  path->vector3KeyName = GameWorldIds::Player;
  // Initialize has to come before the blackboard is used through the consideration. The unset key
  // means the origin, which is reachable, while (0, 0, 10) is on the island.
  path->Initialize(*brain);
  EXPECT_EQ(path->GetValue(brain), 1);
  path->blackBoard->SetVector3(GameWorldIds::Player, {0, 0, 10});
  EXPECT_EQ(path->GetValue(brain), 0);
}

TEST_F(AiToolkitTest, ActionsCreateAndDestroyAndConsiderationsMeasure) {
  Global<AssetStore>().Add("templates/Egg.json", R"({"AITags": {"tagsList": ["egg"]}, "SphereCollider3D": {}})");
  const auto brain = Agent(R"("type": "CreateGameObjectAction", "objectToCreate": "Egg", "objectCountToCreate": 2,
                              "creationDelay": 0.2, "creationPosition": [4, 3, 0])",
                           "");
  EXPECT_EQ(Outcome(), "succeeded");
  Agent(R"("type": "DestroyTargetWithTagAction", "includedTags": ["egg"])", "");
  EXPECT_EQ(Outcome(), "succeeded");
  const auto eggs = Scenes::FindComponents<AITags>();
  // Two eggs were made and one was destroyed. The test stops here on any other count, because
  // eggs[0] is used below.
  ASSERT_EQ(eggs.size(), 1);

  const auto distance = std::make_shared<TargetDistanceConsideration>();
  // From the origin to the egg at (4, 3, 0) is 4 on the XZ plane. Mirrored within 2 to 10 this
  // gives 10 - (4 - 2) = 8; counting the height it would be 5 and give 7.
  distance->calculateOnXZPlane = distance->inverse = true;
  distance->UpdateRange(2, 10);
  distance->Initialize(*brain);
  EXPECT_EQ(distance->GetValue(eggs[0]), 8);
  const auto sight = std::make_shared<LineOfSightConsideration>();
  sight->layerMask = LayerMask::Everything();
  sight->Initialize(*brain);
  EXPECT_EQ(sight->GetValue(eggs[0]), 1);
  // Halfway between the agent and the egg, so it blocks the view.
  const auto pebble = Build(R"({"SphereCollider3D": {}})", {2, 1.5f, 0});
  EXPECT_EQ(sight->GetValue(eggs[0]), 0);
  std::array<Ref<Collider3D>, 4> buffer;
  // The pebble at 2.5 and the egg at 5 are both within 9, but a list asked for with 1 holds just
  // the nearer.
  EXPECT_THAT(Search::GetSortedTransforms(Vec3(0), 9, ~0, buffer, 1),
              ElementsAre(Ref<Transform>(pebble->GetTransform())));
}

TEST_F(AiToolkitTest, SightEndsAtItsRangeAndAtObstacles) {
  const Transform& eye = SceneObject::Create("Eye")->GetTransform();
  const auto target = Build(R"({"BoxCollider2D": {}})", {6, 0, 0});
  EXPECT_TRUE(MovementUtilities::WithinSight2D(eye, {}, ~0) == target);
  // The target is exactly 6 away, and a view distance of 6 does not reach it.
  EXPECT_FALSE(MovementUtilities::WithinSight(eye, {.viewDistance = 6}, target).object);
  EXPECT_FALSE(MovementUtilities::IsObjectWithinRange(target->GetTransform(), Vec3(0), 2, ~0));
  // Stands on the line between the eye and the target.
  Build(R"({"BoxCollider2D": {}})", {3, 0, 0});
  EXPECT_FALSE(MovementUtilities::WithinSight(eye, {}, target).object);
}

TEST_F(AiToolkitTest, InfluenceMapsRoundClipAndPreferTheCentre) {
  InfluenceMap map(10, 10, 1);
  // Halves round to the even cell: 2.5 becomes 2 and 3.5 becomes 4.
  EXPECT_EQ(map.WorldToMapPosition({2.5f, 0, 3.5f}), Cell(2, 4));
  // All cells are equal on an empty map, so the centre itself wins.
  EXPECT_EQ(map.SearchForLowestValueClosestToCenter({4, 6}, 5).cell, Cell(4, 6));
  // The highest value is 0 here, which must not be divided by.
  EXPECT_EQ(map.Normalize(map).MaxValue(), 0);
  // Starts outside the map and is clipped. With -2 + 5 = 3 its last column is 3, which leaves
  // column 4 clear for the second line of sight.
  map.AddRectangularInfluence(-2, 2, 5, 0, 2);
  EXPECT_FALSE(map.CheckMapForLineOfSight(0, 0, 4, 2));
  EXPECT_TRUE(map.CheckMapForLineOfSight(4, 0, 4, 5));
  // The filled cells tie for the highest value, and (3, 2) is the one nearest to (9, 9).
  EXPECT_EQ(map.SearchForHighestValueCloestToCenter({9, 9}, 9).cell, Cell(3, 2));
  InfluenceMap small(2, 2, 1);
  EXPECT_THROW(map.Add(small, map), std::invalid_argument);
}

TEST_F(AiToolkitTest, StampsFollowTheirAgentsAndViewsCombineMaps) {
  const auto map = [&](std::string_view json) {
    return Build(std::string(json))->GetComponent<InfluenceMapComponentBase>();
  };
  // A 2D map takes x and y from the world position, so (2, 4, 0) falls on cell (2, 4).
  const auto threat = map(R"({"InfluenceMapComponent": {"mapName": "threat", "is2dMap": true}})");
  const auto walls = map(R"({"InfluenceMapComponent": {"mapName": "walls"}})");
  const auto view =
      map(R"({"InfluenceMapView": {"firstMapName": "threat", "operations": [["walls", "AddWithStrength", 3]]}})");
  const auto fading = map(R"({"InfluenceMapComponent": {"mapName": "scent"}, "InfluenceMapDecayer": {}})");
  fading->Map->SetCellValue(0, 0, 0.8f);
  walls->Map->SetCellValue(3, 4, 1);
  const auto mover = Build(R"({"InfluencerAgent": {"mapName": "threat", "myMapTemplate": {"Radius": 2}}})", {2, 4, 0});
  const auto sentry = Build(R"({"InfluencerAgent": {"mapName": "threat", "myMapTemplate": {"Radius": 2},
      "updatePositionAutomatically": false, "useLineOfSightWhenCalculatingInfluence": true, "obstaclesMapName": "walls"}})",
                            {2, 4, 0});
  Run(0.1);
  // The mover and the sentry stand on the same cell and add 1 each.
  EXPECT_FLOAT_EQ(threat->GetCellValue({2, 4, 0}), 2);
  // The wall's 1 enters the view with strength 3, on top of whatever the threat map holds there.
  EXPECT_FLOAT_EQ(view->Map->GetCellValue(3, 4), threat->Map->GetCellValue(3, 4) + 3);
  EXPECT_FLOAT_EQ(fading->Map->GetCellValue(0, 0), 0.08f);
  mover->GetTransform().SetPosition({8, 8, 0});
  Run(0.4);
  // The mover has taken its stamp along and the sentry's 1 remains. Cell (4, 4) is hidden from the
  // sentry by the wall at (3, 4).
  EXPECT_FLOAT_EQ(threat->GetCellValue({2, 4, 0}), 1);
  EXPECT_EQ(threat->GetCellValue({4, 4, 0}), 0);
  sentry->DestroyNow();
  EXPECT_EQ(threat->GetCellValue({2, 4, 0}), 0);
}

TEST_F(AiToolkitTest, AStampIsTakenBackAsItWasMade) {
  const auto ground = Build(R"({"InfluenceMapComponent": {"mapName": "ground"}})");
  const InfluenceMap& map = *ground->GetComponent<InfluenceMapComponent>()->Map;

  // The offset moves the corner to (3 - 5, 4 - 2) = (-2, 2). What remains on the map reaches from
  // (0, 2) to (8, 7), as the checks on both sides of its edge show.
  const auto block =
      Build(R"({"RectangularInfluencerAgent": {"mapName": "ground", "agentPositionOffset": [-5, -2]}})", {3, 0, 4});
  Run(0.1);
  EXPECT_EQ(map.GetCellValue(0, 2) + map.GetCellValue(8, 7), 2);
  EXPECT_EQ(map.GetCellValue(9, 7) + map.GetCellValue(8, 8) + map.GetCellValue(0, 1), 0);
  // Changed after stamping: the removal has to take away the cells that were filled, not those the
  // new offset would give, or a remainder would stay behind.
  block->GetComponent<RectangularInfluencerAgent>()->agentPositionOffset = {0, 0};
  block->DestroyNow();
  EXPECT_EQ(map.MaxValue(), 0);

  const auto walker = Build(R"({"InfluencerAgent": {"mapName": "ground", "behavior": "TemplateList",
      "myMapTemplate": {"Radius": 0}, "mapTemplatesList": [{"Radius": 2}, {"Radius": 0}]}})",
                            {2, 0, 2});
  Run(0.1);
  EXPECT_GT(map.GetCellValue(3, 2), 0);
  // The old stamp of radius 2 must be removed with its own template, although the index already
  // points to radius 0. The new one fills cell (8, 8) alone.
  walker->GetComponent<InfluencerAgent>()->mapIndex = 1;
  walker->GetTransform().SetPosition({8, 0, 8});
  Run(0.4);
  EXPECT_EQ(map.GetCellValue(3, 2) + map.GetCellValue(7, 8), 0);
  EXPECT_EQ(map.GetCellValue(8, 8), 1);
}

}  // namespace
