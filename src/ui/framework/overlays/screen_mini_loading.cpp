/*
 * Hides the close button at each Initialize and shows it after a delay; a click ends the wait.
 */
#include "ui/framework/overlays/screen_mini_loading.h"

#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "ui/framework/overlays/waiting_player.h"
#include "ui/framework/popup_utility.h"

void ScreenMiniLoading::OnStart() {
  closeBtn->onClick.Subscribe(this, [] {
    WaitingPlayer::Dismiss();
    return PopupUtility::SetActiveMiniLoading(false);
  });
}

Task<> ScreenMiniLoading::Initialize(Args) {
  closeBtn->Owner().SetActive(false);
  // DisableToken keeps a timer from an earlier showing from revealing the button too soon.
  CallAfter(closeDelay, DisableToken(), [button = closeBtn] { button->Owner().SetActive(true); });
  return {};
}

REGISTER_COMPONENT(ScreenMiniLoading)
