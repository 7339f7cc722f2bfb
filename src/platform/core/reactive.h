#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <variant>

#include "platform/core/clock.h"
#include "platform/core/event.h"
#include "platform/core/wait.h"

/// The value of a stream that only signals.
using Signal = std::monostate;

/// The receiving end of a stream. The source stops sending once `stop` is cancelled.
template <class T>
struct Observer {
  std::function<void(const T&)> next;
  std::function<void()> complete;
  CancelToken stop;
};

/// A stream of values that can be filtered and timed before it is subscribed to. Nothing runs until then.
///
///     Observe(button->onClick).ThrottleFirst(1).Subscribe(this, &PopupRevive::Pay);
template <class T>
class Observable {
 public:
  explicit Observable(std::function<void(Observer<T>)> connect) : connect(std::move(connect)) {}

  /// Handlers are as for Event.
  template <class Owner, class Handler>
  Subscription Subscribe(Owner* owner, Handler handler, std::function<void()> onCompleted = {}) const {
    return Connect([owner, handler = std::move(handler)](
                       const T& value) mutable { (void)detail::CallHandler(owner, handler, value); },
                   std::move(onCompleted), owner ? &detail::ObjectOf(*owner) : nullptr);
  }
  template <class Handler>
  Subscription Subscribe(Handler handler) const {
    return Subscribe(static_cast<Object*>(nullptr), std::move(handler));
  }

  Observable Where(std::function<bool(const T&)> predicate) const {
    return Through<T>([predicate](const T& value, const Observer<T>& out) {
      if (predicate(value)) out.next(value);
    });
  }
  template <class Map, class U = std::decay_t<std::invoke_result_t<Map, const T&>>>
  Observable<U> Select(Map map) const {
    return Through<U>([map](const T& value, const Observer<U>& out) { out.next(map(value)); });
  }
  Observable Skip(int count) const {
    return Through<T>(
        [count](const T& value, const Observer<T>& out) mutable { count > 0 ? void(--count) : out.next(value); });
  }
  Observable Take(int count) const {
    return Through<T>([count](const T& value, const Observer<T>& out) mutable {
      if (count-- > 0) out.next(value);
      if (count <= 0) out.complete();
    });
  }
  /// Each value after the first, as (previous, current).
  Observable<std::pair<T, T>> Pairwise() const {
    using Pair = std::pair<T, T>;
    return Through<Pair>([last = std::optional<T>()](const T& value, const Observer<Pair>& out) mutable {
      if (const auto previous = std::exchange(last, value)) out.next({*previous, value});
    });
  }
  /// Lets a value through and drops those that follow within the time.
  Observable ThrottleFirst(float seconds, TimeKind kind = TimeKind::Unscaled) const {
    return Through<T>([=, closed = Task<>()](const T& value, const Observer<T>& out) mutable {
      if (!closed.IsDone()) return;
      closed = Delay(seconds, kind, out.stop);
      out.next(value);
    });
  }
  /// Passes on the latest value once no other has come for the time.
  Observable Debounce(float seconds, TimeKind kind = TimeKind::Scaled) const {
    return Through<T>([=, pending = std::optional<CancelSource>()](const T& value, const Observer<T>& out) mutable {
      if (pending) pending->Cancel();
      pending = CancelSource::Linked({out.stop});
      CallAfter(seconds, pending->Token(), [next = out.next, value] { next(value); }, kind);
    });
  }
  /// Completes when the token is cancelled.
  Observable TakeUntil(CancelToken token) const {
    return Observable([source = connect, token](Observer<T> out) {
      auto registration = std::make_shared<CancelRegistration>(token.OnCancel(out.complete));
      if (out.stop.IsCancelled()) return;
      source({[registration, next = out.next](const T& value) { next(value); }, out.complete, out.stop});
    });
  }

  /// The next value. Ends cancelled if the stream ends first.
  Task<T> First(const CancelToken& token = {}) const {
    const TaskSource<T> first;
    Connect([first](const T& value) { first.SetResult(value); }, [first] { first.SetCancelled(); }, nullptr)
        .Until(Done(first.GetTask()) | token);
    return first.GetTask().WithCancellation(token);
  }

 private:
  static CancelToken Done(const Task<T>& task) {
    const CancelSource done;
    task.State()->WhenDone([done] { done.Cancel(); });
    return done.Token();
  }

