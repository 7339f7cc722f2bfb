#pragma once

#include <functional>
#include <optional>

#include "server/cloud/response.h"
#include "ui/framework/windows/base_popup.h"

struct PopupLoadingProcessData {
  ::Task<ResponsePtr> Task;
  /// Hears the reply once the popup has closed; `BadResponse` if the task failed.
  std::function<void(ResponsePtr)> Callback;
};

/// Blocks the screen until a request has been answered. Its argument is a `PopupLoadingProcessData`.
class PopupLoadingProcess : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPushEnter(Args) override { CloseOnReply().Forget(); }
  void DidPopExit(Args args) override;

 private:
  Task<> CloseOnReply();

  std::optional<PopupLoadingProcessData> data;
  ResponsePtr result;
};
