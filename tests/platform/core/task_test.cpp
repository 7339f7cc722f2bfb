/*
 * Checks coroutine tasks from the waits that suspend them to the ways they end: with a result, a
 * failure or a cancellation. The engine's frames drive the waits, so a test starts tasks, moves
 * frames with Run, Step or Await, and then reads their status. Cancel sources and tokens are
 * tested at the end without an engine, since their callbacks run directly inside the cancelling
 * call.
 */
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "support/engine_test.h"

namespace {

using Tasks = EngineTest;

Task<int> AnswerAfter(float seconds, int answer, CancelToken token = {}) {
  co_await Delay(seconds, token);
  co_return answer;
}

Task<> FailAfter(float seconds) {
  co_await Delay(seconds);
  throw std::runtime_error("boom");
}

// The base decides who owns the memory: a Component belongs to its scene object, a plain Object to
// whoever holds the pointer. The two tests that use it expect different endings.
template <class Base>
struct Sleeper : Base {
  Task<int> Sleep() {
    co_await Delay(0.1f);
    // Reads a member after the suspension, so the result depends on the object's storage still
    // being there.
    co_return marks.at(0);
  }
  std::vector<int> marks{7};
};

TEST_F(Tasks, WaitsLastTheirFrames) {
  // Frames last a sixtieth of a second here, so 0.5 s takes 30. A zero delay still costs one
  // frame, whereas a condition that already holds costs none.
  const std::pair<std::function<Task<>()>, int> cases[] = {
      {[] { return Delay(0); }, 1},        {[] { return Delay(0.5f); }, 30},
      {[] { return DelayReal(0.1f); }, 6}, {[] { return DelayFrames(3); }, 3},
      {[] { return EndOfFrame(); }, 1},    {[] { return WaitUntil([] { return true; }); }, 0}};
  for (const auto& [wait, frames] : cases) {
    const auto start = Clock::FrameCount();
    Await(wait());
    EXPECT_EQ(Clock::FrameCount() - start, frames);
  }
}

// Loops without end, and shares the counter because the forgotten coroutine can outlive the scope
// that started it.
Task<> CountEvery(float seconds, std::shared_ptr<int> count) {
  for (;; ++*count) co_await Delay(seconds);
}

TEST_F(Tasks, WaitsInARowKeepTheirPaceWhateverTheFrameRate) {
  for (const double rate : {25.0, 37.0, 59.9, 60.0, 144.0}) {
    frameSeconds = 1 / rate;
    const auto slow = std::make_shared<int>(), quick = std::make_shared<int>();
    CountEvery(0.5f, slow).Forget();
    CountEvery(0.07f, quick).Forget();
    Run(7.05);
    // 7.05 s holds 14 waits of 0.5 s and 100 of 0.07 s. At 25 frames a second, rounding each short
    // wait up to whole frames would make it 0.08 s and give 88, so a wait has to continue from
    // when the last was due.
    EXPECT_EQ(*slow, 14) << rate;
    EXPECT_EQ(*quick, 100) << rate;
  }
}

TEST_F(Tasks, PauseStopsGameTimeAndPhysicsOnly) {
  Clock::SetTimeScale(0);
  const Task<> scaled = Delay(0.1f), physics = NextPhysicsStep(), unscaled = DelayUnscaled(0.1f);
  Run(1);
  EXPECT_TRUE(unscaled.IsDone());
  EXPECT_FALSE(scaled.IsDone() || physics.IsDone());
  Clock::SetTimeScale(1);
  Await(WhenAll({scaled, physics}), 0.11);
}

TEST_F(Tasks, OnlyRealTimeCountsASuspension) {
  const Task<> real = DelayReal(100), unscaled = DelayUnscaled(100);
  // One frame of 200 s plays the suspension. The unscaled clock must take in less than half of it.
  engine->Frame(200);
  EXPECT_TRUE(real.IsDone());
  EXPECT_FALSE(unscaled.IsDone());
}

TEST_F(Tasks, CancellationArrivesOnTheNextFrameAndBeatsADueWait) {
  CancelSource source;
  const auto task = AnswerAfter(0, 1, source.Token());
  const auto physics = NextPhysicsStep(source.Token());
  const auto told = WaitUntilCancelled(source.Token());
  // Cancelling only marks the waits; they end in the next frame. By then the zero delay is due as
  // well, and cancellation must win.
  source.Cancel();
  EXPECT_FALSE(task.IsDone());
  engine->Frame(0.05);
  EXPECT_EQ(task.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(physics.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(told.Status(), TaskStatus::Succeeded);
  EXPECT_TRUE(task.WasCancelled().Result());
  // A token that is already cancelled ends the wait at once, without a frame.
  EXPECT_EQ(Delay(1, source.Token()).Status(), TaskStatus::Cancelled);
}

TEST_F(Tasks, CancelledTimersDoNotPileUpAndTheOthersKeepTheirTime) {
  CancelSource source;
  const std::weak_ptr first = Delay(9999, source.Renew()).State();
  const Task<> later = Delay(6), sooner = Delay(5);
  for (int frame = 0; frame < 240; ++frame) {
    // Renew cancels the timer of the previous frame. Alternating 9999 s and 2 s puts cancelled
    // timers both behind and ahead of the two that must survive.
    Delay(frame % 2 == 0 ? 9999 : 2, source.Renew()).Forget();
    Run(1.0 / 60);
  }
  // The state is released long before its 9999 s are up. Four seconds have passed, so the 5 s and
  // 6 s waits each need about one more.
  EXPECT_TRUE(first.expired());
  Await(sooner, 1.1);
  EXPECT_FALSE(later.IsDone());
  Await(later, 1.1);
}

TEST_F(Tasks, TimeoutAndOutsideCancellationAbandonOnlyTheWait) {
  const auto work = AnswerAfter(1, 42);
  CancelSource source;
  const auto watched = work.WithCancellation(source.Token());
  source.Cancel();
  EXPECT_EQ(watched.Status(), TaskStatus::Cancelled);
  // The timeout ends this wait but not the work, which the next line still awaits to its result.
  EXPECT_THROW(Await(WithTimeout(work, 0.2f)), TimeoutError);
  EXPECT_EQ(Await(WithTimeout(work, 5)), 42);
}

TEST_F(Tasks, FailureGoesToTheAwaiterOrElseToTheLog) {
  EXPECT_THROW(Await(WhenAll({Delay(5), FailAfter(0.1f)}), 1), std::runtime_error);
  // The result is the index of the winner, here the one-second delay.
  EXPECT_EQ(Await(WhenAny({Delay(2), Delay(1)})), 1);

  ExpectError("boom");
  FailAfter(0).Forget();
  // The loser of a race still reports its failure.
  WhenAny({Delay(0), FailAfter(0.1f)}).Forget();
  Run(0.2);
  EXPECT_EQ(CountLogged(LogLevel::Error, "FailAfter"), 2);
}

TEST_F(Tasks, SourceServesSeveralAwaitersOnceAndCancelsWhenDropped) {
  const auto twice = [](Task<int> task) -> Task<int> { co_return 2 * co_await task; };
  const TaskSource<int> source;
  const auto a = twice(source.GetTask()), b = twice(source.GetTask());
  EXPECT_TRUE(source.SetResult(4));
  EXPECT_FALSE(source.SetResult(5));
  // Both awaiters have resumed inside SetResult, with no frame between: 8 + 8. The refused 5
  // leaves no trace.
  EXPECT_EQ(a.Result() + b.Result(), 16);

  const auto orphan = twice(TaskSource<int>().GetTask());
  Step();
  EXPECT_EQ(orphan.Status(), TaskStatus::Cancelled);
}

TEST_F(Tasks, MemberCoroutineOutlivesItsDestroyedComponent) {
  const auto sleeper = Make<Sleeper<Component>>();
  const auto task = sleeper->Sleep();
  // The reference is empty from here on, yet the suspended coroutine keeps the members readable
  // until it finishes.
  sleeper->Owner().DestroyNow();
  EXPECT_THROW(*sleeper, EmptyRefError);
  EXPECT_EQ(Await(task), 7);
}

TEST_F(Tasks, MemberCoroutineOfAFreedObjectEndsCancelled) {
  // The pointer is a temporary, so the object is freed at the end of this statement while Sleep is
  // suspended.
  const auto task = std::make_unique<Sleeper<Object>>()->Sleep();
  EXPECT_TRUE(Await(task.WasCancelled()));
}

TEST(Cancellation, LinkedSourcesFollowTheirTokensButNotTheReverse) {
  CancelSource parent;
  CancelSource::Linked({parent.Token()}).Cancel();
  EXPECT_FALSE(parent.IsCancelled());

  const CancelToken dropped = CancelSource().Token();
  const CancelToken either = dropped | (parent.Token() | CancelSource().Token());
  int calls = 0;
  const auto kept = either.OnCancel([&] { ++calls; });
  (void)either.OnCancel([&] { calls += 100; });
  // Renewing cancels the old token, which runs the kept callback; the one whose registration was
  // discarded is already gone. A callback added after that runs at once, hence 1 + 10.
  const CancelToken fresh = parent.Renew();
  (void)either.OnCancel([&] { calls += 10; });
  EXPECT_EQ(calls, 11);
  EXPECT_FALSE(dropped.IsCancelled() || fresh.IsCancelled());
}

TEST(Cancellation, AKeptCallbackOutlivesItsJoinedTokenButNotItsSources) {
  CancelSource first, second, third;
  const auto calls = std::make_shared<int>(0);
  const auto count = [](std::shared_ptr<int> calls) { return [calls] { ++*calls; }; };

  ((first.Token() | second.Token()) | third.Token()).OnCancel(count(calls)).Keep();
  second.Cancel();
  EXPECT_EQ(*calls, 1);
  first.Cancel();
  EXPECT_EQ(*calls, 1);

  (third.Token() | CancelSource().Token()).OnCancel(count(calls)).Keep();
  // One count is the local pointer and one the waiting callback. The first callback gave up its
  // copy after it ran.
  EXPECT_EQ(calls.use_count(), 2);
  // This drops the last source that could still fire the callback, so the callback is released
  // too.
  third = CancelSource();
  EXPECT_EQ(calls.use_count(), 1);
}

}  // namespace
