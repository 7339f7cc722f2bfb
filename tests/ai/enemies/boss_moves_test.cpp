/*
 * Plays the bosses' moves one at a time and measures what comes of them: where a boss lands and
 * which way he faces, where his shots fly, how long things take. Some tests let Begin start the
 * move through the boss's script; others call the skill component themselves, often with the brain
 * switched off so that the script does not interfere. Many expected places follow from the walls
 * at -40 and 40 and from a hero who stands at 0 until he is teleported.
 */
#include "ai/enemies/boss_moves.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/fall.h"
#include "ai/abilities/straight_missile.h"
#include "ai/bosses/boss_3004/boss_3004_skills.h"
#include "ai/bosses/boss_3007/boss_3007_skills.h"
#include "ai/bosses/boss_3009/boss_3009_summons.h"
#include "ai/bosses/boss_3011/boss_3011_beams.h"
#include "ai/bosses/boss_3015/boss_3015_skills.h"
#include "ai/bosses/boss_3019/boss_3019_hats.h"
#include "ai/brains/boss_brains.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/instantiate.h"
#include "platform/draw/line_renderer.h"
#include "platform/math/geometry.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/scenes.h"

namespace {

TEST_F(BossMoves, TheHartSpringsTenBackOrPastTheHeroFromAWall) {
  // Ten back from 10 is 20. From 30 it would be 40, the wall itself, so he springs to -10 instead,
  // ten beyond the hero at 0.
  for (const auto& [from, end] : {std::pair(10, 20), {30, -10}}) {
    const auto boss = Begin("3004", 0, "AI3004MoveDefense", from);
    EXPECT_NEAR(TimeUntil([&] { return Doing(boss) != "AI3004MoveDefense"; }), 0.333, 0.04);
    EXPECT_NEAR(X(boss), end, 0.5);
    EXPECT_NEAR(boss->characterActor->Velocity().x, 0, 0.01);
    // He faces the hero in both cases: at 20 he looks left, at -10 right.
    EXPECT_EQ(boss->characterActor->IsFacingRight(), from > 20) << "it backs away";
    PoolManager::Despawn(Ref(&boss->Owner()));
  }
}

TEST_F(BossMoves, TheHartsLinesShowTheWaysOfHisArrows) {
  const auto boss = SpawnEnemy(20, "3004");
  boss->brain->SetEnabled(false);
  const auto bow = boss->GetComponent<Enemy3004Skill1>();
  // Seen from 20 this point is only 5 to the left but some 30 up, a slope of roughly 80 degrees,
  // so the limit of 30 has to cut the aim down.
  const Vec3 highAbove(15, 30, 0);
  Await(bow->StartAim(highAbove, 30, {}));
  const auto line = Scenes::FindComponent<LineRenderer>()->points;
  Await(bow->Shoot(highAbove, 30, {}));
  // The way is taken from the shift over 0.2 seconds, so the line is compared with the real flight
  // and not with the arrow's rotation.
  const Vec2 start(Shots().at(0)->GetTransform().Position());
  Run(0.2);
  const Vec2 flown = Vec2(Shots().at(0)->GetTransform().Position()) - start;
  EXPECT_NEAR(Math::Angle(line[1] - line[0], flown), 0, 0.5);
  EXPECT_NEAR(Math::Angle(flown, Vec2(-1, 0)), 30, 0.5);
  EXPECT_NEAR(line[1].x, -40, 0.1) << "up to the wall";
  bow->ClearWarning();
  EXPECT_FALSE(Scenes::FindComponent<LineRenderer>());
}

TEST_F(BossMoves, TheRainIsAsWideAsItsAreaToTheNearestArrow) {
  // The counts fit one arrow for each 0.8 of area, with halves going to the even number: 2 / 0.8
  // is 2.5 and gives 2, 2.8 / 0.8 is 3.5 and gives 4, but 3.6 / 0.8 is 4.5 and gives 4 again.
  // Rounding halves up would give 5 there.
  for (const auto& [area, arrows] : {std::pair(0.4f, 0), {1, 1}, {2, 2}, {2.4f, 3}, {2.8f, 4}, {3.6f, 4}, {4.4f, 6}}) {
    AddTemplate("Rain", fmt::format(R"({{"Enemy3004Skill2": {{"fallAreaRange": {}}}}})", area));
    EXPECT_EQ(Instantiate("Rain")->GetComponent<Enemy3004Skill2>()->RainCount(), arrows) << area;
  }
}

TEST_F(BossMoves, EachArrowOfARaidsRainDealsButItsShare) {
  const auto boss = SpawnEnemy(20, "3004");
  boss->brain->SetEnabled(false);
  boss->attributes->AttachModifier(MakeModifier(AttributeType::AttackPercentAdd, MathOperation::Add, -95));
  const auto& hits = Listen<Damage>();
  constexpr float kAside = 4;  // where the arrow that leads the others does not come
  boss->GetComponent<Enemy3004Skill2>()->Launch({X(hero) + kAside, 20, 0}, {X(hero) + kAside, 0, 0}, 0);
  TimeUntil([&] { return !hits.empty(); });
  // The ceiling leaves room for a hit that is rounded up to a whole number.
  EXPECT_LE(hits.front().Value, std::ceil(boss->attributes->GetAttack()));
}

TEST_F(BossMoves, OldFathomsBreathGoesFiveWays) {
  const auto boss = Begin("3005", 6, "AI3005UltimateAction", 15);
  TimeUntil([&] { return Shots().size() == 5; });
  const Vec2 middle(boss->characterActor->Center());
  Run(0.2);
  std::vector<int> ways;
  for (const auto& shot : Shots()) {
    const Vec2 way = Vec2(shot->GetTransform().Position()) - middle;
    ways.push_back(static_cast<int>(std::lround(glm::degrees(std::atan2(way.y, way.x)))));
  }
  // Sorted because the order in which shots are found says nothing about their ways. The angles
  // run from 0, straight right, over 90, straight up, to 180, straight left.
  std::ranges::sort(ways);
  EXPECT_EQ(ways, (std::vector{0, 30, 90, 150, 180}));
}

TEST_F(BossMoves, OldFathomLandsBesideAHeroWhoIsNotNearYet) {
  const auto boss = Begin("3005", 1, "AI3005JumpNearTarget", -30);
  TimeUntil([&] { return Doing(boss) != "AI3005JumpNearTarget"; });
  EXPECT_NEAR(std::abs(X(boss) - X(hero)), 6, 0.5);
  EXPECT_TRUE(boss->characterActor->IsGrounded());

  // Three away is nearer than the six at which he would land, so this time the leap has to be
  // passed over: the turn moves on, he stays put and no cooldown begins.
  hero->characterActor->Teleport(boss->characterActor->Position() + Vec3(3, 0, 0));
  boss->brain->ForceDoNothing();
  // Cleared by hand, or the check below could see the cooldown of the first leap.
  boss->blackBoard->SetBool(GameWorldIds::CooldownActive, false);
  boss->brain.As<EnemyBrain>()->SetBlackBoardAction(1);
  const float before = X(boss);
  RunUntil([&] { return Turn(boss) != 1; }, 2);
  EXPECT_FALSE(boss->blackBoard->GetBool(GameWorldIds::CooldownActive));
  EXPECT_NEAR(X(boss), before, 0.1);
}

TEST_F(BossMoves, SaintNobodySlamsWhereTheHeroStoodAsHeLeapt) {
  const auto boss = Begin("3006", 10, "AI3006GroundPoundAction", 20);
  TimeUntil([&] { return boss->characterActor->Position().y > 1; });
  EXPECT_EQ(CountLogged(LogLevel::Info, "Jump event triggered"), 1);
  // The hero leaves only once the boss is in the air, so a slam at 0 and not at -20 shows that the
  // place was fixed by then.
  hero->characterActor->Teleport(Vec3(-20, 0, 0));
  TimeUntil([&] { return boss->characterActor->Position().y > 13; });
  TimeUntil([&] { return boss->characterActor->IsGrounded(); });
  EXPECT_NEAR(X(boss), 0, 0.2);
  EXPECT_TRUE(boss->brain->GetComponent<Fall>()->EnableGravity);
}

TEST_F(BossMoves, SaintNobodyRaisesTwoPillarsUnderTheHeroAndOneAcross) {
  const auto& spawned = Listen<Damage>();
  const auto boss = Begin("3006", 20, "AI3006WideRangeAction", 25);
  std::map<std::string, std::set<int>> places;
  RunUntil(
      [&] {
        for (const Ref<Drawable>& part : Scenes::FindComponents<Drawable>()) {
          const auto root = part->GetTransform().Root().Owner().name;
          // The name is cut before _3006, which keeps Pillar and LongPillar apart. A pillar has
          // its parts looked at again in each frame, and the set of rounded places keeps such
          // repeats from counting.
          if (root.find("Pillar_3006") != root.npos)
            places[root.substr(0, root.find("_3006"))].insert(std::lround(part->GetTransform().Root().Position().x));
        }
        return Doing(boss) != "AI3006WideRangeAction";
      },
      10);
  EXPECT_EQ(places["LongPillar"], std::set{0});
  EXPECT_FALSE(places["Pillar"].empty());
  EXPECT_GE(spawned.size(), 2u);
}

TEST_F(BossMoves, SkyrendShowsTheWayOfHisNextDashAndKeepsToIt) {
  const auto boss = SpawnEnemy(14, "3007");
  const auto script = boss->brain.As<Enemy3007Brain>();
  // The action that SetNewGroup returns is put on the blackboard, where the current turn is kept.
  boss->blackBoard->SetInt(GameWorldIds::CurrentActionSequence, script->actionSequenceManager.SetNewGroup(1));
  TimeUntil([&] { return Turn(boss) == 32; });
  EXPECT_TRUE(boss->IsOffField());
  EXPECT_NEAR(std::abs(X(boss)), 37.4, 0.1);
  TimeUntil([&] { return script->CrossfireTargetPositionMemory.has_value(); });
  // Copied before the hero moves, so that the dash can be held against the place that was shown.
  const Vec3 shown = *script->CrossfireTargetPositionMemory;
  const float side = X(boss);

  TimeUntil([&] { return Turn(boss) == 33 && Doing(boss) == "AI3007CrossfireDashAction"; });
  EXPECT_FALSE(boss->vitals->takeNoDamage);
  hero->characterActor->Teleport(Vec3(30, 0, 0));
  float nearest = 100;
  RunUntil(
      [&] {
        // He dashes past the place and does not stop there, so the smallest distance over the
        // whole dash is what counts.
        nearest = std::min(nearest, glm::distance(boss->characterActor->Position(), shown));
        return Turn(boss) == 40;
      },
      10);
  EXPECT_LT(nearest, 3) << side;
  Kill(hero, boss);
  EXPECT_FALSE(boss->vitals->IsDead) << "nobody would see it";
  TimeUntil([&] { return !boss->IsOffField(); });
  EXPECT_FALSE(boss->vitals->takeNoDamage);
  EXPECT_NEAR(X(boss), 0, 0.2);
}

TEST_F(BossMoves, SkyrendTeleportsAwayFromWhereTheHeroStoodAsHeBegan) {
  hero->characterActor->Teleport(Vec3(10, 0, 0));
  const auto boss = Begin("3007", 10, "AI3007Teleport", 20);
  // The boss should end left of the middle, away from 10 where the hero stood at the start. Had he
  // gone by the hero's new place at -10, he would have fled to the right.
  hero->characterActor->Teleport(Vec3(-10, 0, 0));
  TimeUntil([&] { return Doing(boss) != "AI3007Teleport"; });
  EXPECT_LT(X(boss), 0);
}

TEST_F(BossMoves, SkyrendTurnsToTheMiddleAsHeDrops) {
  hero->characterActor->Teleport(Vec3(30, 0, 0));
  const auto boss = Begin("3007", 21, "AI3007RollingQuake", 20);
  Run(0.1);
  EXPECT_TRUE(boss->characterActor->IsFacingRight());
  TimeUntil([&] { return Doing(boss) != "AI3007RollingQuake"; });
  // The hero is still on the right at 30, so facing left can only mean that the boss turned
  // towards the middle.
  EXPECT_FALSE(boss->characterActor->IsFacingRight());
}

TEST_F(BossMoves, SkyrendsBallRollsToTheWallAndGoesAMomentLater) {
  const auto boss = SpawnEnemy(0, "3007");
  boss->brain->SetEnabled(false);
  const auto quake = boss->GetComponentInChildren<Enemy3007RollingQuake>();
  Await(quake->Initialize({}));
  // A handle of the test's own, because the skill lets go of the ball at the wall, about a tenth
  // of a second before the ball itself disappears.
  const Rental ball = quake->Projectile;
  quake->StartRoll({1, 0, 0});
  TimeUntil([&] { return !quake->Projectile; });
  EXPECT_NEAR(ball->GetTransform().Position().x, 40, 1);
  EXPECT_NEAR(TimeUntil([&] { return !ball; }), 0.1, 0.04);
}

TEST_F(BossMoves, SkyrendsFeatherHurtsAHeroWhoStandsInItOnlyOnceItFlies) {
  const auto boss = SpawnEnemy(20, "3007");
  boss->brain->SetEnabled(false);
  boss->GetTransform().Find("FeatherA")->SetPosition(hero->MidPosition());
  const auto strike = boss->GetComponent<Enemy3007PhantomStrike>();
  const auto& hits = Listen<Damage>();
  // The second round shows that Initialize makes a feather that has already flown harmless again.
  for (int round = 0; round < 2; ++round) {
    const size_t before = hits.size();
    Await(strike->Initialize({}));
    Run(0.2);
    EXPECT_EQ(hits.size(), before);
    Await(strike->Shoot(hero->MidPosition() + Vec3(10, 0, 0), {}));
    Run(0.2);
    EXPECT_EQ(hits.size(), before + 1);
  }
}

/// A brute with Glutroot's skills.
class GlutrootSkills : public BossMoves {
 protected:
  GlutrootSkills() {
    AddTemplate("Lightning",
                R"({"layer": "Damage", "Rigidbody2D": {"bodyType": "Kinematic"}, "Enemy3009Lightning": {}})");
    // The names must agree with what is registered: lightningPrefab is the template added above,
    // and damageOnTouch is the child called HitBox.
    AddTemplate("Glutroot", R"({"base": "unit_boss", "children": {"HitBox": "unit_touch_box"},
        "Enemy3009Summon": {"config": "Data-Enemy3009Config-EnemyConfiguration-enemy_3009.asset", "lightningPrefab": "Lightning",
                            "warningPrefab": "VFX_3009_LightningWarning", "babyBossPrefab": "1001"},
        "Enemy3009NormalStrike": {"damageOnTouch": "HitBox"}})");
  }
};

