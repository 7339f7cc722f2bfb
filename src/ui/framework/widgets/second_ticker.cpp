/*
 * Calls back once per second of real time until its token is cancelled, as the owner's destruction
 * does.
 */
#include "ui/framework/widgets/second_ticker.h"

#include "platform/core/object.h"
#include "platform/core/wait.h"

namespace {

Task<> TickEverySecond(std::function<void()> tick, CancelToken token) {
  // The first tick comes a frame after Start, not within it.
  co_await NextFrame(token);
  while (!token.IsCancelled()) {
    tick();
    co_await DelayReal(1, token);
  }
}

}  // namespace

void SecondTicker::Start(const Object& owner, std::function<void()> tick) {
  TickEverySecond(std::move(tick), running.Renew() | owner.DestroyToken()).Forget();
}
