/*
 * Drives a spawned hero with held and tapped keys, or with a scripted component, and checks where
 * he ends up, how fast he moves and which state he is in. The tests put their own boxes, given by
 * centre and size, on the fixture's floor. Several change parameters in the setUp argument of
 * Spawn, which runs before the hero is activated. Timing rules are swept over delays, heights or
 * frame rates.
 */
#include "hero_test.h"
#include "movement/input/character_brain.h"
#include "movement/states/dash.h"
#include "movement/states/jump.h"
#include "movement/states/material_controller.h"
#include "movement/states/zq_movement.h"

namespace {

// These settings are global, so a pair of layers that a dash switches off stays off for later
// heroes unless it is switched back.
bool PlayerMeets(int layer) { return PhysicsSettings::Get().LayersCollide(Layers::Player, layer); }

TEST_F(HeroTest, RunsAcrossTheViewInThreeSecondsAndFollowsHisSpeedStat) {
  Spawn();
  Hold(Control::A, 3);
  EXPECT_NEAR(X(), -59, 1);
  EXPECT_FALSE(body->IsFacingRight());
  EXPECT_EQ(Clip(), "move");
  Run(0.12);
  EXPECT_EQ(body->Velocity().x, 0);
  EXPECT_EQ(Clip(), "idle");

  hero->attributes->AddBase(AttributeType::MovementSpeed, 10);
  Hold(Control::D, 0.5);
  // The stat adds to the speed directly: about 20 before, as the 59 units in 3 s show, and 30
  // after adding 10.
  EXPECT_NEAR(body->Velocity().x, 30, 0.01);
}

TEST_F(HeroTest, CrouchingAndMudSlowHimAndRunningSpeedsHimUp) {
  // The mud covers x from -90 to -10. He starts to its right, and after turning he runs into it,
  // where 20 * 0.5 gives the 10 expected at the end.
  Box({-50, 0.1}, {80, 0.2})->Owner().tag = "Mud";
  Spawn({0, 0, 0}, [&] {
    hero->Owner().AddComponent<MaterialController>()->materialsProperties = std::make_shared<MaterialsProperties>(
        MaterialsProperties{.surfaces = {{{.tagName = "Mud", .speedMultiplier = 0.5f}}}});
  });
  InputFeed::Press(Control::D);
  Hold(Control::F1, 0.5);
  EXPECT_NEAR(body->Velocity().x, 26, 0.01);
  // Hold releases the key without a further step, so speed and size are still read as he crouches.
  Hold(Control::Ctrl, 0.8);
  EXPECT_NEAR(body->Velocity().x, 6, 0.01);
  EXPECT_NEAR(body->BodySize.y, 3, 0.01);
  InputFeed::Release(Control::D);
  Hold(Control::A, 3);
  EXPECT_NEAR(body->Velocity().x, -10, 0.01);
}

TEST_F(HeroTest, JumpHeightFollowsTheButtonAndThereIsOneAirJump) {
  Spawn({0, 0, 0}, [&] { State<Jump>().verticalMovementParameters = {}; });
  InputFeed::Press(Control::Space);
  EXPECT_NEAR(HighestIn(1.2), 2.25, 0.12);
  InputFeed::Release(Control::Space);
  Step();

  Hold(Control::Space, 0.16);
  const float rise = body->Velocity().y;
  Step();
  EXPECT_NEAR(body->Velocity().y, rise / 2, 0.3);

  std::vector<float> airJumps;
  State<Jump>().OnNotGroundedJumpPerformed.Subscribe([&] { airJumps.push_back(body->NotGroundedTime); });
  for (int press = 0; press < 30; ++press) Tap(Control::Space);
  EXPECT_THAT(airJumps, testing::ElementsAre(testing::FloatNear(0.51, 0.02)));
}

TEST_F(HeroTest, AKeyThatBouncesJumpsNoHigher) {
  Spawn();
  Hold(Control::Space, 0.02);
  Hold(Control::Space, 0.04);
  EXPECT_LT(HighestIn(1), 7);
}

TEST_F(HeroTest, APressJustBeforeHeLandsJumpsAgainButOnlyOnce) {
  Spawn();
  int jumps = 0;
  State<Jump>().OnJumpPerformed.Subscribe([&] { ++jumps; });
  Hold(Control::Space, 0.5);
  Tap(Control::Space);  // his air jump
  // Low and falling, he is close enough to the floor for the press to be remembered; with the air
  // jump spent, it cannot act at once.
  ASSERT_TRUE(RunUntil([&] { return body->Velocity().y < 0 && Y() < 2.5f; }, 3));
  ASSERT_EQ(jumps, 2);
  Tap(Control::Space);
  EXPECT_EQ(jumps, 2);
  Run(0.2);
  EXPECT_EQ(jumps, 3);
  EXPECT_GT(Y(), 1);
  Run(2);
  EXPECT_EQ(jumps, 3);
}

TEST_F(HeroTest, AJumpPressedUpToAFifthOfASecondBeforeHeLandsIsMadeAtAnyFrameRate) {
  for (const double rate : {20, 60, 144}) {
    frameSeconds = 1 / rate;
    for (float height = 10; height < 33; height += 0.4f) {
      // Without air jumps, a press in the air can only be kept for the landing. The changing
      // height varies how long before the landing it comes.
      Spawn({0, height, 0}, [&] { State<Jump>().verticalMovementParameters.availableNotGroundedJumps = 0; });
      int jumps = 0;
      State<Jump>().OnJumpPerformed.Subscribe([&] { ++jumps; });
      TapKey(Control::Space);
      Step();
      const double pressed = Clock::Time();
      ASSERT_TRUE(RunUntil([&] { return body->IsGrounded() || jumps > 0; }, 1));
      const double early = Clock::Time() - pressed;
      Run(0.1);
      // Up to 0.2 s the jump is required and beyond 0.28 s it is forbidden. The gap between them,
      // where nothing is demanded, is wider than the 0.05 s frame of the slowest rate.
      if (early < 0.2001) EXPECT_EQ(jumps, 1) << early << " s before, at " << rate;
      if (early > 0.28) EXPECT_EQ(jumps, 0) << early << " s before, at " << rate;
      hero->Owner().DestroyNow();
    }
  }
}

TEST_F(HeroTest, AJumpPressedOnTheWayDownFromALedgeIsMadeWhereverHeIs) {
  Box({-20, 3.75}, {40, 7.5});
  for (int hundredths = 4; hundredths < 36; hundredths += 2) {
    Spawn({-1, 7.5f, 0});
    int jumps = 0;
    State<Jump>().OnJumpPerformed.Subscribe([&] { ++jumps; });
    InputFeed::Press(Control::D);
    ASSERT_TRUE(RunUntil([&] { return !body->IsGrounded(); }, 1));
    Run(hundredths / 100.0);
    Tap(Control::Space);
    Run(0.4);
    EXPECT_EQ(jumps, 1) << hundredths;
    InputFeed::Release(Control::D);
    hero->Owner().DestroyNow();
  }
}

TEST_F(HeroTest, JumpsOntoALedgeTwoHeroesHighAndDropsThroughItUnlessItsTagIsAskedFor) {
  const Ref<BoxCollider2D> ledge = Box({0, 7.75}, {12, 0.5}, "One_Way_Platform");
  Spawn();
  Hold(Control::Space, 1);
  ASSERT_NEAR(Y(), 8, 0.05);

  // With the filter on, a one-way platform without the tag holds him, so S does nothing until the
  // tag is set below.
  State<JumpDown>().jumpDownParameters.filterByTag = true;
  Hold(Control::S, 0.5);
  EXPECT_NEAR(Y(), 8, 0.05);
  ledge->Owner().tag = "JumpDown";
  Tap(Control::S);
  EXPECT_EQ(Role(), StateRole::JumpDown);
  Hold(Control::S, 1);
  EXPECT_NEAR(Y(), 0, 0.05);
  EXPECT_EQ(Role(), StateRole::Movement);
}

TEST_F(HeroTest, ASecondDirectionKeyNeitherSlowsHisJumpNorKeepsHimOnALedge) {
  std::vector<float> jumps;
  for (const Control key : {Control::Space, Control::W}) {
    Spawn();
    InputFeed::Press(Control::D);
    Hold(key, 0.4);
    jumps.push_back(X());
    InputFeed::Release(Control::D);
    hero->Owner().DestroyNow();
  }
  EXPECT_NEAR(jumps[0], jumps[1], 0.1);

  Box({0, 7.75}, {40, 0.5}, "One_Way_Platform");
  Spawn({0, 8, 0});
  InputFeed::Press(Control::D);
  Run(0.1);
  Tap(Control::S);
  EXPECT_EQ(Role(), StateRole::JumpDown);
  InputFeed::Release(Control::D);
}

TEST_F(HeroTest, StandsStillAndFallsStraightWhileDownIsHeld) {
  Box({0, 7.75}, {40, 0.5}, "One_Way_Platform");
  Spawn({0, 8, 0});
  InputFeed::Press(Control::D);
  Run(0.3);
  InputFeed::Press(Control::S);
  Step(2);
  ASSERT_EQ(Role(), StateRole::JumpDown);
  const float start = X();
  ASSERT_TRUE(RunUntil([&] { return body->IsGrounded(); }, 1));
  Run(0.3);
  EXPECT_NEAR(X(), start, 0.1);

  InputFeed::Release(Control::S);
  Run(0.3);
  EXPECT_GT(X(), start + 3);
  InputFeed::Release(Control::D);
}

TEST_F(HeroTest, EarlierJumpsSpoilNeitherTheNextNorTheGraceAfterALedge) {
  // The top is at 20 and the right edge at x = 5; the heights expected below are therefore jumps
  // of more than 8 and 7 units.
  Box({-5, 10}, {20, 20});
  Spawn({0, 20, 0});
  InputFeed::Press(Control::Space);
  Run(0.06);
  Tap(Control::J);
  InputFeed::Release(Control::Space);
  Run(2);
  InputFeed::Press(Control::Space);
  EXPECT_GT(HighestIn(1), 28);
  InputFeed::Release(Control::Space);

  InputFeed::Press(Control::D);
  ASSERT_TRUE(RunUntil([&] { return !body->IsGrounded(); }, 1));
  Step(2);
  InputFeed::Press(Control::Space);
  EXPECT_GT(HighestIn(0.5), 27);
}

TEST_F(HeroTest, DashPassesThroughAttacksAtFirstAndThenCoolsDown) {
  Spawn({0, 0, 0}, [&] {
    State<Dash>().duration = 0.4f;
    State<Dash>().minimumTimeBetweenDashes = 1;
  });
  Tap(Control::K);
  EXPECT_EQ(Clip(), "dash");
  // The dash meets the two layers again at different times: Damage between 0.24 and 0.30 s after
  // the tap, ObstacelEnemy only when the dash ends after about 0.4 s.
  Run(0.24);
  EXPECT_FALSE(PlayerMeets(Layers::Damage));
  Run(0.06);
  EXPECT_TRUE(PlayerMeets(Layers::Damage));
  EXPECT_FALSE(PlayerMeets(Layers::ObstacelEnemy));
  EXPECT_NEAR(SecondsInState(), 0.08, 0.03);
  EXPECT_TRUE(PlayerMeets(Layers::ObstacelEnemy));

  Run(0.45);
  Tap(Control::K);
  EXPECT_EQ(Role(), StateRole::Movement);
  Run(0.1);
  Tap(Control::K);
  ASSERT_EQ(Role(), StateRole::Dash);
  // Destroying him in mid-dash must restore both layers too.
  hero->Owner().DestroyNow();
  EXPECT_TRUE(PlayerMeets(Layers::Damage) && PlayerMeets(Layers::ObstacelEnemy));
}

TEST_F(HeroTest, OneLevelAirDashForEachLandingAndNoneThroughAWall) {
  Box({6, 50}, {0.2, 100});
  // With no wait between dashes, the second one is refused for the count of air dashes and not for
  // the cooldown.
  Spawn({0, 90, 0}, [&] { State<Dash>().minimumTimeBetweenDashes = 0; });
  for (int landing = 0; landing < 2; ++landing) {
    const float height = Y();
    Tap(Control::K);
    EXPECT_EQ(Clip(), "dash_air");
    Run(0.2);
    EXPECT_NEAR(Y(), height, 0.01);
    EXPECT_LT(X(), 6);
    Run(0.1);
    Tap(Control::K);
    EXPECT_EQ(Role(), StateRole::Movement);
    Run(2);
    Hold(Control::Space, 0.36);
  }
}

TEST_F(HeroTest, ASecondAirDashIsReadyAsTheFirstEnds) {
  Spawn({0, 90, 0}, [&] { State<Dash>().availableNotGroundedDashes = 2; });
  for (const StateRole expected : {StateRole::Dash, StateRole::Dash, StateRole::Movement}) {
    Tap(Control::K);
    EXPECT_EQ(Role(), expected);
    Run(0.45);
  }
}

TEST_F(HeroTest, AJumpInTheStepAfterLandingStillGivesTheAirDashBack) {
  Spawn({0, 30, 0}, [&] { State<Dash>().minimumTimeBetweenDashes = 0; });
  Tap(Control::K);
  ASSERT_TRUE(RunUntil([&] { return body->IsGrounded(); }, 3));
  // RunUntil stopped in the step he touched down, so this jump leaves him hardly any time on the
  // ground.
  Hold(Control::Space, 0.2);
  Tap(Control::K);
  EXPECT_EQ(Role(), StateRole::Dash);
}

TEST_F(HeroTest, ALedgeInFrontOfAThinWallDoesNotLetADashThrough) {
  Box({5, 5}, {0.1, 10});
  // Spans x from 1 to 5 and so ends inside the wall, which covers 4.95 to 5.05. The starts put him
  // left of the ledge, at its edge and beneath it.
  Box({3, 2}, {4, 0.5}, "One_Way_Platform");
  for (const float start : {-1.f, 0.05f, 1.f, 3.5f}) {
    Spawn({start, 0, 0});
    Tap(Control::K);
    Run(0.5);
    EXPECT_LT(X(), 4.1) << start;
    hero->Owner().DestroyNow();
  }
}

/// Presses the AI's buttons by the count of physics steps, which no frame rate changes.
class ScriptedPlayer : public Component {
 public:
  static constexpr int kExecutionOrder = -5;