TEST_F(GlutrootSkills, HeLeapsToTheFarWallAndHatchesHisYoungAtTheHeros) {
  const auto boss = SpawnEnemy(0, "Glutroot");
  const auto summon = boss->GetComponent<Enemy3009Summon>();
  // The target is left of the middle, so the far wall is the right one, and he lands 5 short of it
  // at 35. The young then hatch at the other end, near -38.
  Await(summon->StartJump({-10, 2, 0}, {}));
  EXPECT_NEAR(X(boss), 35, 0.1);

  Await(summon->StartLightningAttack({}));
  // Four alive are the boss himself and three young.
  EXPECT_NEAR(TimeUntil([&] { return units->enemiesLife.size() == 4; }), 0.5, 0.05);
  for (const auto& young : units->enemiesLife) {
    if (young != boss) EXPECT_NEAR(X(young), -38, 1);
  }
  // This brood needs half a second to hatch and the boss dies at once, so the second that follows
  // covers its hatching. The list must lose the first three young as well.
  Await(summon->StartLightningAttack({}));
  Kill(hero, boss);
  Run(1);
  EXPECT_TRUE(units->enemiesLife.empty()) << "nor does one that hatches after his death live";
}

TEST_F(GlutrootSkills, HeLandsFifteenBesideTheHeroOnTheSafeSide) {
  const auto boss = SpawnEnemy(30, "Glutroot");
  const auto strike = boss->GetComponent<Enemy3009NormalStrike>();
  const auto landing = [&](float heroAt) { return strike->CalculateJumpPosition({heroAt, 2, 0})->x; };
  EXPECT_NEAR(landing(0), 15, 0.1) << "his own side";
  // On his own side he would land at 24 + 15 = 39, too close to the wall at 40, so he takes the
  // other side, 24 - 15 = 9.
  EXPECT_NEAR(landing(24), 9, 0.1) << "the wall is a step from 39";
  // He stands 10 from this target, already within the 15 he would leap to, so he does not move.
  Await(strike->StartJumping({20, 2, 0}, {}));
  EXPECT_NEAR(X(boss), 30, 0.1) << "near enough";
}

