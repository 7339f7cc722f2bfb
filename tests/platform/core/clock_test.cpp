/*
 * Writes a month of elapsed time straight into the clock's state, then checks that the physics
 * steps a subscriber sees stay evenly spaced at that size.
 */
#include "platform/core/clock.h"

#include <utility>

#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "support/engine_test.h"

namespace {

TEST_F(EngineTest, PhysicsStepsAreStillTimedExactlyAfterAMonthWithoutAQuit) {
  constexpr int64_t kMonth = 30 * 24 * 3600;
  auto& state = Global<detail::ClockState>();
  state.time = state.unscaledTime = kMonth;
  state.physicsSteps = kMonth * 50;

  double last = kMonth;
  FrameLoop::On(Phase::Physics).Subscribe([&] {
    EXPECT_NEAR(Clock::Time() - std::exchange(last, Clock::Time()), Clock::PhysicsStep(), 1e-6);
  });
  Run(0.5);
  // The last step may trail the frame's time by up to one step of 0.02 s.
  EXPECT_NEAR(last, kMonth + 0.5, 0.03);
  EXPECT_NEAR(Clock::UnscaledTime(), kMonth + 0.5, 1e-3);
}

}  // namespace
