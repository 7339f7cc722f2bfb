/*
 * Checks the parts from which enemy skills are built: the measuring of a room, the filters for
 * teleports and summons, melee zones and followers. Enemies come from small JSON templates, and
 * the checks compare positions, or count hits and calls. References and listeners are kept across
 * later steps, because what matters is how they change.
 */
#include "ai/abilities/action_parameters.h"
#include "ai/abilities/bound_helper.h"
#include "ai/abilities/enemy_action_base.h"
#include "ai/abilities/figure_helpers.h"
#include "ai/abilities/skill_bases.h"
#include "ai/enemy_test.h"

namespace {

using AbilityTest = EnemyTest;

// Compares x and y only, so depth does not count.
void ExpectAt(Vec3 actual, Vec2 expected) {
  EXPECT_LT(glm::distance(Vec2(actual), expected), 0.06f) << actual.x << ", " << actual.y;
}

TEST_F(AbilityTest, TheRoomIsMeasuredAgainAtEachSpawn) {
  AddWalls(-10, 10);
  AddWalls(40, 80);
  // Centred at 22 and 4 high, so the underside of this ceiling is at 20. The first room has none,
  // and leaves a height of 99 as it is.
  AddWall({60, 22}, {40, 4});
  AddTemplate("Measurer", R"({"base": "unit_thinking_enemy", "EnemyActionBase": {}})");
  // With one enemy in the pool, the second spawn takes the same object again, and `room` shows its
  // new measurements.
  Await(PoolManager::PrePool("Measurer", 1));
  const auto room = SpawnEnemy(0, "Measurer")->GetComponent<EnemyActionBase>();
  ExpectAt(room->LimitedToMapBound(50, 99), {10, 99});
  PoolManager::DespawnAll();
  SpawnEnemy(50, "Measurer");
  ExpectAt(room->LimitedToMapBound(0, 99), {40, 18});
  ExpectAt(room->LimitedToMapBound(70), {70, 0});
}

TEST_F(AbilityTest, ATeleportEndsInsideTheMeasuredRoom) {
  AddWalls(10, 50);
  const auto room =
      SpawnWith(20, R"("Do_Idle")", R"("BoundHelper": {"wallLayer": "Wall"},)")->GetComponent<BoundHelper>();
  ExpectAt(room->GetBounds().size, {40, 40});
  // 0 lies left of the wall at 10, and the margin of 2 brings it to 12.
  ExpectAt(room->LimitedToMapBound(0, 2), {12, 0});

  TeleportParameter parameter;
  parameter.distanceFromTarget = {3, 4};
  parameter.TargetPosition = {49, 30};
  const auto process = [&](ETeleportOption option, CancelToken token = {}) {
    parameter.optionTeleport = option;
    Vec3 result(-1);
    bool completed = false;
    TeleportFilter(parameter, room)
        .Process(token, {.OnSuccess = [&](Vec3 point) { result = point; }, .OnCompleted = [&] { completed = true; }});
    EXPECT_TRUE(completed);
    return result;
  };
  // The middle of 10 and 50 is 30. The height is the offset's 4; the target's 30 does not count.
  ExpectAt(process(ETeleportOption::MapCenter), {30, 4});
  // 49 + 3 = 52 would be beyond the wall, so it is held at 50.
  ExpectAt(process(ETeleportOption::PlayerPosition), {50, 4});
  // A cancelled run still completes but reports no point, so the initial -1 stays.
  ExpectAt(process(ETeleportOption::MapCenter, CancelToken::AlreadyCancelled()), {-1, -1});

  // From 20 a ray of 15 ends at 35, short of the wall at 50. The measuring fails, and the earlier
  // bounds stay.
  room->rayCheckSideDistance = 15;
  ExpectError("finds no wall");
  room->DetectBounds();
  ExpectAt(room->GetBounds().size, {40, 40});
}

TEST_F(AbilityTest, ASummonsPassesThroughItsFilterOnce) {
  SummonFilter filter;
  std::vector<float> speeds;
  filter.OnProcessed().Subscribe([&](const SummonParameter& summons) { speeds.push_back(summons.ProjectileSpeed()); });
  filter.SetParam({.summonProjectile = {.Speed = 7}});
  // The parameter is set once, and the first run uses it up.
  for (int run = 0; run < 2; ++run) filter.Process({}, FilterCallback<SummonParameter>::Empty);
  EXPECT_EQ(speeds, std::vector{7.0f});
}

TEST_F(AbilityTest, AMeleeZoneHitsOnceForEachSwing) {
  const Ref<Hero> hero = SpawnHero(3);
  const Ref<BaseEnemy> enemy = SpawnWith(0, R"("Do_Idle")", R"("EnemyMeleeSkill": {"characterDetectionZone": "Zone"},
      "children": {"Zone": {"layer": "Damage", "BoxCollider2D": {"size": [8, 8], "isTrigger": true}, "CharacterDetectionZone": {}}},)");
  const auto& hits = Listen<Damage>();
  for (size_t swings = 0; swings < 3; ++swings) {
    // He stands at 3 in a zone that reaches 4 to each side, yet these two seconds add no hit. The
    // count is that of the swings before: 0, 1, 2.
    Run(2);
    EXPECT_EQ(hits.size(), swings);
    hero->characterActor->Teleport({3, 0, 0});  // a hit throws him back
    enemy->skills.at(0)->DoSkill();
  }
}

TEST_F(AbilityTest, AFollowerStaysInItsBoxAndTrailsWaitTheirMoment) {
  SpawnHero(30);
  const Ref<BaseEnemy> enemy = SpawnWith(0, R"("Do_Idle")", R"("DelayShowTrail": {"trails": ["Trail"]},
      "BoneFollowTarget": {"boneFollower": "Eye", "bounds": {"center": [0, 5], "size": [8, 2]}},
      "children": {"Eye": {}, "Trail": {"active": false}},)");
  const Ref<SceneObject> trail = enemy->GetTransform().Find("Trail")->Owner();
  EXPECT_NEAR(TimeUntil([&] { return trail->IsActiveSelf(); }), 0.1, 0.04);
  // The box spans -4 to 4 and 4 to 6, so its corner nearest to the hero at 30 is (4, 4).
  ExpectAt(enemy->GetTransform().Find("Eye")->Position(), {4, 4});
  PoolManager::DespawnAll();
  EXPECT_FALSE(trail->IsActiveSelf());
}

}  // namespace