TEST_F(BossMoves, GlutrootFindsTheMiddleOfTheWidestArena) {
  // The middle is (100 + 204) / 2 = 152. From 202 the left wall is 102 away, so the search for
  // walls has to reach that far.
  AddWalls(100, 204);
  const auto boss = SpawnEnemy(202, "3009");
  boss->GetComponentInChildren<Enemy3009MovingWall>()->Move();
  EXPECT_NEAR(X(boss), 152, 0.1);
}

TEST_F(BossMoves, GlutrootDoesNotTurnForTheLeapToTheWall) {
  const auto boss = Begin("3009", 30, "AI3009JumpBackAction", 20);
  // Turned away from the hero at 0 on purpose: a boss who faced his target again before leaping
  // would end up looking left.
  boss->FacingTarget(Vec3(40, 0, 0));
  TimeUntil([&] { return Turn(boss) != 30; });
  EXPECT_TRUE(boss->characterActor->IsFacingRight());
}

TEST_F(BossMoves, GlutrootSendsWallsThreeTimesAndDropsTwice) {
  hero->characterActor->Teleport(Vec3(-20, 0, 0));
  const auto boss = Begin("3009", 10, "AI3009MovingWallAction", 10);
  std::vector<float> cooldowns;
  int drops = 0;
  // It stays subscribed for the second half as well, so drops counts the landings from the whole
  // test.
  boss->brain->OnCurrentActionChanged.Subscribe([&](Ref<ActionBase> before, Ref<ActionBase> next) {
    // The cooldown is read as a wall action gives way to the next one, when its own value is on
    // the blackboard: 3 seconds after the first two and 0.67 after the last.
    if (before && TypeNameOf(*before) == "AI3009WallAction")
      cooldowns.push_back(boss->blackBoard->GetFloat(GameWorldIds::CooldownTimer));
    if (next && TypeNameOf(*next) == "AI3009SuperheroLandingAction") ++drops;
  });
  TimeUntil([&] { return Turn(boss) != 10 && Turn(boss) != 11; });
  EXPECT_NEAR(X(boss), 0, 0.1) << "he dug himself to the middle first";
  EXPECT_EQ(cooldowns, (std::vector{3.0f, 3.0f, 0.67f}));

  boss->blackBoard->SetInt(GameWorldIds::CurrentActionSequence,
                           boss->brain.As<EnemyBrain>()->actionSequenceManager.SetNewGroup(0));
  TimeUntil([&] { return Turn(boss) > 1; });
  EXPECT_EQ(drops, 2);
  EXPECT_TRUE(boss->characterActor->IsGrounded());
}

