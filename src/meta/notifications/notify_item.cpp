/*
 * Turns windows that report their end through a callback into tasks that the announcement queue
 * can await.
 */
#include "meta/notifications/notify_item.h"

#include "platform/core/wait.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/windows/base_popup.h"

Task<> ShowUntilFinished(std::function<Task<>(FinishNotify finish)> open) {
  // Shared with the callback, which a window may keep and call after this coroutine has gone.
  const auto isFinish = std::make_shared<bool>(false);
  co_await open([isFinish] { *isFinish = true; });
  co_await WaitUntil([isFinish] { return *isFinish; });
}

Task<bool> ShowPopupUntilClosed(std::string key, Args args) {
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  co_await windows->LoadModalAsync(key, args);
  const Ref<BasePopup> popup = windows->GetModal<BasePopup>();
  // The modal found may be missing or a different one, whose closing must not be waited for.
  if (!popup || popup->Key() != key) co_return false;
  co_await ShowUntilFinished([&](FinishNotify finish) {
    popup->callbackExit.Subscribe(finish);
    return Task<>();
  });
  co_return true;
}
