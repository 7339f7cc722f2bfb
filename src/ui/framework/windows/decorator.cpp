/*
 * Looks a window's decorators up at the first opening only, and sets them up anew at each one
 * without awaiting them.
 */
#include "ui/framework/windows/decorator.h"

#include "platform/core/log.h"

void WindowDecorators::Start(Component& window) {
  if (!found) found = window.GetComponentsInChildren<IDecorator>();
  const CancelToken token = showing.Renew() | window.DestroyToken();
  for (const Ref<IDecorator>& decorator : *found) {
    if (decorator) Guarded("a window's decorator", [&] { decorator->Setup(window, token).Forget(); });
  }
}