TEST_F(BossMoves, TheUnblinkingHangsFiveNeedlesAndLoosesThemOneByOne) {
  hero->characterActor->Teleport(Vec3(-35, 0, 0));
  const auto boss = Begin("3011", 2, "AI3011HomingSwordsAction", 20);
  TimeUntil([&] { return Shots().size() == 5; });
  std::vector<Vec2> places;
  for (const auto& needle : Shots()) places.emplace_back(needle->GetTransform().Position());
  // Sorted by x, so the order of spawning does not matter. The needles hang 3 apart around the
  // middle of the room, not around the hero at -35 or the boss at 20.
  std::ranges::sort(places, {}, &Vec2::x);
  EXPECT_EQ(places, (std::vector<Vec2>{{-6, 5}, {-3, 5}, {0, 5}, {3, 5}, {6, 5}}));

  const auto flying = [] {
    return std::ranges::count_if(Shots(), [](const Ref<StraightMissile>& needle) { return needle->Launching(); });
  };
  TimeUntil([&] { return flying() == 1; });
  EXPECT_NEAR(TimeUntil([&] { return flying() == 2; }), 0.34, 0.04);
  TimeUntil([&] { return Shots().empty(); });
}

TEST_F(BossMoves, TheUnblinkingsBeamsComeFromEitherSideInTurn) {
  const auto boss = Begin("3011", 1, "AI3011HorizontalBeamAction", 20);
  std::vector<bool> fromLeft;
  bool wasThere = false;
  const double seconds = TimeUntil([&] {
    const auto beam = Scenes::FindComponent<Enemy3011Beam>();
    // Noted only in the frame a beam appears, so a beam that lasts many frames counts once. This
    // needs a frame without a beam between two of them.
    if (beam && !wasThere) fromLeft.push_back(beam->GetTransform().Position().x < X(hero));
    wasThere = static_cast<bool>(beam);
    return Doing(boss) != "AI3011HorizontalBeamAction";
  });
  EXPECT_NEAR(seconds, 15, 0.3);
  ASSERT_EQ(fromLeft.size(), 3u);
  // Which side comes first is left open; the second must differ from it and the third must match
  // it.
  EXPECT_NE(fromLeft[0], fromLeft[1]);
  EXPECT_EQ(fromLeft[0], fromLeft[2]);
}

