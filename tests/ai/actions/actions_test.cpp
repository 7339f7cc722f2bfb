/*
 * Runs enemies' actions through their brains and compares timing, position and state with what is
 * expected. An enemy comes from a named unit or from a list of actions in JSON; then time is
 * stepped until a condition holds, and the time that took is often the result. Actions are watched
 * from outside, by the name of the running one, animator flags, blackboard values and hits.
 * Several tests clear an enemy away in the middle of something and look at what is left over,
 * because pooled objects are used again.
 */
#include "ai/actions/manoeuvre_actions.h"
#include "ai/actions/skill_actions.h"
#include "ai/considerations/sight_considerations.h"
#include "ai/enemy_test.h"
#include "platform/animation/animator.h"
#include "platform/animation/figure_renderer.h"

namespace {

// Goes 10 to the right of where it stands, with no need of a target. The cooldown of 9 seconds
// keeps a second blink out of the test.
class BlinkAhead : public AITeleportAction {
  Vec3 GetTargetPosition() override { return characterActor->Position() + Vec3(10, 0, 0); }
  void OnComplete() override { CompleteWithCooldown(9); }
};
// Lets the JSON of a test name this type.
REGISTER_TYPE(BlinkAhead)

class ActionTest : public EnemyTest {
 protected:
  /// An action that runs whenever it is not cooling down.
  static std::string Eager(std::string_view type, std::string_view fields = "") {
    // Gives a piece of an action list, with the cooldown and death actions after the eager one.
    // `fields` is put in before another field, so it has to end with a comma if it is not empty.
    return fmt::format(R"({{"type": "{}", {} "runtimeAnimatorController": "idle", "considerations": [
          {{"type": "BlackboardBoolConsideration", "keyName": "CooldownActive", "invert": true}}]}},
        "Do_Cooldown", "Do_Die")",
                       type, fields);
  }
  static bool Flag(const Ref<BaseEnemy>& enemy, const char* name) {
    return enemy->characterActor->GetAnimator()->GetBool(name);
  }
};

TEST_F(ActionTest, TheBruteAppearsPatrolsAndTurnsAtAWall) {
  AddWalls(-30, 10);
  const Ref<BaseEnemy> brute = SpawnEnemy(0, "1001");
  EXPECT_EQ(Doing(brute), "AIAppearAction");
  EXPECT_EQ(brute->brain->currentAction()->_priority, 2);
  TimeUntil([&] { return brute->characterActor->WallCollision(); });
  // Counted from the moment it touches the wall: it stands there for half a second before it
  // turns.
  EXPECT_NEAR(TimeUntil([&] { return !brute->characterActor->IsFacingRight(); }), 0.5, 0.08);
  TimeUntil([&] { return X(brute) < 0; });
}

TEST_F(ActionTest, AnEnemyThatIsHitWhileItAppearsDoesNotAppearASecondTime) {
  const Ref<Hero> hero = SpawnHero(-60);
  const Ref<BaseEnemy> gnawer = SpawnEnemy(0, "1002");
  Figure& figure = gnawer->skeletonAnimation->figure;
  Run(0.4);
  // The hit must fall within the appearance, or the test would prove nothing.
  ASSERT_EQ(figure.AnimationName(), "appear");
  std::vector<std::string> clips;
  // Declared after `clips`, so it is destroyed before the list that its listener fills.
  Subscriptions watching;
  // Listens only from here on, so the appearance that is already playing is not counted, but a
  // second start would be.
  watching += figure.started.Subscribe([&](TrackEntry&) { clips.push_back(figure.AnimationName()); });
  Hit(hero, gnawer, 1);
  Run(0.5);
  // Rules out an empty list, for which the count below would be 0 as well.
  ASSERT_GT(clips.size(), 1);
  EXPECT_EQ(std::ranges::count(clips, "appear"), 0);
}

