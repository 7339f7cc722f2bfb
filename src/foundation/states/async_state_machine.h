#pragma once

#include <functional>
#include <memory>

#include "platform/core/scope.h"
#include "platform/core/task.h"

/// One step of an `AsyncStateMachine`. It is made anew each time it is entered.
class AsyncState : public Object {
 public:
  /// Makes the next state. An empty one leaves the machine.
  using Transition = std::function<std::shared_ptr<AsyncState>()>;

  virtual Task<> Initialize(CancelToken cancellation) { return {}; }
  virtual Task<Transition> Execute(CancelToken cancellation) = 0;

  static Transition Exit() { return {}; }
};

/// A state that works on something that all states of its machine share.
template <class Payload>
class AsyncStateOf : public AsyncState {
 public:
  template <class State>
  static Transition Enter(Ref<Payload> payload) {
    return [payload = std::move(payload)] {
      auto state = std::make_shared<State>();
      state->payload = payload;
      return state;
    };
  }

 protected:
  template <class State>
  Transition GoTo() const {
    return Enter<State>(payload);
  }

  Ref<Payload> payload;
};

/// Runs states that wait: the next is entered once the one before it has ended.
///
///     machine->Inject(scope);  // which then also injects the states
///     co_await machine->Run(WarmUpState::Enter<WarmUpState>(match), DestroyToken());
class AsyncStateMachine : public Object {
 public:
  void Inject(Scope& scope) override { resolver = scope; }

  /// Ends when a state leaves the machine. While it is running already, this breaks off the present state and goes on
  /// from `first` instead, and both calls end together.
  Task<> Run(AsyncState::Transition first, CancelToken cancellation = {});
  bool IsRunning() const { return isRunning; }

 protected:
  /// A state has failed, and the machine has been left. Not called for a machine that was cancelled.
  virtual void HandleError(std::exception_ptr error);

 private:
  Task<> RunState(AsyncState::Transition make, CancelToken cancellation);

  Ref<Scope> resolver;
  AsyncState::Transition next;
  CancelSource interruption;
  bool isRunning = false;
};
