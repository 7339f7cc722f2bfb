#include "ui/framework/overlays/while_loading.h"

#include "platform/core/log.h"
#include "ui/framework/popup_utility.h"

Task<bool> WhileLoading(Task<> work) {
  const Task<> shown = PopupUtility::SetActiveMiniLoading(true);
  bool hasWorked = false;
  try {
    hasWorked = !co_await work.WasCancelled();
  } catch (...) {
    Log::Exception("loading");
  }
  // Quick work may end before the overlay has come, and then has nothing to hide yet.
  co_await shown;
  co_await PopupUtility::SetActiveMiniLoading(false);
  co_return hasWorked;
}