TEST_F(ActionTest, ALedgeTurnsAPatrolAndHoldsAChaseUntilTheHeroIsBehindIt) {
  // The ledge reaches from -10 to 10, with its top at 2.
  AddWall({0, 1}, {20, 2});
  const Ref<BaseEnemy> brute = Await(units->SpawnEnemy("1001", {0, 2, 0})).As<BaseEnemy>();
  // A height below 1 would mean that it has walked off the ledge.
  EXPECT_FALSE(RunUntil([&] { return brute->characterActor->Position().y < 1; }, 12));

  const Ref<Hero> hero = SpawnHero(17);
  Run(8);
  EXPECT_EQ(Doing(brute), "AIMoveTowardsTargetAction");
  // The hero at 17 is past the right edge, so the chase goes on as an action while the brute waits
  // near 10.
  EXPECT_NEAR(X(brute), 10, 1.2);
  EXPECT_GT(brute->characterActor->Position().y, 1);
  // Now he stands on the ledge, on the other side of the brute, and the way to him is free.
  hero->characterActor->Teleport({-8, 2, 0});
  TimeUntil([&] { return X(brute) < 0; });
}

TEST_F(ActionTest, ABoundPatrolStaysBetweenItsEnds) {
  const Ref<BaseEnemy> enemy = SpawnWith(
      0, R"("Do_Patrol")",
      R"("EnemyBrainConfigs": {"useBoundPatrol": true, "boundPatrolStart": [8, 0], "boundPatrolEnd": [-8, 0]},)");
  TimeUntil([&] { return X(enemy) > 7.5; });
  TimeUntil([&] { return X(enemy) < -7.5; });
  // The ends are at 8 and -8; 0.3 is left for overshooting while it turns.
  EXPECT_FALSE(RunUntil([&] { return std::abs(X(enemy)) > 8.3; }, 10));
}

TEST_F(ActionTest, AnAttackIsFollowedByItsCooldown) {
  const Ref<BaseEnemy> enemy = SpawnWith(0, Eager("AIActionBase"));
  TimeUntil([&] { return Doing(enemy) == "AICooldownAction"; });
  // Measured from the beginning of the rest to the next attack.
  EXPECT_NEAR(TimeUntil([&] { return Doing(enemy) == "AIActionBase"; }), 0.67, 0.04);

  // One that is cleared away meanwhile does not begin its next life with the rest.
  TimeUntil([&] { return Doing(enemy) == "AICooldownAction"; });
  PoolManager::DespawnAll();
  // Much shorter than the rest of 0.67 seconds, so the flag cannot have run out by itself:
  // clearing the enemy away must have reset it.
  Run(0.05);
  EXPECT_FALSE(enemy->blackBoard->GetBool(GameWorldIds::CooldownActive));
}

TEST_F(ActionTest, TheDeadPlayTheirClipOnceAndTheirNextLifeIsNotCutShort) {
  const Ref<Hero> hero = SpawnHero(-60);
  // One pooled brute makes sure that the second spawn gets the same object, which is checked
  // below.
  Await(PoolManager::PrePool("1001", 1));
  const Ref<BaseEnemy> brute = SpawnEnemy(0, "1001");
  Kill(hero, brute);
  Run(1);
  EXPECT_EQ(brute->skeletonAnimation->figure.AnimationName(), "die");
  // A clip that had begun again would stand at an earlier time after this second.
  EXPECT_GT(brute->skeletonAnimation->figure.GetCurrent(0)->Time(), 0.85);
  // With the second that has already run, the body stays for about 1.28 seconds.
  EXPECT_NEAR(TimeUntil([&] { return !brute->Owner().IsActive(); }), 0.28, 0.06);
  ASSERT_TRUE(SpawnEnemy(0, "1001") == brute);
  // A removal still pending from the first death would switch the new life off within these three
  // seconds.
  EXPECT_FALSE(RunUntil([&] { return !brute->Owner().IsActive(); }, 3));
}