  // Walks right for 70 steps and then left, holds jump from step 30 to 59 and dashes at steps 52
  // and 110, the first time with the jump still held.
  void OnPhysicsStep() override {
    CharacterBrain& brain = *GetComponent<CharacterBrain>();
    brain.characterActions.SetMovement({step < 70 ? 1 : -1, 0});
    brain.characterActions.SetJump(step >= 30 && step < 60);
    brain.characterActions.SetDash(step == 52 || step == 110);
    brain.UpdateBrainValues(0);
    // Stops at 150 entries, so runs that last at least that many steps give paths of equal length
    // whatever the frame rate; entry i is the position seen in step i.
    if (++step <= 150) path.push_back(GetComponent<CharacterActor>()->Position());
  }

  int step = 0;
  std::vector<Vec3> path;
};

TEST_F(HeroTest, TheSameInputsGiveTheSamePathAtAnyFrameRate) {
  std::vector<std::vector<Vec3>> paths;
  for (const double rate : {30, 60, 144}) {
    frameSeconds = 1 / rate;
    Spawn();
    hero->characterBrain->SetBrainType(true);
    const Ref<ScriptedPlayer> player = hero->Owner().AddComponent<ScriptedPlayer>();
    Run(3.2);
    paths.push_back(player->path);
    hero->Owner().DestroyNow();
  }
  // Shows that the jump took place, since paths of a hero who never moved would agree as well.
  EXPECT_GT(paths[0].at(50).y, 8);
  for (size_t step = 0; step < paths[0].size(); ++step) {
    for (const auto& path : paths) ASSERT_LT(glm::distance(path.at(step), paths[0][step]), 1e-3) << step;
  }
}

}  // namespace
