/*
 * Runs the arena countdown on the engine's clock and records what its three events tell: the time
 * left, the changes between running and halted, and the completion. The tests compare these
 * records with the countdown's own state.
 */
#include <gmock/gmock.h>

#include "arena/battle/arena_countdown_system.h"
#include "platform/core/clock.h"
#include "support/engine_test.h"

namespace {

class ArenaCountdownTest : public EngineTest {
 protected:
  ArenaCountdownTest() {
    countdown->OnTimeChanged.Subscribe([this](float time) { times.push_back(time); });
    countdown->OnCountdownComplete.Subscribe([this] { ++completions; });
    countdown->OnCountdownStateChanged.Subscribe([this](bool runs) { states.push_back(runs); });
  }

  Ref<ArenaCountdownSystem> countdown = Make<ArenaCountdownSystem>();
  std::vector<float> times;
  std::vector<bool> states;
  int completions = 0;
};

// Zero and negative durations fall back to the round time of 2. The checks sit 0.1 seconds before
// and after the end, and the records are emptied for the next pass.
TEST_F(ArenaCountdownTest, ItCountsTheGivenOrElseTheRoundTimeDownToZeroOnce) {
  countdown->SetRoundTime(2);
  for (const float duration : {1.0f, 0.0f, -3.0f}) {
    const float expected = duration > 0 ? duration : 2;
    countdown->StartCountdown(duration);
    EXPECT_EQ(times.front(), expected);
    Run(expected - 0.1);
    EXPECT_TRUE(countdown->IsRunning());
    EXPECT_EQ(completions, 0);
    Run(0.2);
    EXPECT_FALSE(countdown->IsRunning());
    EXPECT_EQ(std::exchange(completions, 0), 1);
    EXPECT_EQ(times.back(), 0);
    EXPECT_GE(*std::ranges::min_element(times), 0);
    EXPECT_THAT(std::exchange(states, {}), testing::ElementsAre(true, false));
    times.clear();
  }
}

// A pause is reported as a change of state, but a time scale of zero is not: the states end with
// the true from Continue.
TEST_F(ArenaCountdownTest, APauseAndAFrozenGameHoldIt) {
  countdown->StartCountdown(5);
  Run(1);
  countdown->Pause();
  const float left = countdown->CurrentTime();
  times.clear();
  Run(1);
  EXPECT_EQ(countdown->CurrentTime(), left);
  EXPECT_TRUE(times.empty());
  countdown->Continue();
  Clock::SetTimeScale(0);
  Run(1);
  EXPECT_NEAR(countdown->CurrentTime(), left, 0.05);
  EXPECT_THAT(states, testing::ElementsAre(true, false, true));
}

TEST_F(ArenaCountdownTest, AStopTellsTheRoundTimeAndIsSilentWhenNothingRuns) {
  countdown->StopCountdown();
  EXPECT_TRUE(times.empty() && states.empty());
  countdown->StartCountdown(5);
  // Switching the owner off counts as a stop. The last time told is then 30, the round time when
  // none was set, and running past the 5 seconds brings no completion.
  countdown->Owner().SetActive(false);
  EXPECT_EQ(times.back(), 30);
  Run(6);
  EXPECT_THAT(states, testing::ElementsAre(true, false));
  EXPECT_EQ(completions, 0);
}

}  // namespace