TEST_F(ActionTest, ABruteClearedAwayInMidSwingStartsAfreshAndHitsOnce) {
  const Ref<Hero> hero = SpawnHero();
  Await(PoolManager::PrePool("1001", 1));
  const Ref<BaseEnemy> brute = SpawnEnemy(4, "1001");
  // Waits for the swing to be under way, so that the despawn interrupts it.
  TimeUntil([&] { return Flag(brute, "Attack"); });
  PoolManager::DespawnAll();

  ASSERT_TRUE(SpawnEnemy(20, "1001") == brute);
  // Listens from the second life on, so only its hits are counted.
  const auto& hits = Listen<Damage>();
  TimeUntil([&] { return !hits.empty(); });
  // Leaves time for a second hit, which a swing left over from before could cause.
  Run(1);
  EXPECT_EQ(hits.size(), 1);
}

TEST_F(ActionTest, ARushChargesAndStopsShortOfTheFurtherWall) {
  // From 0 the left wall is 12 away and the right one 8, so the charge goes left. It ends at -9,
  // which is 3 short of the wall.
  AddWalls(-12, 8);
  const Ref<BaseEnemy> enemy =
      SpawnWith(0, Eager("AIRushForwardInBound", R"("mapDistance": 20,)"), "", "Enemy3005Brain");
  bool done = false;
  enemy->brain->OnActionSucceeded.Subscribe([&] { done = true; });
  // It stands for about 1.333 seconds before it sets off.
  EXPECT_NEAR(TimeUntil([&] { return X(enemy) < -0.05; }), 1.333, 0.06);
  TimeUntil([&] { return done; });
  EXPECT_NEAR(X(enemy), -9, 0.2);
}

TEST_F(ActionTest, AJumpFollowsItsCurveAndLands) {
  const Ref<BaseEnemy> enemy =
      SpawnWith(0, Eager("AIJumpAction",
                         R"("testDistance": 10, "heightFromEnd": 4, "parabolicCurve": [[0, 0], [0.5, 1], [1, 0]],)"));
  // Half a second is the peak of the curve. The other half brings it down, 10 from where it
  // started.
  Run(0.5);
  EXPECT_NEAR(enemy->characterActor->Position().y, 6, 0.3);
  EXPECT_NEAR(TimeUntil([&] { return Doing(enemy) == "AICooldownAction"; }), 0.5, 0.12);
  EXPECT_NEAR(X(enemy), 10, 0.1);
}

TEST_F(ActionTest, ATeleportIsImmuneFromFadeToFade) {
  const Ref<BaseEnemy> enemy = SpawnWith(0, R"("Do_Appear", )" + Eager("BlinkAhead"));
  TimeUntil([&] { return Flag(enemy, "Teleport"); });
  // The move comes 0.8 seconds after the flag, and the immunity lasts another 0.8 after the move,
  // so the whole teleport takes about 1.6.
  EXPECT_NEAR(TimeUntil([&] { return X(enemy) > 9; }), 0.8, 0.05);
  EXPECT_NEAR(TimeUntil([&] { return !enemy->vitals->takeNoDamage; }), 0.8, 0.05);
}

TEST_F(ActionTest, TheMeleeRhythmSwingsForItsTimeAndAgainAfterItsCooldown) {
  const Ref<Hero> hero = SpawnHero(-9);
  const Ref<BaseEnemy> enemy = SpawnWith(0, Eager("AIMeleeAttackAction"));
  // The target is put on the blackboard by hand.
  enemy->blackBoard->SetGameObject(GameWorldIds::Player, hero->Owner());
  TimeUntil([&] { return Flag(enemy, "Attack"); });
  // One second of swinging and one of rest, so a new attack begins every two seconds.
  EXPECT_NEAR(TimeUntil([&] { return !Flag(enemy, "Attack"); }), 1, 0.05);
  EXPECT_NEAR(TimeUntil([&] { return Flag(enemy, "Attack"); }), 1, 0.07);
}