TEST_F(BossMoves, WickthroatsLanternsFallOnTheHeroAndBesideHim) {
  const auto boss = SpawnEnemy(0, "3015");
  boss->brain->SetEnabled(false);
  const auto landing = [&](float heroAt) {
    // The offsets follow the way he faces, so he has to be turned first. With 4, 0 and 4 around 10
    // the lanterns fall behind the hero at 14, on him at 10 and before him at 6. For a hero at 38
    // the first would be 42 and is held at 40.
    boss->FacingTarget({heroAt, 0, 0});
    std::vector<float> places;
    for (const Vec3& point :
         boss->GetComponent<Enemy3015Shoot>()->CalculateGrenadesEndPoint({heroAt, 2, 0}, 3, {4, 0, 4}))
      places.push_back(point.x);
    return places;
  };
  EXPECT_EQ(landing(10), (std::vector{14.0f, 10.0f, 6.0f}));
  EXPECT_EQ(landing(-10), (std::vector{-14.0f, -10.0f, -6.0f}));
  EXPECT_EQ(landing(38), (std::vector{40.0f, 38.0f, 34.0f})) << "none falls beyond the wall";
}

TEST_F(BossMoves, WhoDiesInTheAirFalls) {
  for (const auto& [key, turn, action] :
       {std::tuple("3012", 2, "AIJumpingAction"), {"3009", 0, "AI3009JumpingAction"}}) {
    const auto boss = Begin(key, turn, action, 20);
    TimeUntil([&] { return boss->characterActor->Position().y > 15; });
    Kill(hero, boss);
    Run(1.5);
    // A body that had been put away would prove nothing about the fall.
    EXPECT_TRUE(boss->Owner().IsActive());
    EXPECT_NEAR(boss->characterActor->Position().y, 0, 0.1) << key;
  }
}

