#pragma once

#include <exception>
#include <functional>
#include <variant>

#include "platform/core/reactive.h"

/// Whoever wants to hear how a filter's run went. Any of these may be left out.
template <class T>
struct FilterCallback {
  static const FilterCallback Empty;

  std::function<void(const T&)> OnSuccess;
  std::function<void(std::exception_ptr)> OnError;
  std::function<void()> OnCompleted;                    // also for a run that its token cut short
  std::function<void(std::exception_ptr)> OnCancelled;  // an error, when the token was cancelled
};

template <class T>
const FilterCallback<T> FilterCallback<T>::Empty{};

/// Turns an ability's parameters into something to act on. One filter serves one run.
template <class T>
class ParamFilterBase {
 public:
  /// A result or an error. The stream goes on after either.
  using Outcome = std::variant<T, std::exception_ptr>;

  virtual ~ParamFilterBase() = default;

  const Observable<T>& OnProcessed() const { return _resultSubject; }

  void Process(CancelToken token, FilterCallback<T> callback) {
    const auto deliver = [token, callback, results = _resultSubject](const Outcome& outcome) {
      if (const T* result = std::get_if<T>(&outcome)) {
        if (callback.OnSuccess) callback.OnSuccess(*result);
        results.OnNext(*result);
      } else if (const auto& report = token.IsCancelled() ? callback.OnCancelled : callback.OnError) {
        report(std::get<std::exception_ptr>(outcome));
      }
    };
    const auto complete = [callback, results = _resultSubject] {
      if (callback.OnCompleted) callback.OnCompleted();
      results.OnCompleted();
    };
    InternalProcess(token).TakeUntil(token).Subscribe(static_cast<Object*>(nullptr), deliver, complete);
  }

 protected:
  virtual Observable<Outcome> InternalProcess(CancelToken token) = 0;

  /// A stream of the one result, or of what was thrown for it, worked out as it is subscribed to.
  static Observable<Outcome> Once(std::function<T()> compute) {
    return Observable<Outcome>([compute](const Observer<Outcome>& out) {
      Outcome outcome;
      try {
        outcome = compute();
      } catch (...) {
        outcome = std::current_exception();
      }
      out.next(outcome);
      out.complete();
    });
  }

 private:
  Subject<T> _resultSubject;
};