TEST_F(ActionTest, ABossSkillHoldsBetweenItsClipsUnlessCutShort) {
  const Ref<BaseEnemy> boss = SpawnWith(
      0, R"("Do_Idle")",
      R"("SkillBoss3AnimAction": {"skillId": 1, "animationType2": "appear", "timeAnim1": 2, "cooldown": 1},)");
  const auto skill = boss->GetComponent<SkillBoss3AnimAction>();
  const auto playing = [&] { return boss->blackBoard->GetInt(GameWorldIds::PlayingSkill); };
  skill->Initialize(boss->blackBoard, boss->characterActor);
  skill->DoSkill();
  EXPECT_EQ(playing(), 1);
  // The 2 is timeAnim1, the hold before the second clip.
  EXPECT_NEAR(TimeUntil([&] { return Flag(boss, "Attack2"); }), 1.35 + 2, 0.06);
  // -1 means that no skill is playing.
  EXPECT_NEAR(TimeUntil([&] { return playing() == -1; }), 1 + 0.5, 0.06);
  EXPECT_TRUE(boss->blackBoard->GetBool(GameWorldIds::CanUseSkill1));

  skill->DoSkill();
  Run(1.5);
  // 1.5 seconds in, the hold would go on until 3.35. Cutting it short saves the remaining 1.85,
  // and the end still takes 1.5.
  skill->ForcePlayAnimation2();
  EXPECT_NEAR(TimeUntil([&] { return playing() == -1; }), 1 + 0.5, 0.06);
}

TEST_F(ActionTest, AnExplosionIsDefusedByAHitAndOtherwiseTakesTheEnemyWithIt) {
  const Ref<Hero> hero = SpawnHero(-3);
  const Ref<BaseEnemy> bomb = SpawnEnemy(0, "FuseImp");
  TimeUntil([&] { return Doing(bomb) == "AIExplodeAction"; });
  Run(1);
  // A hit of fire from a boon does not call the explosion off: the enemy still goes, and the hero
  // 3 away is hurt.
  Hit(hero, bomb, 1, DamageType::Fire, SourceDamageType::Boon);
  EXPECT_NEAR(TimeUntil([&] { return !bomb->Owner().IsActive(); }), 0.67 + 1.2, 0.2);
  Run(0.1);
  EXPECT_TRUE(units->enemiesLife.empty());
  EXPECT_FALSE(hero->vitals->IsFullHealth());
}

TEST_F(ActionTest, AShooterFiresOnceAndCompletesAfterItsCooldown) {
  // Takes everything from 1101 but the cooldown and the behaviour, which is a single shot.
  AddTemplate("Gunner", R"({"base": "1101", "Shooter": {"attackCooldown": 1.5}, "Brain": {"behavior": {"actionSets": [
      {"actions": [{"type": "AIShotAction", "considerations": ["If_Always"],
                    "runtimeAnimatorController": ["idle -> attack_0: Attack", "attack_0 -> idle: EndAttack"]}]}]}}})");
  const Ref<Hero> hero = SpawnHero(8);
  const std::deque<Damage>& hits = Listen<Damage>();
  const auto gunner = Await(units->SpawnEnemy("Gunner", Vec3(0))).As<BaseEnemy>();
  // With thinking paused no other action follows the shot, so an empty name marks its completion.
  gunner->brain->PauseThinking(true);
  EXPECT_NEAR(TimeUntil([&] { return Doing(gunner).empty(); }), 1.5, 0.1);
  // A second shot would have this long to hit as well.
  Run(1);
  EXPECT_EQ(hits.size(), 1);
}

