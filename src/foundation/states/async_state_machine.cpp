/*
 * Runs states one after another in a single loop: RunState leaves the following transition in
 * `next`, and Run takes it out until there is none. A second Run only replaces `next`, cancels the
 * present state and waits for that loop to finish.
 */
#include "foundation/states/async_state_machine.h"

#include "platform/core/log.h"
#include "platform/core/wait.h"

Task<> AsyncStateMachine::Run(AsyncState::Transition first, CancelToken cancellation) {
  next = std::move(first);
  if (isRunning) {
    interruption.Cancel();
    co_return co_await WaitWhile([this] { return isRunning; }, cancellation | DestroyToken());
  }

  isRunning = true;
  bool wasCancelled = false;
  std::exception_ptr error;
  while (next && !error && !cancellation.IsCancelled()) {
    interruption = CancelSource::Linked({cancellation});
    try {
      wasCancelled = co_await RunState(std::exchange(next, {}), interruption.Token()).WasCancelled();
    } catch (...) {
      error = std::current_exception();
    }
  }
  next = {};
  isRunning = false;
  if (wasCancelled || cancellation.IsCancelled()) throw Cancelled{};
  if (error) HandleError(error);
}

Task<> AsyncStateMachine::RunState(AsyncState::Transition make, CancelToken cancellation) {
  const std::shared_ptr<AsyncState> state = make();
  if (resolver) state->Inject(*resolver);
  co_await state->Initialize(cancellation);
  AsyncState::Transition then = co_await state->Execute(cancellation);
  // A state that was broken off must not overwrite the transition that the second Run has put
  // here.
  if (!cancellation.IsCancelled()) next = std::move(then);
}

void AsyncStateMachine::HandleError(std::exception_ptr error) { Log::Exception("A state", error); }
