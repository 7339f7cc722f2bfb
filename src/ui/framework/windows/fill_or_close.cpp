/*
 * Awaits a window's filling and, on failure, closes the window before the popup comes up.
 */
#include "ui/framework/windows/fill_or_close.h"

#include "platform/core/log.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

Task<> FillOrClose(Ref<StackedWindow> window, Task<> filling) {
  bool hasFailed = false;
  try {
    co_await filling;
  } catch (const Cancelled&) {  // The window has gone.
  } catch (...) {
    // Once the window is gone its reference is empty, and the failure is neither logged nor shown.
    hasFailed = static_cast<bool>(window);
    if (hasFailed) Log::Exception("a window that is filled");
  }
  if (hasFailed) {
    co_await ScreenNavigator::ContainerManager()->CloseWindow(window);
    PopupUtility::SomethingWentWrong();
  }
  co_await PopupUtility::SetActiveMiniLoading(false);
}
