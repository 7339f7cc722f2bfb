/*
 * Spreads a toast's effect over frames as a value from 0 to 1, and registers the window classes.
 */
#include "platform/navigation/window.h"

#include "platform/core/clock.h"
#include "platform/core/wait.h"

Task<> ToastWindow::StartEffect(float duration, std::function<void(float)> onChangeValue,
                                std::function<void()> onFinish, CancelToken cancel) {
  const CancelToken token = cancel | DestroyToken();
  for (float elapsed = 0; elapsed < duration; elapsed += Clock::PhysicsStep()) {
    onChangeValue(elapsed / duration);
    co_await NextFrame(token);
  }
  // The loop stops short of 1; a duration of 0 gives this call alone.
  onChangeValue(1);
  if (onFinish) onFinish();
}

REGISTER_COMPONENT(ScreenWindow)
REGISTER_COMPONENT(ModalWindow)
REGISTER_COMPONENT(ActivityWindow)
REGISTER_COMPONENT(ToastWindow)
