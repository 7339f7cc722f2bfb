#include "platform/core/wait.h"

#include <algorithm>
#include <array>
#include <optional>
#include <tuple>
#include <utility>

#include "platform/core/clock.h"
#include "platform/core/global.h"

namespace {

using Wait = std::shared_ptr<detail::TaskState>;

// Timers count on one of four clocks: the three of TimeKind, and frames.
constexpr size_t kFrameClock = 3;
constexpr size_t kClocks = 4;
// Absorbs the rounding of sums of frame times, so that 0.5 s are 30 frames and not 31.
constexpr double kSlack = 1e-6;
// How late a timer may be for the next to make up for it: a slow frame, but not a night asleep.
constexpr double kLatest = 0.05;

struct Timer {
  size_t clock;
  double due;
  uint64_t order;
  Wait wait;

  bool operator>(const Timer& other) const { return std::tie(due, order) > std::tie(other.due, other.order); }
};

/// The timers of one clock, as a heap with the soonest on top.
class TimerQueue {
 public:
  void Push(Timer timer) {
    if (heap.size() >= sweepAt) Sweep();
    heap.push_back(std::move(timer));
    std::ranges::push_heap(heap, kLater);
  }

  std::optional<Timer> PopDue(double now) {
    if (heap.empty() || heap.front().due > now) return {};
    std::ranges::pop_heap(heap, kLater);
    Timer timer = std::move(heap.back());
    heap.pop_back();
    return timer;
  }

 private:
  static constexpr std::greater<> kLater;
  static constexpr size_t kFewestToSweep = 64;

  /// A timer that was cancelled would otherwise stay until it is due, and some are set for hours.
  void Sweep() {
    std::erase_if(heap, [](const Timer& timer) { return timer.wait->status != TaskStatus::Pending; });
    std::ranges::make_heap(heap, kLater);
    sweepAt = std::max(2 * heap.size(), kFewestToSweep);
  }

  std::vector<Timer> heap;
  size_t sweepAt = kFewestToSweep;
};

struct Moment {
  size_t clock;
  double time;
};

struct Poll {
  std::function<bool()> condition;
  CancelToken token;
  Wait wait;
};

/// Every wait that has not ended. A sleeping timer costs nothing per frame.
struct Waits {
  /// Set while the other members are destroyed, when what they hold may still try to cancel a task.
  bool closed = false;
  /// Timers made in this frame, which may not end in it.
  std::vector<Timer> newTimers;
  std::array<TimerQueue, kClocks> timers;
  uint64_t timersMade = 0;
  /// When the timer that is just ending was due.
  std::optional<Moment> ending;
  std::vector<Poll> polls;
  std::vector<Wait> physics;
  std::vector<Wait> late;
  std::vector<Wait> cancelled;

  ~Waits() { closed = true; }
};

double Now(size_t clock) {
  const auto& state = Global<detail::ClockState>();
  return std::array{state.time, state.unscaledTime, state.realTime, static_cast<double>(state.frame)}[clock];
}

/// A wait whose token was cancelled is marked by an error, so that it cannot succeed before its cancellation is seen.
void Succeed(const Wait& wait) { wait->Finish(wait->error ? TaskStatus::Cancelled : TaskStatus::Succeeded); }

template <class Enqueue>
Task<> MakeWait(const CancelToken& token, Enqueue enqueue) {
  auto wait = std::make_shared<detail::TaskResult<void>>();
  if (token.IsCancelled()) {
    wait->Finish(TaskStatus::Cancelled);
    return Task<>(wait);
  }
  if (token.CanBeCancelled()) {
    wait->registration = token.OnCancel([weak = std::weak_ptr(wait)] {
      const auto held = weak.lock();
      if (!held) return;
      held->error = std::make_exception_ptr(Cancelled());
      detail::CancelSoon(held);
    });
  }
  enqueue(Global<Waits>(), wait);
  return Task<>(wait);
}

Task<> MakeTimer(size_t clock, double length, const CancelToken& token) {
  return MakeWait(token, [&](Waits& waits, Wait wait) {
    // One that follows another goes on from when that was due, so that the rounding to frames does not add up.
    const double start = waits.ending && waits.ending->clock == clock ? waits.ending->time : Now(clock);
    const double due = start + (length > 0 ? length : 0);
    waits.newTimers.push_back({clock, due, waits.timersMade++, std::move(wait)});
  });
}

/// True once the poll is over.
bool Ask(const Poll& poll) {
  if (poll.token.IsCancelled()) return true;
  try {
    if (!poll.condition()) return false;
  } catch (...) {
    poll.wait->FinishWith(std::current_exception());
    return true;
  }
  Succeed(poll.wait);
  return true;
}

Task<> CallAfterWait(Task<> wait, std::function<void()> callback) {
  if (!co_await wait.WasCancelled()) callback();
}

}  // namespace

