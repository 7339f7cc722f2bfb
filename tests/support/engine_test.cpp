/*
 * Drives an engine frame by frame: Run and RunUntil both advance it through Step, and Restart
 * builds a new engine from the old options.
 */
#include "support/engine_test.h"

#include <cmath>

#include "platform/core/clock.h"

EngineTest::EngineTest() {
  engine.emplace(EngineOptions{.dataFolder = dataFolder, .seed = 1, .virtualStartTicks = kStartTicks});
}

void EngineTest::Step(int frames) {
  for (int i = 0; i < frames; ++i) engine->Frame(frameSeconds);
}

// Rounds to the nearest frame: 0.6 seconds at 1/60 are 36 frames.
void EngineTest::Run(double seconds) { Step(static_cast<int>(std::lround(seconds / frameSeconds))); }

bool EngineTest::RunUntil(const std::function<bool()>& condition, double seconds) {
  // The condition is tested before the first frame and again after the last.
  for (double passed = 0; !condition(); passed += frameSeconds) {
    if (passed >= seconds) return false;
    Step();
  }
  return true;
}

void EngineTest::Restart(double secondsAway) {
  EngineOptions options = Engine::Options();
  options.virtualStartTicks = Clock::UtcTicks() + std::llround(secondsAway * Clock::kTicksPerSecond);
  engine.emplace(options);
}
