/*
 * Plays sequences of key presses to a spawned hero and checks which attack steps start, what
 * interrupts them and what becomes of presses made too early. Watch subscribes the steps vector to
 * one combo state of the hero just spawned, so it has to follow Spawn, and Mash supplies a steady
 * run of attack presses. Many tests sweep the delay between two presses in hundredths of a second,
 * with a fresh hero for each delay.
 */
#include "movement/states/attack.h"

#include "domain/messages/combat_messages.h"
#include "hero_test.h"
#include "movement/states/dash.h"
#include "movement/states/jump.h"
#include "platform/core/bus.h"

namespace {

using testing::ElementsAre;

class ComboTest : public HeroTest {
 protected:
  template <class Combo>
  void Watch() {
    State<Combo>().OnAnAttackStarted.Subscribe([this](int step) { steps.push_back(step); });
  }
  // A round steps twice in Tap and then runs 0.06 s, while the loop counts it as 0.1 s. Eight
  // additions of 0.1 come out just under 0.8 in floating point, so Mash(0.8) makes nine rounds.
  void Mash(double seconds) {
    for (double time = 0; time < seconds; time += 0.1) {
      Tap(Control::J);
      Run(0.06);
    }
  }

  std::vector<int> steps;
};

TEST_F(ComboTest, ASecondPressChainsAtTheCancelEventAndTheComboWrapsRound) {
  Spawn();
  Watch<GroundAttack>();
  Tap(Control::J);
  Run(0.06);
  Tap(Control::J);
  EXPECT_EQ(Clip(), "attack_0");
  Run(0.08);
  EXPECT_EQ(Clip(), "attack_1");
  // NextAttack is the step a further press would start, so it is already 2 while step 1 plays.
  EXPECT_EQ(machine->NextAttack, 2);
  Mash(0.6);
  EXPECT_THAT(steps, ElementsAre(0, 1, 2, 3, 0));
  EXPECT_GT(X(), 4);

  Run(1.5);
  EXPECT_EQ(Role(), StateRole::Movement);
  EXPECT_EQ(Clip(), "idle");
  EXPECT_EQ(machine->NextAttack, 0);
}

TEST_F(ComboTest, ABlowEndsTheStepAndTheNextPressOpensANewCombo) {
  Spawn();
  Watch<GroundAttack>();
  Mash(0.3);
  ASSERT_THAT(steps, ElementsAre(0, 1));
  std::vector<int> ended;
  // Subscribed only now, so the end of step 0 is not recorded and the list holds just the step
  // that the forced change cuts short.
  State<GroundAttack>().OnAnAttackEnded.Subscribe([&](int step) { ended.push_back(step); });
  machine->ForceState(StateRole::GetHurt);
  EXPECT_THAT(ended, ElementsAre(1));
  Run(0.3);
  Tap(Control::J);
  EXPECT_THAT(steps, ElementsAre(0, 1, 0));
}

TEST_F(ComboTest, APressInTheVeryStepAfterTheCancelEventIsNotLost) {
  Spawn();
  Tap(Control::J);
  // RunUntil stops in the first step that satisfies the condition, which puts the press directly
  // after the cancel event.
  ASSERT_TRUE(RunUntil([&] { return State<GroundAttack>().CurrentAttack().IsInCancelCursor(); }, 1));
  Tap(Control::J);
  EXPECT_EQ(Clip(), "attack_1");
}

TEST_F(ComboTest, NoPressIsLostWhereAComboEnds) {
  // The delay decides whether the second press chains or opens a new combo; either way two starts
  // must be recorded. The steps outlive the hero, so they are cleared for each round.
  for (int hundredths = 50; hundredths < 75; ++hundredths) {
    Spawn();
    steps.clear();
    Watch<GroundAttack>();
    TapKey(Control::J);
    Run(hundredths / 100.0);
    TapKey(Control::J);
    Run(0.1);
    EXPECT_EQ(steps.size(), 2u) << hundredths;
    hero->Owner().DestroyNow();
  }
}

TEST_F(ComboTest, NoSkillIsLostWhereAComboEnds) {
  frameSeconds = 0.01;
  for (int hundredths = 50; hundredths < 75; ++hundredths) {
    Spawn();
    Tap(Control::J);
    Run(hundredths / 100.0);
    machine->EnqueueTransition(StateRole::ActiveSkill);
    Tap(Control::L);
    EXPECT_EQ(Role(), StateRole::ActiveSkill) << hundredths;
    hero->Owner().DestroyNow();
  }
}

TEST_F(ComboTest, ADashOrAJumpIsMadeWhicheverStepItIsPressedIn) {
  frameSeconds = 0.01;
  for (const bool inTheAir : {false, true}) {
    for (const Control key : {Control::K, Control::Space}) {
      for (int hundredths = 5; hundredths < 70; ++hundredths) {
        Spawn();
        int moves = 0;
        float start = 0;
        State<Dash>().OnDashStart.Subscribe([&] { start = X(); });
        // A dash counts only if it ended somewhere other than where it began, so one cut off
        // before it moved him is not taken for a made move.
        State<Dash>().OnDashEnd.Subscribe([&] { moves += X() != start; });
        if (inTheAir) Hold(Control::Space, 0.3);
        // Subscribed after the hold above, so that the jump which takes him into the air is not
        // counted.
        State<Jump>().OnJumpPerformed.Subscribe([&] { ++moves; });
        Tap(Control::J);
        Run(hundredths / 100.0);
        Tap(key);
        Run(0.5);
        EXPECT_EQ(moves, 1) << (key == Control::K ? "dash" : "jump") << " after " << hundredths << ", " << inTheAir;
        hero->Owner().DestroyNow();
      }
    }
  }
}

TEST_F(ComboTest, OfMovesPressedInARowNoneCutsTheOneBefore) {
  frameSeconds = 0.01;
  for (const auto& [first, then] : {std::pair{Control::K, Control::J},
                                    {Control::Space, Control::J},
                                    {Control::J, Control::Space},
                                    {Control::K, Control::Space}}) {
    for (int hundredths = 12; hundredths < 40; ++hundredths) {
      Spawn();
      int dashes = 0, jumps = 0, blows = 0;
      float way = 0;
      // In the end way holds the end minus the start of the dash: from 2 to 10 it is -2 + 10 = 8.
      // Resetting blows here means that only attacks started after the dash began are counted.
      State<Dash>().OnDashStart.Subscribe([&] { ++dashes, way -= X(), blows = 0; });
      State<Dash>().OnDashEnd.Subscribe([&] { way += X(); });
      Hold(Control::Space, 0.03);
      State<Jump>().OnJumpPerformed.Subscribe([&] { ++jumps; });
      State<AirAttack>().OnAnAttackStarted.Subscribe([&] { ++blows; });
      State<GroundAttack>().OnAnAttackStarted.Subscribe([&] { ++blows; });
      Run(hundredths / 100.0);
      for (const Control key : {first, then}) {
        TapKey(key);
        Step();
      }
      Run(0.8);
      const bool dashesFirst = first == Control::K;
      EXPECT_EQ(dashes, dashesFirst) << hundredths;
      EXPECT_EQ(jumps, first == Control::Space || then == Control::Space) << hundredths;
      EXPECT_EQ(blows, first == Control::J || then == Control::J) << hundredths;
      if (dashesFirst && then == Control::J) EXPECT_GT(way, 7) << hundredths;
      hero->Owner().DestroyNow();
    }
  }
}

TEST_F(ComboTest, AnAttackThatCannotStartCutsNoDash) {
  for (const bool tapsOn : {false, true}) {
    Spawn({0, 200, 0});
    Mash(0.8);
    // The air combo has to be spent here, or the tap below could start an attack and the test
    // would prove nothing about a refused one.
    ASSERT_TRUE(State<AirAttack>().IsResting());
    const float start = X();
    Tap(Control::K);
    if (tapsOn) Tap(Control::J);
    Run(0.45);
    EXPECT_GT(X() - start, 12);
    hero->Owner().DestroyNow();
  }
}

TEST_F(ComboTest, AMovePressedInALockedStepFollowsAtItsCancelEvent) {
  // The top lies at 7.75 + 0.25 = 8, where he spawns. It is one-way because the S case has to drop
  // through it.
  Box({0, 7.75}, {12, 0.5}, "One_Way_Platform");
  for (const auto& [key, follows] :
       {std::pair{Control::K, StateRole::Dash}, {Control::Space, StateRole::Jump}, {Control::S, StateRole::JumpDown}}) {
    Spawn({0, 8, 0});
    Tap(Control::J);
    Run(0.05);
    Tap(key);
    EXPECT_EQ(Role(), StateRole::GroundAttack);
    Run(0.1);
    EXPECT_EQ(Role(), follows);
    hero->Owner().Destroy();
    Step();
  }
}

TEST_F(ComboTest, WhatIsPressedWhileHeStaggersFollows) {
  for (const auto& [key, follows] : {std::pair{Control::K, StateRole::Dash},
                                     {Control::Space, StateRole::Jump},
                                     {Control::J, StateRole::GroundAttack}}) {
    // This steps is a number of steps into the stagger and hides the fixture's vector of the same
    // name.
    for (const int steps : {1, 4, 8}) {
      Spawn();
      machine->ForceState(StateRole::GetHurt);
      Step(steps);
      Tap(key);
      EXPECT_EQ(Role(), StateRole::GetHurt);
      EXPECT_TRUE(RunUntil([&, next = follows] { return Role() == next; }, 0.25)) << steps;
      hero->Owner().DestroyNow();
    }
  }
}

TEST_F(ComboTest, WhoDashesOrWalksOffForgetsTheBlowsThatWereToFollow) {
  for (const Control key : {Control::K, Control::A}) {
    Spawn();
    steps.clear();
    Watch<GroundAttack>();
    for (int press = 0; press < 4; ++press) Tap(Control::J);
    Hold(key, 0.5);
    EXPECT_THAT(steps, ElementsAre(0));
    EXPECT_EQ(Role(), StateRole::Movement);
    hero->Owner().DestroyNow();
  }
}

TEST_F(ComboTest, AComboThatHeWalksOutOfGoesOnForASecond) {
  Spawn();
  Watch<GroundAttack>();
  int resets = 0;
  Bus::Subscribe<ComboAttack>([&] { ++resets; });
  // Each pause comes at the end of its round: after 0.3 s the combo goes on with step 1, after 1.5
  // s it starts at 0 again, and the 0.0 merely ends the loop.
  for (const double pause : {0.3, 1.5, 0.0}) {
    Tap(Control::J);
    Hold(Control::D, 0.32);
    EXPECT_EQ(Role(), StateRole::Movement);
    resets = 0;
    Run(pause);
    if (pause > 1) EXPECT_NEAR(resets, 42, 3);
  }
  EXPECT_THAT(steps, ElementsAre(0, 1, 0));
}

TEST_F(ComboTest, AnAttackPressedEarlyInADashFollowsFromItsMiddle) {
  for (const bool forceNotGrounded : {false, true}) {
    Spawn({0, 0, 0}, [&] { State<Dash>().forceNotGrounded = forceNotGrounded; });
    Tap(Control::K);
    Tap(Control::J);
    EXPECT_EQ(Role(), StateRole::Dash);
    Run(0.14);
    EXPECT_EQ(Role(), StateRole::GroundAttack);
    EXPECT_EQ(Clip(), "attack_0");
    hero->Owner().DestroyNow();
  }
}

TEST_F(ComboTest, TheAirComboHoldsHimUpAndThenNeedsARest) {
  Spawn({0, 200, 0});
  Watch<AirAttack>();
  Tap(Control::J);
  // Measured after the tap, because he falls from the spawn until the attack holds him.
  const float height = Y();
  Mash(0.6);
  EXPECT_NEAR(Y(), height, 0.01);
  Mash(0.5);
  EXPECT_THAT(steps, ElementsAre(0, 1, 2));
  EXPECT_LT(Y(), height - 0.5);
  Mash(0.3);
  EXPECT_THAT(steps, ElementsAre(0, 1, 2, 0));
}

TEST_F(ComboTest, PressesBeyondTheAirCombosLastStepAreNotMadeUpForLater) {
  Spawn({0, 200, 0}, [&] { State<AirAttack>().comboCooldownTime = 0.3f; });
  Watch<AirAttack>();
  for (int press = 0; press < 5; ++press) Tap(Control::J);
  ASSERT_TRUE(RunUntil([&] { return steps.size() == 3; }, 1));
  Run(0.4);
  Tap(Control::J);
  // Long enough for the two surplus presses, five less the three steps used, to show up as further
  // starts if they had been kept.
  Run(1);
  EXPECT_THAT(steps, ElementsAre(0, 1, 2, 0));
}

TEST_F(ComboTest, AnAirStepWithoutALungeHangsStill) {
  Spawn({0, 50, 0});
  // The single step of this preset names a hold but no lunge, and the exact comparison below
  // allows no fall during the tap.
  State<AirAnimationHandler>().SetCurrentPreset(std::make_shared<AirAnimationData>(FromJson<AirAnimationData>(
      Json::Parse(R"({"statesAndAnimations": [{"animation": "air_attack_0", "airHoldTime": 0.2}]})"))));
  const Vec3 before = body->Position();
  Tap(Control::J);
  EXPECT_EQ(Role(), StateRole::AirAttack);
  EXPECT_EQ(body->Position(), before);
}

}  // namespace