  /// Each subscription gets its own copy of `step`, and so its own state.
  template <class U, class Step>
  Observable<U> Through(Step step) const {
    return Observable<U>([source = connect, step](Observer<U> out) {
      source(
          {[own = std::make_shared<Step>(step), out](const T& value) { (*own)(value, out); }, out.complete, out.stop});
    });
  }

  Subscription Connect(std::function<void(const T&)> next, std::function<void()> onCompleted,
                       const Object* owner) const {
    const CancelSource stop;
    const auto connection = std::make_shared<detail::Connection>();
    connection->onDispose = [stop] { stop.Cancel(); };
    const Subscription subscription(connection);
    if (owner) subscription.Until(owner->DestroyToken());
    const auto shared = std::make_shared<decltype(next)>(std::move(next));
    connect({[subscription, shared](const T& value) {
               if (subscription.IsActive()) (*shared)(value);
             },
             [subscription, onCompleted] {
               if (!subscription.IsActive()) return;
               subscription.Dispose();
               if (onCompleted) onCompleted();
             },
             stop.Token()});
    return subscription;
  }

  std::function<void(Observer<T>)> connect;
};

namespace detail {

template <class T>
struct SubjectState {
  void Connect(const Observer<T>& observer) {
    if (isCompleted) return observer.complete();
    next.Subscribe(observer.next).Until(observer.stop);
    completed.Subscribe(observer.complete).Until(observer.stop);
  }
  void Complete() {
    if (!std::exchange(isCompleted, true)) completed();
  }

  Event<T> next;
  Event<> completed;
  bool isCompleted = false;
};

}  // namespace detail

/// A stream that is fed by hand. Where no operator is needed, an Event is lighter.
template <class T = Signal>
class Subject : public Observable<T> {
 public:
  Subject() : Subject(std::make_shared<detail::SubjectState<T>>()) {}

  void OnNext(const T& value = {}) const { state->next(value); }
  void OnCompleted() const { std::shared_ptr(state)->Complete(); }

 private:
  explicit Subject(std::shared_ptr<detail::SubjectState<T>> state)
      : Observable<T>([state](const Observer<T>& observer) { state->Connect(observer); }), state(state) {}

  std::shared_ptr<detail::SubjectState<T>> state;
};

/// A value whose subscribers hear it at once and then whenever it changes. A copy takes the value only.
template <class T>
class ReactiveProperty : public Observable<T> {
 public:
  ReactiveProperty(T value = {}) : ReactiveProperty(std::make_shared<State>(State{{}, std::move(value)})) {}
  ReactiveProperty(const ReactiveProperty& other) : ReactiveProperty(other.Value()) {}
  ReactiveProperty& operator=(const ReactiveProperty& other) {
    Set(other.Value());
    return *this;
  }
  virtual ~ReactiveProperty() = default;

  const T& Value() const { return state->value; }
  void Set(T value) {
    Adjust(value);
    if (value == state->value) return;
    state->value = value;
    state->next(value);
  }
  /// Tells the subscribers the value even though it has not changed.
  void ForceNotify() const { state->next(T(state->value)); }
  /// Completes the stream.
  void Dispose() const { std::shared_ptr(state)->Complete(); }

 protected:
  /// Lets a derived class correct a new value before it is stored.
  virtual void Adjust(T& value) const {}

 private:
  struct State : detail::SubjectState<T> {
    T value;
  };
  explicit ReactiveProperty(std::shared_ptr<State> state)
      : Observable<T>([state](const Observer<T>& observer) {
          state->Connect(observer);
          observer.next(T(state->value));
        }),
        state(state) {}

  std::shared_ptr<State> state;
};

/// An event as a stream. Subscribe while the event still exists.
template <class T>
Observable<std::decay_t<T>> Observe(Event<T>& event) {
  using Value = std::decay_t<T>;
  return Observable<Value>([&event](const Observer<Value>& out) { event.Subscribe(out.next).Until(out.stop); });
}
Observable<Signal> Observe(Event<>& event);

/// Signals every so many seconds, the first time after one period, and at most once a frame.
Observable<Signal> Interval(float seconds, TimeKind kind = TimeKind::Scaled);
/// Signals once after the time, and completes.
Observable<Signal> After(float seconds, TimeKind kind = TimeKind::Scaled);
