#include "ui/framework/widgets/second_ticker.h"

#include <algorithm>

#include "platform/core/object.h"
#include "platform/core/wait.h"

namespace {

Task<> TickEverySecond(std::function<void()> tick, CancelToken token) {
  co_await NextFrame(token);
  // What a suspended app has missed is not made up for.
  for (double due = TimeOn(TimeKind::Real) + 1; !token.IsCancelled(); due = std::max(due + 1, TimeOn(TimeKind::Real))) {
    tick();
    co_await DelayReal(static_cast<float>(due - TimeOn(TimeKind::Real)), token);
  }
}

}  // namespace

void SecondTicker::Start(const Object& owner, std::function<void()> tick) {
  TickEverySecond(std::move(tick), running.Renew() | owner.DestroyToken()).Forget();
}
