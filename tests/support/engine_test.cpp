#include "support/engine_test.h"

#include <cmath>
#include <cstdlib>

#include "platform/core/clock.h"

EngineTest::EngineTest() {
  std::string pattern = std::filesystem::temp_directory_path() / "gloamblade-test-XXXXXX";
  if (!mkdtemp(pattern.data())) throw std::runtime_error("Cannot make a temporary folder");
  dataFolder = pattern;
  engine.emplace(EngineOptions{.dataFolder = dataFolder, .seed = 1, .virtualStartTicks = kStartTicks});
}

EngineTest::~EngineTest() {
  engine.reset();
  std::error_code ignored;
  std::filesystem::remove_all(dataFolder, ignored);
}

void EngineTest::Step(int frames) {
  for (int i = 0; i < frames; ++i) engine->Frame(frameSeconds);
}

void EngineTest::Run(double seconds) { Step(static_cast<int>(std::lround(seconds / frameSeconds))); }

bool EngineTest::RunUntil(const std::function<bool()>& condition, double seconds) {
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
