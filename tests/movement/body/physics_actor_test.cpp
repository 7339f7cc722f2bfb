/*
 * Checks what the actor adds around plain movement: its own time scale, smoothing between physics
 * steps, root motion and animator parameters, and delays that follow its clock. The fixture lays a
 * floor, and each test spawns its character itself, with an Animator where it needs one. The pilot
 * goes on setting velocities in every physics step, so a frozen or teleported actor has to hold
 * out against it unless the test clears the walk.
 */
#include "movement/body/physics_actor.h"

#include "movement/body/animator_link.h"
#include "movement/body/character_actor_extensions.h"
#include "movement/body/character_test.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"

namespace {

class PhysicsActorTest : public CharacterTest {
 protected:
  void SetUp() override { Floor(); }

  void SpawnAnimated(const char* graph) {
    // Attaches the Animator through the setup function, so that it is in place before the object
    // becomes active.
    Spawn({0, 0, 0}, {1, 2},
          [&] { Make<Animator>(actor->GetTransform())->SetController(AnimatorController::Parse(Json::Parse(graph))); });
  }
};

TEST_F(PhysicsActorTest, ASlowedActorCoversLessGroundAndAFrozenOneNone) {
  Box({11, 5}, {2, 10});
  Spawn({0, 0, 0});
  pilot->walk = {10, 0, 0};
  actor->timeScale = 0.5f;
  Run(1);
  // Half of the 10 units that a full second would give. The velocity still reads 10, because the
  // scale applies to the time that passes and not to the speed.
  EXPECT_NEAR(X(), 5, 1e-3);
  EXPECT_NEAR(actor->Velocity().x, 10, 1e-2);
  EXPECT_NEAR(actor->GroundedTime, 0.5f, 1e-3);

  actor->timeScale = 0;
  // While time stands still, movement requests must leave no velocity behind, neither these nor
  // those of the pilot.
  actor->Move({50, 0, 0});
  EXPECT_EQ(actor->Velocity(), Vec3(0));
  actor->PlanarMove({50, 0, 0});
  Run(1);
  EXPECT_NEAR(X(), 5, 1e-3);
  EXPECT_EQ(actor->Velocity(), Vec3(0));

  actor->timeScale = 3;
  Run(0.2);
  // 0.2 seconds at triple time would add 6 units and lead to x = 11, but the wall begins at 10.
  // Faster time must not carry the body into it.
  EXPECT_NEAR(X(), 9.5f - kGap, 1e-3);
}

TEST_F(PhysicsActorTest, IsShownSmoothlyButTeleportsAndTurnsAtOnce) {
  // Several frames fall into one physics step, so the shown position has to advance by 10 / 144 in
  // frames without a step too.
  frameSeconds = 1.0 / 144;
  Spawn({0, 0, 0});
  const Transform& shown = actor->GetTransform();
  pilot->walk = {10, 0, 0};
  Run(0.1);
  for (int frame = 0; frame < 20; ++frame) {
    const float before = shown.Position().x;
    actor->SetYaw(-actor->Forward());
    Step();
    ASSERT_NEAR(shown.Position().x - before, 10.0 / 144, 1e-3);
    // Facing isn't smoothed: the turn made just before the frame shows in full, left in even
    // frames and right in odd ones.
    ASSERT_EQ(shown.Right().x, frame % 2 ? 1 : -1);
  }

  pilot->walk = {};
  Vec3 announced(0);
  actor->OnTeleport.Subscribe([&](Vec3 position, Quat) { announced = position; });
  actor->Teleport({-40, kGap, 0});
  EXPECT_EQ(announced.x, -40);
  EXPECT_EQ(actor->Velocity(), Vec3(0));
  // Five frames span at least one physics step, so any easing from the old place would show here
  // as a position in between.
  for (int frame = 0; frame < 5; ++frame, Step()) ASSERT_EQ(shown.Position().x, -40);

  // Moving the transform directly has to act like a teleport, with no sliding from the old place.
  actor->GetTransform().SetPosition({30, kGap, 0});
  for (int frame = 0; frame < 5; ++frame, Step()) ASSERT_EQ(shown.Position().x, 30);
}

TEST_F(PhysicsActorTest, WorksOnceAStepHoweverOftenItIsReused) {
  Spawn({0, 0, 0});
  int steps = 0;
  actor->OnPostSimulation.Subscribe([&] { ++steps; });
  // Ends switched on after two rounds. If reactivation subscribed the actor a second time, the
  // count below would exceed 5.
  for (const bool on : {false, true, false, true}) actor->Owner().SetActive(on);
  Step(5);
  actor->SetEnabled(false);
  Step(5);
  EXPECT_EQ(steps, 5);
}

TEST_F(PhysicsActorTest, RootMotionMovesItAndStillRespectsWalls) {
  Box({-8, 5}, {2, 10});
  SpawnAnimated(R"("lunge")");
  const Ref<AnimatorLink> link = actor->GetComponentInChildren<AnimatorLink>();
  link->rootMotion["lunge"].velocity = {5, 0, 0};
  actor->SetUpRootMotion();
  // Root motion is relative to the facing, so the forward speed of 5 now leads to x = -5, and then
  // up to the wall whose near face is at -7.
  actor->TurnAround();
  Run(1);
  EXPECT_NEAR(X(), -5, 0.15);
  Run(1);
  EXPECT_NEAR(X(), -6.5f + kGap, 1e-3);

  // A kinematic body takes vertical root motion as well: 2 per second lift it by 2.
  actor->SetKinematic(true);
  link->rootMotion["lunge"].velocity = {0, 2, 0};
  Run(1);
  EXPECT_NEAR(Y(), 2, 0.05);

  link->ikPositionWeights.fill(1);
  actor->ResetIKWeights();
  // Starts at a value that no reset gives, so the check also fails if the event isn't raised.
  float weightSeen = -1;
  actor->OnAnimatorIKEvent.Subscribe([&] { weightSeen = link->ikPositionWeights[3]; });
  Step();
  EXPECT_EQ(weightSeen, 0);
}

TEST_F(PhysicsActorTest, DelaysRunOnTheActorsClock) {
  using CharacterActorDelayExtensions::Delay;
  Spawn({0, 0, 0});
  Step();
  EXPECT_TRUE(Delay(actor, 0).IsDone());
  actor->timeScale = 0.5f;
  const double start = Clock::Time();
  Await(Delay(actor, 1));
  // One second on a clock at half speed takes two seconds of engine time.
  EXPECT_NEAR(Clock::Time() - start, 2, 0.03);

  actor->timeScale = 0;
  const CancelSource source;
  // With time at zero neither delay can run out; what ends them is the cancelled source or the
  // destroyed owner.
  const Task<> stoppable = Delay(actor, 1, source);
  const Task<> endless = Delay(actor, 1);
  Run(3);
  source.Cancel();
  EXPECT_THROW(Await(stoppable), Cancelled);
  // A delay that gets an already cancelled source ends without throwing, unlike one that is
  // cancelled while it waits.
  EXPECT_NO_THROW(Await(Delay(actor, 1, source)));
  EXPECT_FALSE(endless.IsDone());
  actor->Owner().Destroy();
  EXPECT_THROW(Await(endless), Cancelled);
}

TEST_F(PhysicsActorTest, SetsOnlyParametersThatItsAnimatorHas) {
  using namespace CharacterActorExtensions;
  Spawn({0, 0, 0});
  // This character has no Animator yet, and the call has to cope with that.
  SetAnimationParam(actor, "Attack");
  SpawnAnimated(R"(["idle -> strike: Attack"])");
  SetAnimationParam(actor, "Unknown", true);
  SetAnimationParam(actor, "Attack");
  Step(2);
  EXPECT_FALSE(actor->GetAnimator()->GetBool("Unknown"));
  EXPECT_EQ(actor->GetAnimator()->CurrentState()->name, "strike");
}

}  // namespace
