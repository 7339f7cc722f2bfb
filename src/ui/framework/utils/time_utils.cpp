/*
 * Runs timed callbacks as tasks that end with the component they are given: one repeats at an
 * interval, the other reports progress each frame.
 */
#include "ui/framework/utils/time_utils.h"

#include "platform/core/wait.h"
#include "ui/framework/utils/un_register.h"

namespace Utils {
namespace {

Task<> ReportProgress(CancelToken token, float totalTime, std::function<void(float)> onUpdate,
                      std::function<void()> onComplete) {
  for (float timer = 0; timer < totalTime;) {
    if (onUpdate) onUpdate(timer / totalTime);
    timer += Clock::DeltaTime();
    co_await NextFrame(token);
  }
  // The loop never reports 1 itself, as it ends once the timer reaches the total. A total of 0
  // comes straight here and completes at once.
  if (onUpdate) onUpdate(1);
  if (onComplete) onComplete();
}

}  // namespace

Task<> Loops(Ref<Component> mono, float timeWait, std::function<void()> callback, int countMaxLoop, CancelToken token) {
  if (timeWait == 0) co_return;
  // Disabling the object of mono ends the loop too, not just its destruction.
  token = token | UnRegisterExtensions::UnRegisterCancellationToken(mono);
  for (int i = 0; i < countMaxLoop; ++i) {
    if (callback) callback();
    co_await Delay(timeWait, token);
  }
}

void RunUpdateForSecond(Ref<Component> mono, float totalTime, std::function<void(float)> onUpdate,
                        std::function<void()> onComplete) {
  ReportProgress(mono->DestroyToken(), totalTime, std::move(onUpdate), std::move(onComplete)).Forget();
}

}  // namespace Utils
