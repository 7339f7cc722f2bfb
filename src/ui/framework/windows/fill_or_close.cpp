#include "ui/framework/windows/fill_or_close.h"

#include "foundation/logging/debug.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

Task<> FillOrClose(Ref<StackedWindow> window, Task<> filling) {
  bool hasFailed = false;
  try {
    co_await filling;
  } catch (const std::exception& error) {
    hasFailed = static_cast<bool>(window);
    if (hasFailed) Debug::LogError(error.what());
  }
  if (hasFailed) {
    co_await ScreenNavigator::ContainerManager()->CloseWindow(window);
    PopupUtility::SomethingWentWrong();
  }
  co_await PopupUtility::SetActiveMiniLoading(false);
}
