#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <source_location>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/core/cancel.h"
#include "platform/core/object.h"

enum class TaskStatus { Pending, Succeeded, Failed, Cancelled };

template <class T = void>
class Task;

namespace detail {

/// The outcome of a task, shared by whatever produces it and everything that waits for it.
class TaskState {
 public:
  TaskState() = default;
  TaskState(const TaskState&) = delete;
  /// Logs a failure that nobody looked at.
  ~TaskState();

  /// Runs the continuations at once. Only the first call counts. The caller holds a share of the state.
  bool Finish(TaskStatus outcome, std::exception_ptr failure = {});
  /// Fails, or ends cancelled if that is what was thrown.
  bool FinishWith(std::exception_ptr thrown);
  /// Fails or ends cancelled as the other did, taking over the duty to report it.
  bool FinishLike(TaskState& other);
  void WhenDone(std::function<void()> continuation);
  void ThrowUnlessSucceeded();

  TaskStatus status = TaskStatus::Pending;
  std::exception_ptr error;
  bool observed = false;
  const char* origin = "a task";
  /// The coroutine that produces this outcome, until its frame is gone.
  class Coroutine* coroutine = nullptr;
  /// Held until the task is done.
  CancelRegistration registration;

 private:
  std::vector<std::function<void()>> continuations;
};

template <class T>
struct TaskResult : TaskState {
  std::optional<T> value;
};
template <>
struct TaskResult<void> : TaskState {};

/// The part of every promise that does not depend on its result.
class Coroutine {
 public:
  Coroutine(const Coroutine&) = delete;

  std::suspend_never initial_suspend(std::source_location where = std::source_location::current()) {
    state->origin = where.function_name();
    return {};
  }
  auto final_suspend() noexcept {
    struct Awaiter : std::suspend_always {
      Coroutine& coroutine;
      void await_suspend(std::coroutine_handle<>) noexcept { coroutine.End(); }
    };
    return Awaiter{{}, *this};
  }
  void unhandled_exception() { thrown = std::current_exception(); }
  void ResumeAfter(TaskState& awaited);

  /// Frees every suspended coroutine without resuming it. For the engine's shutdown.
  static void DiscardAll();

 protected:
  explicit Coroutine(std::shared_ptr<TaskState> state);
  ~Coroutine();
  void BelongTo(const Object& object);

  std::shared_ptr<TaskState> state;
  std::coroutine_handle<> frame;

 private:
  void Resume();
  void End() noexcept;

  std::exception_ptr thrown;
  Life owner;
  std::shared_ptr<const Object> ownerMemory;
  Coroutine* previous = nullptr;
  Coroutine* next = nullptr;
};

template <class T>
struct ReturningCoroutine : Coroutine {
  ReturningCoroutine() : Coroutine(std::make_shared<TaskResult<T>>()) {}
  void return_value(T value) { static_cast<TaskResult<T>&>(*state).value.emplace(std::move(value)); }
};
template <>
struct ReturningCoroutine<void> : Coroutine {
  ReturningCoroutine() : Coroutine(std::make_shared<TaskResult<void>>()) {}
  void return_void() {}
};

/// `Self` is the class of a member coroutine (the closure type of a lambda), or void.
template <class T, class Self>
struct Promise : ReturningCoroutine<T> {
  Promise() = default;
  template <class First, class... Rest>
    requires(!std::is_void_v<Self>)
  explicit Promise(First& self, Rest&...) {
    if constexpr (std::is_base_of_v<Object, Self>) this->BelongTo(self);
  }

  Task<T> get_return_object() {
    // Checked here because a lambda's closure is not passed to the constructor.
    static_assert(std::is_void_v<Self> || std::is_base_of_v<Object, Self> || std::is_empty_v<Self>,
                  "A coroutine outlives its caller: it must not be a capturing lambda or take a reference, and the "
                  "class of a member coroutine must derive from Object");
    this->frame = std::coroutine_handle<Promise>::from_promise(*this);
    return Task<T>(std::static_pointer_cast<TaskResult<T>>(this->state));
  }
};

template <class T>
inline constexpr bool kBorrows = std::is_reference_v<T> || std::is_same_v<T, std::string_view>;
template <class T, size_t N>
inline constexpr bool kBorrows<std::span<T, N>> = true;
template <class T>
inline constexpr bool kBorrows<std::initializer_list<T>> = true;

/// Cancels the task on the next frame, outside whatever code is running now.
void CancelSoon(std::shared_ptr<TaskState> state);

}  // namespace detail

