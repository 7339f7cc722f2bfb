/*
 * Checks how a character meets platforms that can be passed from below, that move, or that give
 * way under its weight. Most scenes use a kinematic platform whose top starts at y = 0, so the
 * character stands on it from the start and is compared with it after some steps. While riding,
 * the ground's motion is kept apart from the character's own velocity, and the tests look at both.
 */
#include "movement/body/character_test.h"
#include "movement/body/dynamic_one_way_platform.h"

namespace {

class PlatformsTest : public CharacterTest {
 protected:
  /// Its top starts at y = 0.
  static Ref<Rigidbody2D> Platform(Vec2 velocity, std::string_view layer = "Wall") {
    return AddBody(Box({0, -0.25f}, {8, 0.5f}, layer), velocity, BodyType::Kinematic);
  }
};

TEST_F(PlatformsTest, JumpsUpThroughAOneWayPlatformStandsOnItAndDropsThrough) {
  // Whether or not the layers would collide by themselves.
  for (const bool layersMeet : {false, true}) {
    Restart();
    PhysicsSettings::Get().IgnoreLayerCollision(Layers::Player, Layers::One_Way_Platform, !layersMeet);
    Floor();
    // The platform fills 2.5 to 3. A jump at 22 rises 22 * 22 / 120, about 4, so the foot clears
    // the top and lands on it on the way down.
    Box({0, 2.75f}, {6, 0.5f}, "One_Way_Platform");
    Spawn({0, 0, 0});
    Step();
    pilot->Jump(22);
    Run(1);
    EXPECT_TRUE(actor->IsStable());
    EXPECT_TRUE(actor->IsGroundAOneWayPlatform());
    EXPECT_NEAR(Y(), 3 + kGap, 1e-3);

    // To drop through, the character must first let go of the ground and then be moved with its
    // foot below the top; from there the platform no longer holds it.
    actor->ForceNotGrounded();
    actor->SetPosition(actor->Position() - Vec3(0, 0.15f, 0));
    Run(1);
    EXPECT_NEAR(Y(), kGap, 1e-3);
  }
}

TEST_F(PlatformsTest, WalksThroughTheSideOfAOneWayPlatform) {
  Floor();
  // Lies between 0.75 and 1.25, across the middle of the body, so a solid box would stop the walk.
  Box({4, 1}, {3, 0.5f}, "One_Way_Platform");
  Spawn({0, 0, 0});
  pilot->walk = {8, 0, 0};
  Run(1);
  EXPECT_NEAR(X(), 8, 0.01);
  EXPECT_NEAR(Y(), kGap, 1e-3);
}

TEST_F(PlatformsTest, ARisingOneWayPlatformCatchesWhoeverFallsOntoIt) {
  for (int drop = 0; drop < 30; ++drop) {
    Restart();
    const auto platform = Platform({0, 8}, "One_Way_Platform");
    platform->Owner().AddComponent<DynamicOneWayPlatform>();
    // The platform rises 0.16 per step. Start heights 0.02 apart make the two meet at different
    // moments within a step, so a gap in the catching would show in some of the drops.
    Spawn({0, 3 + 0.02f * drop, 0});
    Run(0.6);
    ASSERT_TRUE(actor->IsStable()) << drop;
    EXPECT_NEAR(Y(), platform->Position().y + 0.25f + kGap, 1e-3);
  }
}

TEST_F(PlatformsTest, RidesMovingGroundWithItsOwnVelocityUntouched) {
  for (const Vec2& velocity : {Vec2(2, 0), Vec2(-6, 12), Vec2(3, -20)}) {
    Restart();
    const auto platform = Platform(velocity);
    Spawn({1, 0, 0});
    Run(1);
    EXPECT_TRUE(actor->IsStable());
    // The rider stays 1 to the right of the platform's centre, where it spawned, even when the
    // ground falls away at 20.
    EXPECT_LT(glm::distance(Vec2(actor->Position()), platform->Position() + Vec2(1, 0.25f + kGap)), 1e-3);
    EXPECT_LT(glm::length(actor->Velocity()), 1e-3);
    EXPECT_EQ(Vec2(actor->GroundVelocity), velocity);
  }
}

TEST_F(PlatformsTest, TakesTheSpeedOfFastGroundWithIt) {
  for (const auto& [groundSpeed, kept] : {std::pair(3.0f, 3.0f), {1.5f, 0}}) {
    Restart();
    Platform({groundSpeed, 0});
    Spawn({0, 0, 0});
    Step(5);
    pilot->Jump(20);
    Step(5);
    // Ground speed is kept from some speed between 1.5 and 3 upwards. The pilot has no walk and so
    // leaves the planar velocity alone in the air, which lets the kept speed be read after the
    // jump.
    EXPECT_NEAR(actor->Velocity().x, kept, 1e-3);
  }
}

TEST_F(PlatformsTest, GroundThatStopsDeadLeavesItsRiderFlyingUnlessItIsOneWay) {
  for (const auto& [layer, flies] : {std::pair("Wall", true), {"One_Way_Platform", false}}) {
    Restart();
    const auto platform = Platform({0, 20}, layer);
    Spawn({0, 0, 0});
    Step(5);
    platform->velocity.y = 40;
    Step(5);
    ASSERT_TRUE(actor->IsStable());
    platform->velocity.y = 0;
    Step(4);
    // Gravity takes 60 * 0.02 = 1.2 per step, so after four steps a rider thrown off at 40 still
    // has more than 35.
    EXPECT_EQ(actor->Velocity().y > 30, flies);
    EXPECT_EQ(actor->IsGrounded(), !flies);
  }
}

TEST_F(PlatformsTest, AWallWipesARiderAlongItsPlatform) {
  Platform({2, 0});
  // Hangs 0.1 above the platform, which slides on beneath it. The rider would reach x = 3 but is
  // held at 2 - 0.5 = 1.5, with the platform still under him.
  Box({3, 3}, {2, 5.8f});
  Spawn({0, 0, 0});
  Run(1.5);
  EXPECT_NEAR(X(), 1.5f, 0.02);
  EXPECT_TRUE(actor->IsStable());
}

TEST_F(PlatformsTest, WeighsDownGroundThatCanSink) {
  const auto raft = AddBody(Box({0, -0.25f}, {8, 0.5f}), {0, 0});
  raft->mass = 500;
  Spawn({0, 0, 0});
  Run(1);
  // The character's mass of 50 presses with 50 * 9.8 = 490, which gives a raft of 500 a speed of
  // about 0.98 downwards after one second.
  EXPECT_NEAR(raft->velocity.y, -50 * 9.8f / 500, 0.02);
  EXPECT_TRUE(actor->IsStable());
}

}  // namespace