TEST_F(ActionTest, AHurtActionClearsItsFlagAndADeathPushesPastAnAttack) {
  const Ref<Hero> hero = SpawnHero(-20);
  const Ref<BaseEnemy> enemy = SpawnWith(0, R"(
      {"type": "AIGetHurtAction", "runtimeAnimatorController": "hurt", "considerations": [{"type": "AIGetDamageConsideration"}]},
      {"type": "AIDeathActionNew", "TimeAnimation": 1, "runtimeAnimatorController": "die", "weight": 0.5,
       "considerations": [{"type": "AIDeathConsideration"}]})");
  enemy->blackBoard->SetBool(GameWorldIds::IsGetHurting, true);
  EXPECT_NEAR(TimeUntil([&] { return !enemy->blackBoard->GetBool(GameWorldIds::IsGetHurting); }), 0.5, 0.08);
  // The hurt action is under way again when the death comes. The enemy must be gone after the
  // death's own second, although that action weighs only 0.5.
  enemy->blackBoard->SetBool(GameWorldIds::IsGetHurting, true);
  Run(0.1);
  Kill(hero, enemy);
  EXPECT_NEAR(TimeUntil([&] { return !enemy->Owner().IsActive(); }), 1, 0.12);
}

TEST_F(ActionTest, AWallBreaksALineAndALineOfSight) {
  const Ref<Hero> hero = SpawnHero(6);
  const Ref<BaseEnemy> enemy = SpawnWith(0, R"("Do_Idle")");
  AIDecisionDetectTargetLineConsideration line;
  line.DetectionDirection = DetectionDirections::Both;
  line.DetectionOriginOffset = {0, 2, 0};
  line.TargetLayer = Layers::PlayerMask;
  line.ObstaclesLayer = Layers::WallMask;
  AILineOfSightConsideration sight;
  sight.ignoreYAxis = true;
  sight.obstacleLayerMask = Layers::WallMask;
  // The wall goes up at the end of the first pass, at 3, between the enemy at 0 and the hero at 6.
  // The same two considerations thus give 1 without it and 0 with it.
  for (const float expected : {1, 0}) {
    for (ConsiderationBase* consideration : std::array<ConsiderationBase*, 2>{&line, &sight}) {
      consideration->Initialize(*enemy->brain);
      EXPECT_EQ(consideration->GetValue(hero), expected);
    }
    AddWall({3, 4}, {0.5f, 8});
  }
}

TEST_F(ActionTest, RangeIsGradedWithinItsBandAndAWallHides) {
  const Ref<Hero> hero = SpawnHero();
  const Ref<BaseEnemy> enemy = SpawnWith(0, R"("Do_Idle")");
  AIInRangeConsideration range;
  FromJson(Json::Parse(R"({"MinDetectionDistance": 2, "MaxDetectionDistance": 6, "DetectionOriginOffset": [0, 2, 0],
                           "TargetLayer": "Player", "ObstaclesLayer": "Wall"})"),
           range, JsonStyle::Asset);
  range.Initialize(*enemy->brain);
  // Puts the hero's near side, not his middle, at the given distance. Half his width is added away
  // from the enemy, and copysign does the same on the left.
  const auto valueAt = [&](float nearSide) {
    hero->characterActor->Teleport({nearSide + std::copysign(hero->characterActor->BodySize.x / 2, nearSide), 0, 0});
    Run(0.1);
    return range.GetValue({});
  };
  // The band runs from 2 to 6. Its middle, 4, gives 1, and 3 gives 0.75; 1.5 and 7 lie outside,
  // and -4 is on the side that is not looked at.
  for (const auto& [distance, value] : std::map<float, float>{{-4, 0}, {1.5f, 0}, {3, 0.75f}, {4, 1}, {7, 0}}) {
    EXPECT_NEAR(valueAt(distance), value, 0.02) << distance;
  }
  // Turns the result round: outside the band counts, inside does not.
  range.CheckOutOfRange = true;
  EXPECT_EQ(valueAt(7), 1);
  EXPECT_EQ(valueAt(4), 0);
  range.CheckOutOfRange = false;
  // The wall stands at 2, so it hides a hero at 4 who is in range.
  AddWall({2, 2}, {0.5f, 4});
  EXPECT_EQ(valueAt(4), 0);
}

}  // namespace