/// Work that takes frames. A coroutine that returns a Task starts at once and resumes on the frame loop.
///
/// A Task is only a handle: it can be copied and awaited by many, and dropping it does not stop the work. A failure
/// that nobody awaits is logged when the last handle goes; a cancellation ends quietly.
template <class T>
class [[nodiscard]] Task {
 public:
  /// A task that has already succeeded: `return {};` in a function that has nothing to wait for.
  Task()
    requires std::is_void_v<T>
      : state(std::make_shared<detail::TaskResult<T>>()) {
    state->status = TaskStatus::Succeeded;
  }
  explicit Task(std::shared_ptr<detail::TaskResult<T>> state) : state(std::move(state)) {}
  /// Any task can be waited for without its result.
  template <class U>
    requires(std::is_void_v<T> && !std::is_void_v<U>)
  Task(const Task<U>& other) : state(std::make_shared<detail::TaskResult<T>>()) {
    other.State()->WhenDone([self = state, inner = other.State().get()] { self->FinishLike(*inner); });
  }

  TaskStatus Status() const { return state->status; }
  bool IsDone() const { return Status() != TaskStatus::Pending; }
  /// The result of a task that is done. Throws what the task threw.
  T Result() const {
    state->ThrowUnlessSucceeded();
    if constexpr (std::is_copy_constructible_v<T>) {
      return *state->value;
    } else if constexpr (!std::is_void_v<T>) {
      return std::move(*state->value);
    }
  }

  /// Lets the work go on with nobody waiting for it.
  void Forget() const {}

  /// Ends cancelled as soon as the token is. That abandons the wait, not the work.
  Task WithCancellation(const CancelToken& token) const {
    if (!token.CanBeCancelled()) return *this;
    auto outer = std::make_shared<detail::TaskResult<T>>();
    outer->registration = token.OnCancel([weak = std::weak_ptr(outer)] {
      if (const auto held = weak.lock()) held->Finish(TaskStatus::Cancelled);
    });
    state->WhenDone([outer, inner = state.get()] {
      if constexpr (!std::is_void_v<T>) outer->value = inner->value;
      outer->FinishLike(*inner);
    });
    return Task(outer);
  }

  /// Turns cancellation into a result: `if (co_await Delay(1, token).WasCancelled()) co_return;`.
  Task<bool> WasCancelled() const {
    auto outer = std::make_shared<detail::TaskResult<std::conditional_t<true, bool, T>>>();
    state->WhenDone([outer, inner = state.get()] {
      outer->value = inner->status == TaskStatus::Cancelled;
      *outer->value ? outer->Finish(TaskStatus::Succeeded) : outer->FinishLike(*inner);
    });
    return Task<std::conditional_t<true, bool, T>>(outer);
  }

  bool await_ready() const { return IsDone(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> waiter) const {
    waiter.promise().ResumeAfter(*state);
  }
  T await_resume() const { return Result(); }

  /// For combinators.
  const std::shared_ptr<detail::TaskResult<T>>& State() const { return state; }

 private:
  std::shared_ptr<detail::TaskResult<T>> state;
};

/// Makes a task that is finished by hand, such as a popup's answer. Copies share the task, and the first outcome
/// counts. If the last copy goes without one, the task ends cancelled, so that nothing waits for ever.
template <class T = void>
class TaskSource {
 public:
  Task<T> GetTask() const { return Task<T>(promise->state); }
  bool IsDone() const { return promise->state->status != TaskStatus::Pending; }

  /// Resumes the awaiters at once, in the order in which they came.
  bool SetResult() const
    requires std::is_void_v<T>
  {
    return Share()->Finish(TaskStatus::Succeeded);
  }
  template <class U = T>
  bool SetResult(U&& value) const {
    if (IsDone()) return false;
    promise->state->value.emplace(std::forward<U>(value));
    return Share()->Finish(TaskStatus::Succeeded);
  }
  bool SetException(std::exception_ptr error) const { return Share()->FinishWith(std::move(error)); }
  bool SetCancelled() const { return Share()->Finish(TaskStatus::Cancelled); }

 private:
  struct Promise {
    std::shared_ptr<detail::TaskResult<T>> state = std::make_shared<detail::TaskResult<T>>();
    ~Promise() { detail::CancelSoon(std::move(state)); }
  };
  // An awaiter may destroy this source as it resumes.
  std::shared_ptr<detail::TaskState> Share() const { return promise->state; }

  std::shared_ptr<Promise> promise = std::make_shared<Promise>();
};

/// A task that has already succeeded with this result.
template <class T>
Task<T> Completed(T value) {
  const TaskSource<T> source;
  source.SetResult(std::move(value));
  return source.GetTask();
}

template <class T, class First, class... Rest>
struct std::coroutine_traits<Task<T>, First, Rest...> {
  static_assert(!(detail::kBorrows<Rest> || ...) && (std::is_reference_v<First> || !detail::kBorrows<First>),
                "A coroutine outlives its caller: it must take its parameters by value, and no views");
  using promise_type =
      detail::Promise<T, std::conditional_t<std::is_reference_v<First>, std::remove_cvref_t<First>, void>>;
};
template <class T>
struct std::coroutine_traits<Task<T>> {
  using promise_type = detail::Promise<T, void>;
};