TEST_F(BossMoves, LordClinkersGunsFireSixRoundsABurstAtEveryFrameRate) {
  // One group with one action leaves the script nothing to do but shoot.
  AddTemplate("Gunner", R"({"base": "3014", "EnemyBrainVer2": {"phaseConfigs": [
      {"AllGroups": [{"GroupId": 0, "SelectionWeight": 1, "Actions": [1]}]}]}})");
  for (const double rate : {47, 60, 144}) {
    frameSeconds = 1 / rate;
    const auto boss = SpawnEnemy(20, "Gunner");
    TimeUntil([&] { return Doing(boss) == "AI3014ShootAction"; });
    std::set<const StraightMissile*> flying;
    int rounds = 0;
    TimeUntil([&] {
      std::set<const StraightMissile*> now;
      for (const auto& shot : Shots()) now.insert(&*shot);
      // A frame is a round if it shows a shot that the frame before did not have, however many
      // appear together. The test for inclusion needs both sides in the same order, which the sets
      // give.
      rounds += !std::ranges::includes(flying, now);
      flying = std::move(now);
      return Doing(boss) != "AI3014ShootAction";
    });
    EXPECT_EQ(rounds, 2 * 6) << rate;
    PoolManager::Despawn(Ref(&boss->Owner()));
    // Gives the last shots time to go. The next pass begins with an empty set, so a leftover shot
    // would be counted as a round.
    Run(2);
  }
}

