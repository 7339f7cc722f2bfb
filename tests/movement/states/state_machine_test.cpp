/*
 * Checks how the hero's state machine picks its next state from queued candidates, forced changes
 * and lookups by role, type or name, and what a stagger, a skill and death let through.
 * EnqueueTransition only proposes a state, which may be refused, whereas ForceState takes effect
 * at once. UseSkill combines a queued skill state with a press of L, and times measured after it
 * exclude the two steps of that press.
 */
#include "hero_test.h"
#include "movement/animation/skill_animation_handler.h"
#include "movement/states/active_skill_state.h"
#include "movement/states/dash.h"
#include "movement/states/helpless_states.h"

namespace {

class FancyDash : public Dash {};

class StateMachineTest : public HeroTest {
 protected:
  void UseSkill() {
    machine->EnqueueTransition<ActiveSkillState>();
    Tap(Control::L);
  }
};

TEST_F(StateMachineTest, TakesTheFirstCandidateThatAcceptsAndDropsTheRest) {
  Spawn();
  std::vector<StateRole> changes;
  machine->OnStateChange.Subscribe([&](CharacterState&, CharacterState& to) { changes.push_back(to.Role()); });
  State<GetHurtState>().SetEnabled(false);
  for (const StateRole role :
       {StateRole::ActiveSkill, StateRole::GetHurt, StateRole::ExternalForce, StateRole::Death}) {
    machine->EnqueueTransition(role);
  }
  Run(1);
  machine->ForceState<Death>();
  // Movement follows directly, so the queued Death was dropped, and the forced one is missing
  // because ForceState raises no OnStateChange.
  EXPECT_THAT(changes, testing::ElementsAre(StateRole::ExternalForce, StateRole::Movement));

  Hold(Control::D, 1);
  EXPECT_EQ(Clip(), "die");
  EXPECT_EQ(X(), 0);
  hero->ReInitialize();
  Step();
  EXPECT_EQ(Role(), StateRole::Movement);
}

TEST_F(StateMachineTest, ADerivedStateIsFoundByItsRoleAndNotByItsBaseClass) {
  Spawn({0, 0, 0}, [&] {
    // The owner has to be fetched first, as it is reached through the component that the next line
    // destroys.
    SceneObject& states = State<Dash>().Owner();
    State<Dash>().DestroyComponentNow();
    states.AddComponent<FancyDash>();
    states.AddComponent<Death>();
  });
  // The lookup by type wants the exact class, so a FancyDash does not answer for Dash.
  EXPECT_FALSE(machine->GetState<Dash>());
  EXPECT_EQ(CountLogged(LogLevel::Info, "States has the state Death repeated"), 1);
  Tap(Control::K);
  EXPECT_EQ(machine->CurrentState, machine->GetState("FancyDash"));
}

TEST_F(StateMachineTest, CanBeForcedBeforeItHasAState) {
  // No step runs after this, so the machine has not yet entered a state when it is forced.
  machine = Instantiate<Hero>("Hero_Sword")->characterStateController;
  machine->ForceState(StateRole::Movement);
  EXPECT_EQ(Role(), StateRole::Movement);
}

TEST_F(StateMachineTest, AHurtHeroIgnoresThePlayerForAFifthOfASecond) {
  Spawn();
  InputFeed::Press(Control::D);
  machine->ForceState<GetHurtState>();
  Run(0.18);
  EXPECT_EQ(Clip(), "hurt");
  EXPECT_EQ(X(), 0);
  EXPECT_NEAR(SecondsInState(), 0.04, 0.025);
}

TEST_F(StateMachineTest, TheSkillStrikesOnceAndGivesWayToTheStickAndAnAttackOnlyAfterItsCancelEvent) {
  Spawn();
  hero->GetHeroDataConfiguration().HeroId = 3;  // casts with "active_skill"
  int strikes = 0;
  State<SkillAnimationHandler>().OnSkill.Subscribe([&] { ++strikes; });
  UseSkill();
  EXPECT_NEAR(SecondsInState(), 0.82 * 1.3, 0.05);
  EXPECT_EQ(strikes, 1);

  for (const double pressed : {0.05, 0.5}) {
    UseSkill();
    Run(pressed);
    Tap(Control::J);
    // The press is kept until about 0.6 s into the skill: made at 0.05 it waits 0.55 s, at 0.5
    // only 0.1 s.
    EXPECT_NEAR(SecondsInState(), 0.6 - pressed, 0.05);
    EXPECT_EQ(Role(), StateRole::GroundAttack);
    Run(1);
  }

  UseSkill();
  InputFeed::Press(Control::D);
  EXPECT_NEAR(SecondsInState(), 0.62, 0.05);
}

TEST_F(StateMachineTest, AHeroWithoutASkillIsNotHeldUp) {
  Spawn();
  hero->GetHeroDataConfiguration().HeroId = -1;
  UseSkill();
  EXPECT_EQ(Role(), StateRole::Movement);
}

TEST_F(StateMachineTest, TheDeadTakeNoOrdersUntilTheyAreRevived) {
  Spawn();
  machine->EnqueueTransition(StateRole::Movement);
  hero->vitals->Die(Damage(1, DamageType::Kinetic, nullptr, hero, {}));
  Step(2);
  EXPECT_EQ(Role(), StateRole::Death) << "what was queued before the blow must not take its place";
  UseSkill();
  EXPECT_EQ(Role(), StateRole::Death);
  Tap(Control::Space);
  Tap(Control::J);
  hero->ReInitialize();
  for (int step = 0; step < 6; ++step) {
    Step();
    EXPECT_EQ(Role(), StateRole::Movement) << "what was pressed before must not follow";
  }
}

TEST_F(StateMachineTest, AnArenaHeroSeesHisSkillThroughUnlessHeDies) {
  Spawn();
  machine->CanCancelAttack = false;
  UseSkill();
  // With cancelling off, neither this request nor the jump key ends the skill; of the three, Death
  // alone gets through.
  machine->EnqueueTransition(StateRole::Movement);
  Tap(Control::Space);
  EXPECT_EQ(Role(), StateRole::ActiveSkill);
  machine->EnqueueTransition<Death>();
  Run(2);
  EXPECT_EQ(Role(), StateRole::Death);
}

}  // namespace
