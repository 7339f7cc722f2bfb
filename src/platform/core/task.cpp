/*
 * Carries an outcome from whatever produces it to everything that waits. A suspended coroutine
 * leaves a continuation on the awaited state, and finishing that state resumes it within the same
 * call. Live coroutines also form a linked list, through which shutdown destroys their frames.
 */
#include "platform/core/task.h"

#include <stdexcept>
#include <utility>

#include "platform/core/global.h"
#include "platform/core/log.h"

namespace detail {
namespace {

// Not a Global: destroying the Globals can itself end coroutines.
Coroutine* newestCoroutine = nullptr;

}  // namespace

TaskState::~TaskState() {
  if (status == TaskStatus::Failed && !observed) Log::Exception(origin, error);
}

bool TaskState::Finish(TaskStatus outcome, std::exception_ptr failure) {
  if (status != TaskStatus::Pending) return false;
  status = outcome;
  error = std::move(failure);
  registration.Dispose();
  // The status is already set, so a continuation that calls WhenDone on this state runs its own at
  // once, not adding to a list that nobody will run again.
  for (const auto& continuation : std::exchange(continuations, {})) continuation();
  return true;
}

bool TaskState::FinishWith(std::exception_ptr thrown) {
  return IsCancellation(thrown) ? Finish(TaskStatus::Cancelled) : Finish(TaskStatus::Failed, std::move(thrown));
}

bool TaskState::FinishLike(TaskState& other) {
  if (status != TaskStatus::Pending) return false;
  // Reached only while this state is pending: one that is already done leaves the other its duty
  // to log.
  other.observed = true;
  origin = other.origin;
  return Finish(other.status, other.error);
}

void TaskState::WhenDone(std::function<void()> continuation) {
  if (status == TaskStatus::Pending) {
    continuations.push_back(std::move(continuation));
  } else {
    continuation();
  }
}

void TaskState::ThrowUnlessSucceeded() {
  observed = true;
  if (status == TaskStatus::Failed) std::rethrow_exception(error);
  if (status == TaskStatus::Cancelled) throw Cancelled();
  if (status == TaskStatus::Pending) throw std::logic_error("Read the result of a task that is not done");
}

Coroutine::Coroutine(std::shared_ptr<TaskState> result) : state(std::move(result)), next(newestCoroutine) {
  state->coroutine = this;
  if (next) next->previous = this;
  newestCoroutine = this;
}

Coroutine::~Coroutine() {
  state->coroutine = nullptr;
  (previous ? previous->next : newestCoroutine) = next;
  if (next) next->previous = previous;
}

void Coroutine::BelongTo(const Object& object) {
  owner = Life(object);
  // Keeps the owner's memory until the frame is destroyed, or stays empty if no shared_ptr owns
  // the object.
  ownerMemory = object.weak_from_this().lock();
}

void Coroutine::ResumeAfter(TaskState& awaited) {
  // Holds the state, not the coroutine, because the frame may go first; its pointer is then null
  // and nothing is resumed.
  awaited.WhenDone([waiter = state] {
    if (waiter->coroutine) waiter->coroutine->Resume();
  });
}

void Coroutine::Resume() {
  if (owner.IsSet() && !owner.Memory()) {
    thrown = std::make_exception_ptr(Cancelled());
    End();
  } else {
    frame.resume();
  }
}

void Coroutine::End() noexcept {
  // Moved to locals because destroying the frame destroys this object too. Waiters resume only
  // after the coroutine's own locals are gone.
  const auto result = state;
  const auto failure = std::move(thrown);
  frame.destroy();
  failure ? result->FinishWith(failure) : result->Finish(TaskStatus::Succeeded);
}

// Each destroy unlinks its coroutine from the list, which is what ends the second loop.
void Coroutine::DiscardAll() {
  // First cut them all off, because a local's destructor in one may finish what another waits for.
  for (Coroutine* each = newestCoroutine; each; each = each->next) each->state->coroutine = nullptr;
  while (newestCoroutine) newestCoroutine->frame.destroy();
}

}  // namespace detail
