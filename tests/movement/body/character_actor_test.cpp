/*
 * Puts a character into small hand-built scenes and checks where it ends up, which ground state it
 * has and which events it raises. A test builds colliders, spawns the character, sets the pilot's
 * walk or jump and advances time with Step or Run; the pilot hands these wishes to the actor
 * during the physics step. A physics step lasts 0.02 seconds, so most expected positions are plain
 * sums of speed and time. Tests that loop over cases start afresh with Restart, since the
 * colliders of one case would stand in the way of the next.
 */
#include "movement/body/character_actor.h"

#include <random>

#include "movement/body/character_test.h"
#include "movement/physics/collider_component.h"
#include "platform/physics/physics_3d.h"

namespace {

using enum CharacterActorState;

TEST_F(CharacterTest, WalksAndStopsAtAWall) {
  Floor();
  // The near face of the wall is at x = 5, so a body 1 wide can bring its centre no further than
  // 4.5 less the contact gap.
  Box({6, 5}, {2, 10});
  Spawn({0, 0.3f, 0});
  int wallHits = 0;
  actor->OnWallHit.Subscribe([&] { ++wallHits; });
  pilot->walk = {5, 0, 0};
  Step(25);
  EXPECT_EQ(actor->CurrentState(), StableGrounded);
  EXPECT_NEAR(X(), 2.5f, 1e-3);
  EXPECT_NEAR(actor->GroundedTime, 0.5f, 1e-4);
  EXPECT_EQ(actor->NotGroundedTime, 0);

  // Unhindered, these 50 steps would lead to x = 7.5. The body goes on pushing for many of them
  // after it has arrived, yet the hit is raised once.
  Step(50);
  EXPECT_NEAR(X(), 4.5f - kGap, 1e-3);
  EXPECT_NEAR(Y(), kGap, 1e-4);
  EXPECT_EQ(wallHits, 1);
  EXPECT_NEAR(actor->WallAngle(), 90, 0.1);

  pilot->walk = {-5, 0, 0};
  Step(2);
  EXPECT_FALSE(actor->WallCollision());
}

TEST_F(CharacterTest, ClimbsStepsUpToItsLimit) {
  struct Case {
    Vec2 size;
    float speed;
    float step;
    bool climbs;
  };
  // The limit depends on the body: it lies between 0.3 and 0.7 for the small one and between 0.75
  // and 1.2 for the large one.
  for (const Case& c : {Case{{1, 2}, 5, 0.3f, true}, Case{{1, 2}, 5, 0.7f, false}, Case{{1.8f, 4}, 20, 0.3f, true},
                        Case{{1.8f, 4}, 20, 0.75f, true}, Case{{1.8f, 4}, 20, 1.2f, false}}) {
    SCOPED_TRACE(fmt::format("width {}, step {}", c.size.x, c.step));
    Restart();
    Floor();
    // Half of the box is below the floor, so its top is at c.step and its front at x = 3.
    Box({33, 0}, {60, 2 * c.step});
    Spawn({0, 0, 0}, c.size);
    pilot->walk = {c.speed, 0, 0};
    // The climb comes from ground probing, so the upward displacements it reports must add up to
    // the height of the step.
    float lifted = 0;
    for (int step = 0; step < 75; ++step) {
      Step();
      ASSERT_TRUE(actor->IsStable());
      lifted += actor->GroundProbingDisplacement.y;
    }
    // A blocked body stops half its width before the step, at about 2.5 or 2.1, while a free one
    // covers 7.5 or 30 units in 75 steps. 4 tells them apart.
    EXPECT_EQ(X() > 4, c.climbs);
    if (c.climbs) EXPECT_NEAR(lifted, c.step, 1e-3);
  }
}

TEST_F(CharacterTest, StandsOnSlopesUpToItsLimitAndSlidesOffSteeperOnes) {
  for (const auto& [degrees, state] :
       {std::pair(50.0f, StableGrounded), {55, StableGrounded}, {56, UnstableGrounded}, {60, UnstableGrounded}}) {
    SCOPED_TRACE(degrees);
    Restart();
    Floor();
    Ramp(0, degrees);
    // Starts above the ramp, whose surface at x = 10 is 11.9 high at 50 degrees and 17.3 at 60, so
    // the body first touches ground on the slope.
    Spawn({10, 20, 0});
    ASSERT_TRUE(RunUntil([&] { return actor->IsGrounded(); }, 2));
    Step(3);
    EXPECT_EQ(actor->CurrentState(), state);
    EXPECT_NEAR(actor->GroundSlopeAngle(), degrees, 0.01);
    Run(2);
    EXPECT_EQ(Y() > 5, state == StableGrounded);

    // Now it walks into the foot of the ramp. Where it can stand, its speed holds along the
    // surface, so 10 steps at speed 10 make 2 units of path; where it can't, it stays down at the
    // foot.
    actor->Teleport({-3, kGap, 0});
    pilot->walk = {10, 0, 0};
    Run(1);
    EXPECT_TRUE(actor->IsStable());
    if (state == StableGrounded) {
      const Vec3 before = actor->Position();
      Step(10);
      EXPECT_NEAR(glm::distance(before, actor->Position()), 2, 0.01);
    } else {
      EXPECT_LT(Y(), 0.1f);
    }
  }
}

TEST_F(CharacterTest, PushingIntoASteepSlopeAddsNoHeightToAJump) {
  Floor();
  Ramp(1, 60);
  Spawn({0, 0, 0});
  Step();
  pilot->walk = {20, 0, 0};
  pilot->Jump(12);
  float highest = 0;
  for (int step = 0; step < 100; ++step, Step()) highest = std::max(highest, Y());
  // A jump at 12 against a gravity of 60 rises 12 * 12 / (2 * 60) = 1.2. Anything well above that
  // would be walking speed turned into height by the slope.
  EXPECT_LT(highest, 1.5f);
}

TEST_F(CharacterTest, JumpsBumpsItsHeadAndLandsWithOneEventEach) {
  Floor();
  // The underside is at 4, so a body 2 high bumps its head with its foot at 2, far below the 7.5
  // that a jump at 30 would reach.
  Box({0, 5}, {10, 2});
  Spawn({0, 0, 0});
  Step(2);
  std::string events;
  actor->OnGroundedStateExit.Subscribe([&] { events += "leave "; });
  actor->OnHeadHit.Subscribe([&] { events += "head "; });
  actor->OnGroundedStateEnter.Subscribe([&] { events += "land "; });
  pilot->Jump(30);
  Step(5);
  EXPECT_EQ(actor->PredictedGround->name, "Wall");
  EXPECT_NEAR(actor->PredictedGroundDistance, Y() - kGap, 1e-3);
  Run(1);
  EXPECT_EQ(events, "leave head land ");

  // Without gravity the body stays where it stands, so it is the forced three steps alone that
  // keep it off the ground; the fourth step finds the floor again.
  pilot->gravity = 0;
  actor->ForceNotGrounded(3);
  Step(3);
  EXPECT_FALSE(actor->IsGrounded());
  Step();
  EXPECT_TRUE(actor->IsGrounded());
}

TEST_F(CharacterTest, FeelsALedgeBeforeItWalksOffAndIgnoresSeams) {
  // The tops of the two boxes meet at x = 0 and end at x = 4. An exit at the seam would raise the
  // count below to 2.
  Box({-5, -1}, {10, 2});
  Box({2, -1}, {4, 2});
  Spawn({-2, 0, 0});
  int exits = 0;
  actor->OnGroundedStateExit.Subscribe([&] { ++exits; });
  pilot->walk = {3, 0, 0};
  ASSERT_TRUE(RunUntil([&] { return actor->IsOnEdge(); }, 5));
  // One step covers 0.06, so the edge is noticed in the first step or so after the centre has
  // passed x = 4.
  EXPECT_NEAR(X(), 4.05f, 0.05);
  EXPECT_NEAR(actor->EdgeAngle(), 90, 0.1);
  EXPECT_TRUE(actor->WillFallIfContinueMoving({1, 0, 0}));
  EXPECT_FALSE(actor->WillFallIfContinueMoving({-1, 0, 0}));
  Run(1);
  EXPECT_EQ(actor->CurrentState(), NotGrounded);
  EXPECT_EQ(exits, 1);
}

TEST_F(CharacterTest, IsHitOnceAndNotAtAllWithoutItsHitBox) {
  Floor();
  Spawn({0, 0, 0});
  const auto blade = Box({0, 0}, {3, 3}, "Damage");
  blade->isTrigger = true;
  int hits = 0;
  blade->OnTriggerEnter.Subscribe([&](Collider2D& other) { hits += other.Layer() == Layers::Player; });
  Step(3);
  EXPECT_EQ(hits, 1);
  ASSERT_EQ(actor->Triggers().size(), 1u);
  EXPECT_EQ(actor->CurrentTrigger(), blade.Get());

  // With the hit box off, neither switching the blade nor reactivating the character may bring a
  // new hit. The character still stands on the floor, so its ground contact doesn't depend on the
  // hit box.
  Await(actor->ActivateHitBox(false, 0.1f));
  blade->SetEnabled(false);
  EXPECT_TRUE(actor->Triggers().empty());
  blade->SetEnabled(true);
  actor->Owner().SetActive(false);
  actor->Owner().SetActive(true);
  Step(3);
  EXPECT_EQ(hits, 1);
  EXPECT_TRUE(actor->IsStable());
  Await(actor->ActivateHitBox(true));
  Step();
  EXPECT_EQ(hits, 2);
}

TEST_F(CharacterTest, PushesACrateOrIsStoppedByIt) {
  for (const bool pushes : {true, false}) {
    Restart();
    Floor();
    const auto crate = AddBody(Box({3, 1}, {2, 2}, "Obstacle"), {0, 0});
    crate->freezeRotation = true;
    Spawn({0, 0, 0});
    actor->canPushDynamicRigidbodies = pushes;
    pilot->walk = {5, 0, 0};
    Run(1);
    // The crate's near face is at x = 2, so the body touches it at 1.5 after 0.3 seconds. The
    // remaining 0.7 seconds at speed 5 push it by up to 3.5, from 3 to about 6.4. The two centres
    // stay 1.5 apart, half of each width.
    EXPECT_NEAR(crate->Position().x, pushes ? 6.4f : 3, 0.2);
    EXPECT_NEAR(X(), crate->Position().x - 1.5f, 0.15);
  }
}

TEST_F(CharacterTest, GrowsOnlyWhereThereIsHeadroom) {
  Floor();
  Box({0, 4}, {4, 2});
  Spawn({0, 0, 0});
  Step();
  // The ceiling is at 3, so a height of 3.5 is refused.
  EXPECT_FALSE(actor->SetBodySize({1, 3.5f}));
  // Halfway from 2 to 2.8 is 2.4, measured from a foot that stays in place. Shrinking from the top
  // then keeps 2.4 and lifts the foot to 2.4 - 1.4 = 1.
  EXPECT_TRUE(actor->CheckAndInterpolateHeight(2.8f, 0.5f, SizeReferenceType::Bottom));
  EXPECT_NEAR(actor->Top().y, 2.4f, 0.02);
  actor->SetSize({1, 1.4f}, SizeReferenceType::Top);
  EXPECT_NEAR(actor->Top().y, 2.4f, 0.02);
  EXPECT_NEAR(Y(), 1, 0.02);
}

TEST_F(CharacterTest, FacesOnlyWhatIsStrictlyAhead) {
  Spawn({2, 0, 0});
  // The last turn has an even number and so faces left. The exact comparison shows that a thousand
  // turns leave no rounding error in the direction.
  for (int turn = 0; turn < 1001; ++turn) actor->FacingTarget({turn % 2 ? 9 : -9, 5, 0});
  EXPECT_EQ(actor->Forward(), Vec3(-1, 0, 0));
  EXPECT_TRUE(actor->IsFacing({2, 0, 0}, {1, 0, 0}));
  EXPECT_FALSE(actor->IsFacing({2, 0, 0}, {2, 0, 0}));
  // A zero direction leaves the facing as it was, whereas a target at the character's own place
  // turns it to the right.
  actor->SetYaw(Vec3(0));
  EXPECT_FALSE(actor->IsFacingRight());
  actor->FacingTarget({2, 0, 0});
  EXPECT_TRUE(actor->IsFacingRight());
}

TEST_F(CharacterTest, WalksRoundAPlanet) {
  const auto planet = ObjectAt({0, 0}, "Wall")->AddComponent<CircleCollider2D>();
  planet->radius = 10;
  Spawn({0, 10, 0});
  actor->upDirectionReference = planet->GetTransform();
  // The script runs after the pilot has set its zero walk and replaces that with a speed along the
  // current forward direction, which turns with the ground.
  pilot->script = [&] { actor->SetPlanarVelocity(actor->Forward() * 10.0f); };
  // Half the way round is about 31.4 units, or 3.14 seconds at speed 10. The foot circles only a
  // contact gap outside the radius, so Y falls below -10 just around the lowest point.
  EXPECT_TRUE(RunUntil([&] { return Y() < -10; }, 4));
  EXPECT_EQ(actor->UnstableElapsedTime, 0);
  EXPECT_NEAR(actor->Up().y, -1, 0.01);
}

TEST_F(CharacterTest, In3DItSlidesAlongWallsAndTurnsWithItsGround) {
  const auto solid = [&](Vec3 center, Vec3 size) {
    const auto box = ObjectAt({0, 0}, "Wall")->AddComponent<BoxCollider3D>();
    box->GetTransform().SetPosition(center);
    box->size = size;
    return box;
  };
  const auto floor = solid({0, -1, 0}, {40, 2, 40})->Owner().AddComponent<Rigidbody3D>();
  floor->isKinematic = true;
  solid({3, 2.5f, 0}, {2, 4, 40});
  // The body must be switched to 3D before the object becomes active, hence the setup function.
  Spawn({0, 3, 0}, {1, 2}, [&] { actor->GetCharacterBody().is2D = false; });
  ASSERT_TRUE(RunUntil([&] { return actor->IsStable(); }, 1));
  pilot->walk = {4, 0, 4};
  Run(1);
  // The wall takes away the x part of the walk at 2 - 0.5 = 1.5, while the z part goes on at its
  // full 4 per second.
  EXPECT_NEAR(X(), 1.5f, 0.02);
  EXPECT_NEAR(actor->Position().z, 4, 0.1);
  EXPECT_TRUE(actor->WallCollision());

  pilot->walk = {};
  actor->Teleport({0, 0.005f, -4});
  // 45 steps of 2 degrees make a quarter turn, which carries a rider from z = -4 to x = -4 and
  // turns his facing by the same angle.
  Physics2D::BeforeStep().Subscribe(
      [&] { floor->GetTransform().SetRotation(EulerDegrees(0, 2, 0) * floor->Rotation()); });
  Step(45);
  EXPECT_NEAR(X(), -4, 0.01);
  EXPECT_NEAR(actor->Forward().x, 1, 0.01);
}

/// A closed room of thin walls, with something of everything in it, and a character thrown about at random.
class RoughRideTest : public CharacterTest {
 protected:
  // Returns the character's foot position for each of the first `steps` physics steps. Every
  // random draw is made inside the physics step, so a seed gives the same input however the frames
  // fall.
  std::vector<Vec3> Ride(int framesPerSecond, unsigned seed, float topSpeed, size_t steps) {
    Restart();
    frameSeconds = 1.0 / framesPerSecond;
    Box({0, -0.1f}, {60, 0.2f});
    Box({0, 30.1f}, {60, 0.2f});
    Box({-30.1f, 15}, {0.2f, 31});
    ObjectAt({30, 0}, "Wall")->AddComponent<EdgeCollider2D>()->points = {{0, -1}, {0, 12}, {0, 31}};
    Ramp(22, 40, 10.4f);
    Ramp(-12, 65, 8);
    Box({5, 0}, {4, 1});
    Box({12, 16}, {6, 3});
    Box({-25, 6}, {10, 0.5f}, "One_Way_Platform");
    Box({26, 14}, {8, 0.5f}, "One_Way_Platform");
    const auto lift = AddBody(Box({0, 10}, {6, 1}), {3, 0}, BodyType::Kinematic);
    Spawn({0, 0, 0}, {1.8f, 4});

    std::mt19937 random(seed);
    std::vector<Vec3> path;
    pilot->script = [&] {
      const auto speed = [&] { return std::uniform_real_distribution(-topSpeed, topSpeed)(random); };
      // Turns the lift round every 100 steps, which is 6 units of travel. The first step counts
      // too, so it begins by moving left.
      if (path.size() % 100 == 0) lift->velocity = -lift->velocity;
      // The same vector becomes the walk and the facing. Jump speeds may be negative as well,
      // which throws the character downwards.
      if (random() % 12 == 0) actor->SetYaw(pilot->walk = {speed(), 0, 0});
      if (random() % 25 == 0) pilot->Jump(speed());
      path.push_back(actor->Position());
    };
    while (path.size() < steps) Step();
    // The script refers to locals of this method and must be gone before they are. A frame can run
    // several physics steps, so the path may be too long and is cut to size.
    pilot->script = nullptr;
    path.resize(steps);
    return path;
  }
};

TEST_F(RoughRideTest, NoSpeedPassesThroughAWall) {
  unsigned seed = 0;
  for (const float topSpeed : {25, 60, 150, 600}) {
    const std::vector<Vec3> path = Ride(50, ++seed, topSpeed, 2000);
    for (size_t step = 0; step < path.size(); ++step) {
      const Vec3 at = path[step];
      // Half the width of 1.8 leaves 29.1 at the sides, and the height of 4 leaves 26 below the
      // ceiling; 0.1 is tolerance. At a speed of 600 one step spans 12 units, against walls 0.2
      // thick or without any thickness.
      ASSERT_TRUE(std::abs(at.x) < 29.2f && at.y > -0.1f && at.y < 26.1f)
          << "at " << at.x << ", " << at.y << " in step " << step << " at speeds up to " << topSpeed;
    }
  }
}

TEST_F(RoughRideTest, TheSameInputsGiveTheSamePathAtAnyFrameRate) {
  const std::vector<Vec3> path = Ride(60, 9, 40, 600);
  // Compares exactly, without tolerance: frames may be longer or shorter than a physics step, but
  // must not influence the simulation.
  EXPECT_EQ(Ride(30, 9, 40, 600), path);
  EXPECT_EQ(Ride(144, 9, 40, 600), path);
}

}  // namespace
