#include "platform/core/reactive.h"

#include <algorithm>

#include "platform/core/log.h"

namespace {

Task<> Tick(float period, TimeKind kind, Observer<Signal> out) {
  // Counted from the start and not from the last tick, so that frame rounding does not add up.
  for (double due = TimeOn(kind) + period;; due = std::max(due + period, TimeOn(kind))) {
    if (co_await Delay(static_cast<float>(due - TimeOn(kind)), kind, out.stop).WasCancelled()) co_return;
    Guarded("an interval's handler", [&] { out.next({}); });
  }
}

}  // namespace

Observable<Signal> Observe(Event<>& event) {
  return Observable<Signal>(
      [&event](const Observer<Signal>& out) { event.Subscribe([next = out.next] { next({}); }).Until(out.stop); });
}

Observable<Signal> Interval(float seconds, TimeKind kind) {
  return Observable<Signal>([=](Observer<Signal> out) { Tick(seconds, kind, std::move(out)).Forget(); });
}

Observable<Signal> After(float seconds, TimeKind kind) { return Interval(seconds, kind).Take(1); }
