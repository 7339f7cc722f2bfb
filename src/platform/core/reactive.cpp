/*
 * Makes streams of Signal from events without arguments and from repeated delays.
 */
#include "platform/core/reactive.h"

#include "platform/core/log.h"

namespace {

Task<> Tick(float period, TimeKind kind, Observer<Signal> out) {
  // Cancelling out.stop ends the wait and with it the loop.
  while (!co_await Delay(period, kind, out.stop).WasCancelled()) {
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

// Take completes on the first signal, which disposes the subscription and so cancels the token
// that Tick waits on.
Observable<Signal> After(float seconds, TimeKind kind) { return Interval(seconds, kind).Take(1); }