double TimeOn(TimeKind kind) { return Now(static_cast<size_t>(kind)); }

Task<> Delay(float seconds, TimeKind kind, const CancelToken& token) {
  return MakeTimer(static_cast<size_t>(kind), seconds, token);
}

Task<> DelayFrames(int frames, const CancelToken& token) { return MakeTimer(kFrameClock, frames, token); }

Task<> NextPhysicsStep(const CancelToken& token) {
  return MakeWait(token, [](Waits& waits, Wait wait) { waits.physics.push_back(std::move(wait)); });
}

Task<> EndOfFrame(const CancelToken& token) {
  return MakeWait(token, [](Waits& waits, Wait wait) { waits.late.push_back(std::move(wait)); });
}

Task<> WaitUntil(std::function<bool()> condition, const CancelToken& token) {
  return MakeWait(token, [&](Waits& waits, Wait wait) {
    Poll poll{std::move(condition), token, std::move(wait)};
    if (!Ask(poll)) waits.polls.push_back(std::move(poll));
  });
}

Task<> WaitWhile(std::function<bool()> condition, const CancelToken& token) {
  return WaitUntil([condition = std::move(condition)] { return !condition(); }, token);
}

Task<> WaitUntilCancelled(CancelToken token) {
  const Task<> never = MakeWait(token, [](Waits&, const Wait&) {});
  co_await never.WasCancelled();
}

Task<> WhenAll(const std::vector<Task<>>& tasks) {
  if (tasks.empty()) return {};
  auto all = std::make_shared<detail::TaskResult<void>>();
  auto remaining = std::make_shared<size_t>(tasks.size());
  for (const Task<>& task : tasks) {
    task.State()->WhenDone([all, remaining, one = task.State().get()] {
      if (one->status != TaskStatus::Succeeded || --*remaining == 0) all->FinishLike(*one);
    });
  }
  return Task<>(all);
}

Task<int> WhenAny(const std::vector<Task<>>& tasks) {
  if (tasks.empty()) throw std::invalid_argument("WhenAny needs at least one task");
  auto first = std::make_shared<detail::TaskResult<int>>();
  for (int index = 0; const Task<>& task : tasks) {
    task.State()->WhenDone([first, index = index++, one = task.State().get()] {
      if (!first->value) first->value = index;
      first->FinishLike(*one);
    });
  }
  return Task<int>(first);
}

Task<bool> FinishesWithin(Task<> task, float seconds, TimeKind kind) {
  co_return co_await WhenAny({task, Delay(seconds, kind)}) == 0;
}

void CallAfter(float seconds, const CancelToken& token, std::function<void()> callback, TimeKind kind) {
  CallAfterWait(Delay(seconds, kind, token), std::move(callback)).Forget();
}

void detail::CancelSoon(std::shared_ptr<TaskState> state) {
  if (state->status != TaskStatus::Pending) return;
  if (Waits& waits = Global<Waits>(); !waits.closed) waits.cancelled.push_back(std::move(state));
}

void detail::AdmitNewWaits() {
  Waits& waits = Global<Waits>();
  for (Timer& timer : waits.newTimers) waits.timers[timer.clock].Push(std::move(timer));
  waits.newTimers.clear();
}

void detail::EndPhysicsWaits() {
  for (const Wait& wait : std::exchange(Global<Waits>().physics, {})) Succeed(wait);
}

void detail::EndFrameWaits() {
  Waits& waits = Global<Waits>();
  for (const Wait& wait : std::exchange(waits.cancelled, {})) wait->Finish(TaskStatus::Cancelled);

  std::vector<Poll> polls = std::exchange(waits.polls, {});
  for (size_t clock = 0; clock < kClocks; ++clock) {
    while (const auto timer = waits.timers[clock].PopDue(Now(clock) + kSlack)) {
      waits.ending = {clock, std::max(timer->due, Now(clock) - kLatest)};
      Succeed(timer->wait);
    }
    waits.ending.reset();
  }

  // Older polls stay ahead of those that this frame added.
  std::erase_if(polls, Ask);
  waits.polls.insert(waits.polls.begin(), std::move_iterator(polls.begin()), std::move_iterator(polls.end()));
}

void detail::EndLateWaits() {
  for (const Wait& wait : std::exchange(Global<Waits>().late, {})) Succeed(wait);
}
