#include "map/rooms/room_plan.h"
#include "movement/states/hero_test.h"

namespace {

using RoomReachTest = HeroTest;

// The asset check holds every shipped ledge within this jump of another, or of the floor.
TEST_F(RoomReachTest, TheHeroMakesTheHardestJumpThatARoomMayAskForWithoutARunUp) {
  constexpr float kStart = 5, kGoal = kStart + RoomPlan::kJumpHeight;
  Box({-10, kStart - 0.25f}, {20, 0.5f}, "One_Way_Platform");
  Box({RoomPlan::kJumpLength + 10, kGoal - 0.25f}, {20, 0.5f}, "One_Way_Platform");
  Spawn({0, kStart, 0});

  InputFeed::Press(Control::D);
  Hold(Control::Space, 0.4);
  Run(0.4);
  EXPECT_TRUE(body->IsGrounded());
  EXPECT_NEAR(Y(), kGoal, 0.1);
}

}  // namespace