TEST_F(BossMoves, AMoveFollowsItsArcOrSlowsDownOrStopsAtAWall) {
  const auto mover = SpawnEnemy(0);
  const Ref<CharacterActor> body = mover->characterActor;
  const auto halfway = [&](CurveMove move) {
    body->Teleport(Vec3(0, 5, 0));
    const Task<> task = MoveAlongCurve(body, std::move(move), {});
    Run(0.5);
    const Vec3 place = body->Position();
    // Read in the middle of the move; the task is then awaited to its end, so that it cannot pull
    // on the body during the next move.
    Await(task);
    return place;
  };
  // The path runs level at 5 and the arc adds about 4 at its middle, which makes 9.
  EXPECT_NEAR(halfway({.end = {10, 5, 0}, .duration = 1, .height = Arc(8)}).y, 9, 0.3);
  // An even move would be at 5 by now. Taking a share of the remaining way covers most of it early
  // and slows towards the end.
  EXPECT_GT(halfway({.end = {10, 5, 0}, .duration = 1, .ofRemainingWay = true}).x, 8);

  const auto early = [&](double rate) {
    frameSeconds = 1 / rate;
    body->Teleport(Vec3(0, 5, 0));
    const Task<> task = MoveAlongCurve(body, {.end = {10, 5, 0}, .duration = 1, .ofRemainingWay = true}, {});
    Run(0.2);
    const float x = body->Position().x;
    Await(task);
    return x;
  };
  // A fixed share for each frame would get further at 60 frames a second than at 30, so the share
  // must depend on the length of the frame.
  EXPECT_NEAR(early(30), early(60), 0.5);

  AddWall({13, 5}, {2, 20});
  body->Teleport(Vec3(5, 0, 0));
  // The wall is 2 wide around 13, so its near face is at 12 and the body's centre stops half a
  // width before that. The end at 25 lies beyond the wall, and the move must finish all the same
  // and leave no speed behind.
  Await(MoveAlongCurve(body, {.end = {25, 0, 0}, .duration = 0.5f, .inPhysicsSteps = true}, {}));
  EXPECT_NEAR(X(mover), 12 - body->BodySize.x / 2, 0.2);
  EXPECT_NEAR(body->Velocity().x, 0, 0.01);
}

TEST_F(BossMoves, AHatBesideAHeroAtTheWallStaysInTheRoom) {
  const auto boss = SpawnEnemy(20, "3019");
  boss->brain->SetEnabled(false);
  const auto game = boss->GetComponentInChildren<Enemy3019SummonAction>();
  const auto hats = Await(game->Summon({0, 5}, 6, {}));
  Await(game->HatFlyToPosition(hats, {37, 5, 0}, {{0, 0}, {6, 0}, {-6, 0}}, 0.3f, {}));
  // The second hat takes the second offset: 37 + 6 = 43 would be outside, so it stops with its
  // edge at the wall.
  EXPECT_NEAR(X(hats.at(1)), 40 - hats[1]->characterActor->DefaultBodySize().x / 2, 0.1);
}

}  // namespace
