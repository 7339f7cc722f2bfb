/*
 * Shows the prize popup from its opening to its closing: it prepares the reel, waits for a tap,
 * spins for one phase and closes after the landing or a skip. The prize is the last entry of the
 * data, and `Initialize` stores its index for the spin. Both endings meet in `OnDisable`, which
 * gives the hero his input back and calls the opener. `_cts` joins them: the sound's timer and the
 * rest after the landing both depend on it.
 */
#include "meta/wheels/popup_lucky_wheel.h"

#include "combat/actors/hero.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/menu_messages.h"
#include "foundation/helpers/component_utilities.h"
#include "meta/wheels/jackpot_slot_controller.h"
#include "movement/input/device_input_handler.h"
#include "platform/animation/animator.h"
#include "platform/animation/figure_graphic.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/battle/current_battle.h"

Task<> PopupLuckyWheel::Initialize(Args args) {
  dontHandleBackKey = true;
  hasRung = false;
  PopupLuckyWheelData dataPopup;
  args.Read(dataPopup);
  if (dataPopup.Datas.empty()) throw std::invalid_argument("A wheel needs a prize");
  _onClosePopup = dataPopup.OnClosed;
  targetIndex = static_cast<int>(dataPopup.Datas.size()) - 1;
  _jackpotController->SetUp(dataPopup.Datas);

  buttonSpine->Owner().SetActive(true);
  textTabToSkip->SetActive(false);
  textPrize->SetText(dataPopup.Datas.back()->Announcement());
  textPrize->Owner().SetActive(false);
  const bool gives = dataPopup.Datas.front()->Wheel() == EWheel::Resource;
  m_MagicianGirl->figure.SetSkin(gives ? "resource_hunt" : "buff_hunt");  // as she stands in the room
  m_MagicianGirl->figure.SetAnimation(0, m_IdleAnimation, true);
  SetSpinning(false);
  SoundFXWrapper::PlayLuckyWheelOpen();

  if (const Ref<Hero> hero = CurrentBattle::GetHero()) {
    // The handler is kept so that `OnDisable` can switch on just what was switched off here.
    // Without a hero or a handler it stays null and nothing is restored.
    heroInput = ComponentUtilities::GetComponentInBranch<DeviceInputHandler>(*hero);
    if (heroInput) heroInput->SetActiveInputActions(false);
  }
  return BasePopup::Initialize(args);
}

void PopupLuckyWheel::OnStart() {
  buttonSpine->onClick.Subscribe(this, &PopupLuckyWheel::OnClickButtonSpine);
  buttonSkip->onClick.Subscribe(this, [this] { OnClickButtonSkip().Forget(); });
}

// There is nothing to skip before the spin, so the button stays hidden until `OnClickButtonSpine`
// shows it.
void PopupLuckyWheel::OnEnable() { buttonSkip->Owner().SetActive(false); }

void PopupLuckyWheel::OnDisable() {
  _cts.Cancel();
  if (_jackpotController) _jackpotController->StopScrolling();
  SetSpinning(false);
  Bus::Publish(PauseAniamtionEventDice{.IsPlauseAnimation = false});
  // Both members are emptied before they are used, so a second disabling neither switches the
  // input again nor calls the opener twice. The opener is called however the popup goes, also when
  // no spin was started.
  if (const auto input = std::exchange(heroInput, nullptr)) input->SetActiveInputActions(true);
  if (const auto onClosed = std::exchange(_onClosePopup, nullptr)) onClosed();
}

void PopupLuckyWheel::SetSpinning(bool isSpinning) {
  if (m_SpinAnimator) m_SpinAnimator->SetBool("canSpin", isSpinning);
}

void PopupLuckyWheel::OnClickButtonSpine() {
  buttonSpine->Owner().SetActive(false);
  textTabToSkip->SetActive(true);
  // The end sound runs on its own timer from the start of the spin, not from the landing. A skip
  // cancels the timer and rings at once.
  CallAfter(timeDelaySoundEnd, _cts.Renew(), [this] { RingOnce(); });
  _jackpotController->StartJackpot(targetIndex, 1, [this] { RestAndClose().Forget(); }).Forget();

  SetSpinning(true);
  buttonSkip->Owner().SetActive(true);
  m_MagicianGirl->figure.SetAnimation(0, m_ActionAnimation, true);
  SoundFXWrapper::PlayLuckyWheelSpin();
}

void PopupLuckyWheel::RingOnce() {
  if (!std::exchange(hasRung, true)) SoundFXWrapper::PlayLuckyWheelEnd();
}

Task<> PopupLuckyWheel::RestAndClose() {
  textTabToSkip->SetActive(false);
  textPrize->Owner().SetActive(true);
  // The token is taken before the wait, while the popup is still enabled, so that it belongs to
  // this showing.
  const CancelToken gone = DisableToken();
  // The rest lasts `timeDelayClose`, or less when a skip or `OnDisable` cancels `_cts`. The check
  // after it ends the task when the popup is already gone, which keeps it from closing twice.
  co_await FinishesWithin(WaitUntilCancelled(_cts.Token()), timeDelayClose);
  gone.ThrowIfCancelled();
  SetSpinning(false);
  co_await ForceClose();
}

Task<> PopupLuckyWheel::OnClickButtonSkip() {
  // A second tap finds the source cancelled by the first and does nothing.
  if (_cts.IsCancelled()) co_return;
  _cts.Cancel();
  textTabToSkip->SetActive(false);
  SoundFXWrapper::StopLuckyWheelSpin();
  // `Skip` does not call back, so `RestAndClose` is not started from here, and this method has to
  // show the prize, ring and close by itself.
  _jackpotController->Skip();
  textPrize->Owner().SetActive(true);
  SetSpinning(false);
  RingOnce();

  co_await Delay(timeDelaySkip, DisableToken());
  dontHandleBackKey = false;
  co_await ForceClose();
}

REGISTER_COMPONENT(PopupLuckyWheel)
REGISTER_COMPONENT(PopupJackpot)
