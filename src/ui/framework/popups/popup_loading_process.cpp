/*
 * Waits for a request while the popup is up, then closes it and hands the reply to the callback.
 */
#include "ui/framework/popups/popup_loading_process.h"

#include "platform/core/log.h"

Task<> PopupLoadingProcess::Initialize(Args args) {
  data = args.Get<PopupLoadingProcessData>(0);
  // Stays the answer if the task throws or replies with null.
  result = SimpleResponse::BadResponse();
  return BasePopup::Initialize(args);
}

Task<> PopupLoadingProcess::CloseOnReply() {
  // Taken before the wait, so that a reply which comes after its cancellation neither changes the
  // result nor closes the popup.
  const CancelToken closed = RentalToken();
  try {
    const ResponsePtr reply = co_await data.value().Task;
    if (reply && !closed.IsCancelled()) result = reply;
  } catch (...) {
    Log::Exception("a request that the player was waiting for");
  }
  closed.ThrowIfCancelled();
  co_await ForceClose();
}

void PopupLoadingProcess::DidPopExit(Args args) {
  BasePopup::DidPopExit(args);
  const auto finished = std::exchange(data, std::nullopt);
  if (finished && finished->Callback) finished->Callback(result);
}

REGISTER_COMPONENT(PopupLoadingProcess)
