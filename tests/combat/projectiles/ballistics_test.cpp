/*
 * Checks the aiming formulas by feeding their velocities to a flight test, or by comparing them
 * with results worked out by hand. The last test moves a real object along a curve.
 */
#include "combat/projectiles/ballistics.h"

#include "combat/projectiles/bezier_trajectory.h"
#include "platform/scene/transform.h"
#include "support/engine_test.h"

namespace {

using namespace BallisticsCalculator;
using BallisticsTest = EngineTest;

// The target lies 10 to the left and 2 up, so a lost sign or an ignored height difference would
// show.
constexpr Vec3 kFrom{2, 1, 0};
constexpr Vec3 kTo{-8, 3, 0};

TEST_F(BallisticsTest, EveryWayToAimReachesThePoint) {
  Vec3 low;
  Vec3 high;
  // Speed 2 is too slow to get there. Speed 40 gives both a flat and a steep solution.
  EXPECT_FALSE(VelocitiesBySpeed(kFrom, kTo, 2, low, high));
  ASSERT_TRUE(VelocitiesBySpeed(kFrom, kTo, 40, low, high));
  float time = 0;
  for (const Vec3& velocity : {low, high, VelocityByAngle(kFrom, kTo, 45), VelocityByTime(kFrom, kTo, 2),
                               VelocityByHeight(kFrom, kTo, 4), VelocityByA(kFrom, kTo, -0.3f)}) {
    EXPECT_LT(velocity.x, 0);
    EXPECT_TRUE(FlightTest(kFrom, kTo, velocity, FlightTestMode::Both, time));
    // A point only 0.1 higher must count as a miss, which keeps the hit above from passing through
    // a loose tolerance.
    EXPECT_FALSE(FlightTest(kFrom, kTo + Vec3(0, 0.1f, 0), velocity, FlightTestMode::Both, time));
  }
  EXPECT_TRUE(FlightTest(kFrom, kTo, VelocityByTime(kFrom, kTo, 2), FlightTestMode::VerticalB, time));
  EXPECT_NEAR(time, 2, 1e-3);

  float angle = 0;
  EXPECT_GT(ElevationalReach(kFrom, kFrom.y, 20, angle), 0);
  EXPECT_NEAR(angle, 45, 1e-2);
  // A height that cannot be reached gives -1 instead of a distance.
  EXPECT_EQ(ElevationalReach(kFrom, 500, 20, angle), -1);
}

TEST_F(BallisticsTest, ALobTakesItsLeastTimeAndLeadsAMovingTarget) {
  Vec2 velocity;
  Vec2 impact;
  float gravity = 0;
  EXPECT_FALSE(Solution2D({0, 0}, 10, {0, 5}, 3, 0.0f, velocity, gravity));
  ASSERT_TRUE(Solution2D({0, 0}, 10, {-4, 0}, 3, 2.0f, velocity, gravity));
  // At speed 10 the 4 units would take 0.4 seconds, so the least time of 2 applies: 4 / 2 = 2
  // sideways. Rising at 6 against gravity 6 peaks at 36 / 12 = 3 and lands after 2 seconds.
  EXPECT_EQ(velocity, Vec2(-2, 6));
  EXPECT_EQ(gravity, 6);
  ASSERT_TRUE(Solution2D({0, 0}, 10, {10, 0}, Vec2(5, 0), 3, velocity, gravity, impact));
  // The shot gains 5 a second on a target 10 ahead, so they meet after 2 seconds at 20.
  EXPECT_NEAR(impact.x, 20, 1e-3);
}

TEST_F(BallisticsTest, AnArcRisesByHalfItsHeightAndEndsWithItsObject) {
  const Ref<SceneObject> object = SceneObject::Create("Stone");
  const Task<> flight = BezierTrajectoryExtension::MoveAsyncBezierCurve(object->GetTransform(), Vec3(0), {10, 0, 0}, 10,
                                                                        8, LinearInterpolatesType::Vector3, {});
  Run(0.5);
  EXPECT_NEAR(object->GetTransform().Position().y, 4, 0.1);
  // Losing its object in mid-flight ends the task normally, so whoever awaits it can go on.
  object->Destroy();
  Run(0.1);
  EXPECT_EQ(flight.Status(), TaskStatus::Succeeded);
}

}  // namespace
