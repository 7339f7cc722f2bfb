/*
 * Shows a countdown on a label, closes the popup when it ends and then sets `IsCompleted`, which
 * Initialize first resets.
 */
#include "ui/battle/pause/popup_cool_down.h"

#include "ui/battle/countdown.h"

REGISTER_COMPONENT(PopupCoolDown)

Task<> PopupCoolDown::Initialize(Args args) {
  IsCompleted.Set(false);
  Delay().Forget();
  return BasePopup::Initialize(args);
}

Task<> PopupCoolDown::Delay() {
  co_await CountDown(textTime, count, step, _cancellationTokenSource.Renew() | DisableToken());
  co_await ForceClose();
  IsCompleted.Set(true);
}
