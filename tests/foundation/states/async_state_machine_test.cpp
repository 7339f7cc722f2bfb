/*
 * Tests a state machine whose states are coroutines that return the transition to the next state
 * or to the exit. The states share a diary as payload and write to it as they are injected,
 * initialized and executed, so the order of entries shows the path taken. The cases cover a plain
 * run, a run that interrupts another, and recovery after a fault or a cancellation.
 */
#include "foundation/states/async_state_machine.h"

#include <gmock/gmock.h>

#include "platform/core/wait.h"
#include "support/engine_test.h"

namespace {

using testing::ElementsAre;

struct Diary : Object {
  std::vector<std::string> entries;
};

struct Greeter : Object {
  std::string greeting = "hello";
};

class Writing : public AsyncStateOf<Diary> {
 public:
  // Each state writes the greeting when it is injected, so every "hello" in the diary marks one
  // state entered.
  void Inject(Scope& scope) override { payload->entries.push_back(scope.Resolve<Greeter>()->greeting); }
};

class Second : public Writing {
 public:
  Task<Transition> Execute(CancelToken cancellation) override {
    payload->entries.push_back("second");
    co_await Delay(1, cancellation);
    payload->entries.push_back("end");
    co_return Exit();
  }
};

class First : public Writing {
 public:
  Task<> Initialize(CancelToken cancellation) override {
    // The wait comes before the entry, so a First that is broken off within its first second never
    // writes "ready".
    co_await Delay(1, cancellation);
    payload->entries.push_back("ready");
  }
  Task<Transition> Execute(CancelToken) override { co_return GoTo<Second>(); }
};

class Faulty : public Writing {
 public:
  Task<Transition> Execute(CancelToken cancellation) override {
    co_await NextFrame(cancellation);
    throw std::runtime_error("out of ink");
  }
};

class Machine : public AsyncStateMachine {
 public:
  std::string fault;

 protected:
  // Keeps the message so that a test can tell a reported fault from a cancellation, which must not
  // arrive here.
  void HandleError(std::exception_ptr error) override { fault = MessageOf(error); }
};

class AsyncStateMachineTest : public EngineTest {
 protected:
  AsyncStateMachineTest() {
    scope.Register<Greeter>();
    machine->Inject(scope);
  }

  template <class State>
  Task<> Begin(CancelToken cancellation = {}) {
    return machine->Run(State::template Enter<State>(Ref<Diary>(*diary)), std::move(cancellation));
  }

  Scope scope;
  std::shared_ptr<Diary> diary = std::make_shared<Diary>();
  std::shared_ptr<Machine> machine = std::make_shared<Machine>();
};

TEST_F(AsyncStateMachineTest, EachStateFollowsTheEndOfTheOneBefore) {
  const Task<> run = Begin<First>();
  Run(1.5);
  // First is ready at 1 s and hands over at once; Second then waits until 2 s, so "end" is still
  // missing at 1.5 s.
  EXPECT_THAT(diary->entries, ElementsAre("hello", "ready", "hello", "second"));
  Run(1);
  EXPECT_EQ(run.Status(), TaskStatus::Succeeded);
  EXPECT_EQ(diary->entries.back(), "end");
  EXPECT_FALSE(machine->IsRunning());
}

TEST_F(AsyncStateMachineTest, AnotherRunBreaksOffTheStateAndEndsWithTheFirst) {
  const Task<> run = Begin<First>();
  Run(0.5);
  const Task<> shortcut = Begin<Second>();
  Run(0.5);
  // Second took over at 0.5 s and ends at 1.5 s. The interrupted run stays open until then, and
  // both tasks finish together.
  EXPECT_FALSE(run.IsDone() || shortcut.IsDone());
  Run(1);
  EXPECT_TRUE(run.IsDone() && shortcut.IsDone());
  EXPECT_THAT(diary->entries, ElementsAre("hello", "hello", "second", "end"));
}

TEST_F(AsyncStateMachineTest, AFaultOrACancellationLeavesItFitForAnotherRun) {
  const Task<> faulty = Begin<Faulty>();
  Run(0.1);
  EXPECT_EQ(faulty.Status(), TaskStatus::Succeeded);
  // A fault goes to HandleError and the run still counts as succeeded. Emptying the field here
  // lets the check after the cancellation see only a new fault.
  EXPECT_EQ(std::exchange(machine->fault, ""), "out of ink");

  const CancelSource source;
  const Task<> cancelled = Begin<First>(source.Token());
  source.Cancel();
  Run(0.1);
  EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(machine->fault, "");

  const Task<> run = Begin<Second>();
  Run(1.1);
  EXPECT_EQ(run.Status(), TaskStatus::Succeeded);
}

}  // namespace
