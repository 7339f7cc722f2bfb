#pragma once

#include "platform/core/reactive.h"

namespace ReactiveExtensions {

template <class T>
Observable<T> TakeUntilCancel(const Observable<T>& source, CancelToken token) {
  return source.TakeUntil(std::move(token));
}

inline Subscription RegisterCancel(const Subscription& subscription, const CancelToken& token) {
  return subscription.Until(token);
}

/// Completes the subject, if there is one, and gives a fresh one.
template <class TResult>
Subject<TResult> Renew(const Subject<TResult>* subject) {
  if (subject) subject->OnCompleted();
  return {};
}

}  // namespace ReactiveExtensions

/// An observable value that keeps itself within bounds, such as the fill of a health bar.
template <class T>
class ClampedReactiveProperty : public ReactiveProperty<T> {
 public:
  ClampedReactiveProperty(T initialValue, T min, T max) : ReactiveProperty<T>(initialValue), min(min), max(max) {
    this->Set(initialValue);
  }

 private:
  void Adjust(T& value) const override {
    // Written so that a value that is not a number counts as too low.
    if (!(value >= min)) {
      value = min;
    } else if (value > max) {
      value = max;
    }
  }

  T min;
  T max;
};
