/*
 * Runs a component's methods after a delay, once or repeatedly. ScheduleCall records each call in
 * a global list and starts CallLater; CancelCalls finds entries there and cancels their sources.
 */
#include "foundation/helpers/game_extensions.h"

#include "foundation/logging/debug.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"

namespace {

struct PendingCall {
  Ref<const Component> component;
  detail::MethodId method;
  CancelSource stop;
};

struct PendingCalls : std::vector<PendingCall> {};

Task<> CallLater(std::function<void()> call, float time, std::optional<float> repeatRate, CancelSource stop) {
  // With a time of 2 and a rate of 0.5, the calls come after 2, 2.5 and 3 seconds.
  for (float wait = time;; wait = *repeatRate) {
    co_await Delay(wait, stop.Token());
    Guarded("a delayed call", call);
    if (!repeatRate) break;
  }
  // Marks a finished single call as cancelled, so that the next ScheduleCall sweeps its entry out.
  stop.Cancel();
}

}  // namespace

void detail::ScheduleCall(Component& component, MethodId method, std::function<void()> call, float time,
                          std::optional<float> repeatRate) {
  // A repeat rate outranks the delay here: a rate of 0 with a time of 5 calls at once.
  if (const float period = repeatRate.value_or(time); period <= 0) {
    if (period < 0) Debug::LogError("[Invoke] time < 0: " + ToText(period));
    return call();
  }
  PendingCalls& pending = Global<PendingCalls>();
  std::erase_if(pending, [](const PendingCall& old) { return old.stop.IsCancelled(); });
  pending.push_back({component, method, CancelSource::Linked({component.DestroyToken()})});
  CallLater(std::move(call), time, repeatRate, pending.back().stop).Forget();
}

void detail::CancelCalls(const Component& component, std::optional<MethodId> method) {
  for (const PendingCall& call : Global<PendingCalls>()) {
    if (call.component == &component && (!method || method == call.method)) call.stop.Cancel();
  }
}
