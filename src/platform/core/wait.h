#pragma once

#include <functional>
#include <stdexcept>
#include <vector>

#include "platform/core/cancel.h"
#include "platform/core/task.h"

// Waits on the frame loop. When its token is cancelled a wait throws Cancelled on the next frame, never inside the
// code that cancels; with a token that is already cancelled it throws at once.

enum class TimeKind {
  Scaled,    ///< Game time, which stands still in a pause.
  Unscaled,  ///< Frame time, whatever the time scale.
  Real,      ///< Also counts the time that the app was suspended.
};

/// Seconds since the start on that clock.
double TimeOn(TimeKind kind);

/// Lasts until the next frame at least, even for 0 seconds.
Task<> Delay(float seconds, TimeKind kind, const CancelToken& token = {});
inline Task<> Delay(float seconds, const CancelToken& token = {}) { return Delay(seconds, TimeKind::Scaled, token); }
inline Task<> DelayUnscaled(float seconds, const CancelToken& token = {}) {
  return Delay(seconds, TimeKind::Unscaled, token);
}
inline Task<> DelayReal(float seconds, const CancelToken& token = {}) { return Delay(seconds, TimeKind::Real, token); }

Task<> DelayFrames(int frames, const CancelToken& token = {});
inline Task<> NextFrame(const CancelToken& token = {}) { return DelayFrames(1, token); }
/// Resumes after the next physics step has been simulated.
Task<> NextPhysicsStep(const CancelToken& token = {});
/// Resumes after this frame's layout, before it is drawn.
Task<> EndOfFrame(const CancelToken& token = {});

/// Asks at once, then once a frame, and fails with whatever the condition throws. The condition must not outlive what
/// it captures: await the task where it is made, and pass the DestroyToken() of an owner that is not in a scene.
Task<> WaitUntil(std::function<bool()> condition, const CancelToken& token = {});
Task<> WaitWhile(std::function<bool()> condition, const CancelToken& token = {});
/// Succeeds when the token is cancelled.
Task<> WaitUntilCancelled(CancelToken token);

/// Succeeds when all have; fails, or ends cancelled, as soon as one does.
Task<> WhenAll(const std::vector<Task<>>& tasks);
/// Ends like the first to end, giving its index. The others go on.
Task<int> WhenAny(const std::vector<Task<>>& tasks);

struct TimeoutError : std::runtime_error {
  TimeoutError() : std::runtime_error("The operation timed out") {}
};

/// Waits for the task for at most so long, and tells whether it ended in time. The work goes on either way.
Task<bool> FinishesWithin(Task<> task, float seconds, TimeKind kind = TimeKind::Unscaled);

/// The task's result, or a TimeoutError.
template <class T>
Task<T> WithTimeout(Task<T> task, float seconds, TimeKind kind = TimeKind::Unscaled) {
  if (!co_await FinishesWithin(task, seconds, kind)) throw TimeoutError();
  co_return task.Result();
}

/// Runs the callback after a delay, unless the token is cancelled first.
void CallAfter(float seconds, const CancelToken& token, std::function<void()> callback,
               TimeKind kind = TimeKind::Scaled);

namespace detail {

// The points of a frame at which the Engine ends waits.
void AdmitNewWaits();
void EndPhysicsWaits();
void EndFrameWaits();
void EndLateWaits();

}  // namespace detail
