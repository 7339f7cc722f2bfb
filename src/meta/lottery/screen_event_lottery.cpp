/*
 * Plays the draws of the lottery: the controller picks a box, and a light runs round the ring
 * before the result is completed. A click goes through `DoSpin`, which keeps the box in
 * `_diceNumber`, then `ShowFx` and `RunTo`, and `ShowFXComplete` gives the box back to the
 * controller and starts the next draw of a run of ten. With the animation skipped, ten draws are
 * instead made in one loop with one reward popup. `_isPlayAnimation` holds back new spins while
 * the light runs, and `OnDisable` hands over a draw that was cut short.
 */
#include "meta/lottery/screen_event_lottery.h"

#include <algorithm>

#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/season_event_records.h"
#include "meta/lottery/event_lottery_controller.h"
#include "meta/lottery/event_lottery_views.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(ScreenEventLottery)

namespace {

constexpr int kManyDraws = 10;
constexpr int kFullRounds = 2;

}  // namespace

void ScreenEventLottery::Inject(Scope& scope) {
  SeasonalScreen::Inject(scope);
  _controller = scope.Resolve<EventLotteryController>();
}

void ScreenEventLottery::OnStart() {
  SeasonalScreen::OnStart();
  buttonSpin->AddListener(this, &ScreenEventLottery::OnClickButtonSpin);
  buttonSpin10->AddListener(this, &ScreenEventLottery::OnClickButtonSpin10);
  buttonSkipAnimation->AddListener(this, &ScreenEventLottery::OnClickButtonSkipAnimation);
  buttonBundle->AddListener(this, [this] { OpenPopup(ButtonClick::pack, "PopupEventLotteryBundle"); });
  buttonExchangeShop->AddListener(this,
                                  [this] { OpenPopup(ButtonClick::shop_exchange, "PopupEventLotteryExchangeShop"); });
  buttonQuest->AddListener(this, [this] { OpenPopup(ButtonClick::task, "PopupEventLotteryQuest"); });
  buttonLotteryPass->AddListener(this, [this] { OpenPopup(ButtonClick::lottery_pass, "PopupEventLotteryPass"); });
  // These keys must match the ones the four buttons above open. The load is not awaited, so the
  // screen starts without waiting for it.
  ScreenNavigator::ContainerManager()
      ->PreLoadModals({"PopupEventLotteryBundle", "PopupEventLotteryExchangeShop", "PopupEventLotteryPass",
                       "PopupEventLotteryQuest"})
      .Forget();
}

void ScreenEventLottery::OnEnable() {
  SeasonalScreen::OnEnable();
  // The subscription lasts until the screen is disabled, so it is made anew each time the screen
  // is enabled.
  Bus::Subscribe<ChangeCurrency>(this, &ScreenEventLottery::Refresh).Until(DisableToken());
}

void ScreenEventLottery::OnDisable() {
  if (showVFX) showVFX->SetActive(false);
  _spinLoop = 0;
  _isPlayAnimation = false;
  // A box is still held here only if the light had not finished. It goes to the controller, since
  // `ShowFXComplete` will not complete it, and the exchange keeps it from being handed over twice.
  // Draws of a run of ten that were not yet made are dropped with `_spinLoop`.
  if (const int unfinished = std::exchange(_diceNumber, -1); unfinished >= 0) {
    _controller->DelaySave(unfinished).Forget();
  }
  SeasonalScreen::OnDisable();
}

Task<> ScreenEventLottery::Initialize(Args args) {
  _controller->ReInit();
  _controller->CountLoginDay();
  // Sent after the login day is counted, so that listeners read the new count.
  Bus::Publish(RefreshNoti{});
  return SeasonalScreen::Initialize(args);
}

int64_t ScreenEventLottery::SecondsLeft() const { return _controller->TimeRemainSeason(); }

void ScreenEventLottery::Refresh() {
  if (IsOver()) return;
  timeRemain->SetTimeRemain(SecondsLeft(), UITimeRemain::FormatType::AutoFullLong);
  // The set is filled in only when it has changed. `ShowPrizes` moves the light to box 0, which
  // would disturb a running animation if each currency change did it.
  if (shownPrizes != _controller->BoxConfigs) ShowPrizes();
  const int64_t tickets =
      PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::EventLotteryCurrency);
  textSpinAmount->SetText(Format("{0}/{1}", tickets, PriceText(*_controller->GetSpent(1))));
  textSpinAmount10->SetText(Format("{0}/{1}", tickets, PriceText(*_controller->GetSpent(kManyDraws))));
  continous->SetData(*_controller);
  goSkipAnimation->SetActive(_controller->UserData().isSkipAnimation);
  buttonSpin->SetActiveButton(!_isPlayAnimation);
  buttonSpin10->SetActiveButton(!_isPlayAnimation);
}

void ScreenEventLottery::ShowPrizes() {
  shownPrizes = _controller->BoxConfigs;
  const auto& prizes = shownPrizes->itemRates;
  // Stops at the shorter list, so spare boxes or spare prizes are left alone.
  for (size_t i = 0; i < std::min(boxs.size(), prizes.size()); ++i) boxs[i]->SetData(prizes[i].reward.GetBaseItem());
  SetActiveBox(0);
}

void ScreenEventLottery::SetActiveBox(int index) {
  // Takes running step counts as well as box numbers: with 12 boxes, step 14 lights box 2. The
  // index must not be negative and the ring needs at least one box.
  const int lit = index % static_cast<int>(boxs.size());
  for (int i = 0; i < std::ssize(boxs); ++i) boxs[i]->SetActive(i == lit);
}

void ScreenEventLottery::OpenPopup(const std::string& report, const std::string& key) {
  ZQAnalyticsService::button_click(ButtonClickCategory::lottery, report, 0);
  ScreenNavigator::ContainerManager()->LoadModalAsync(key).Forget();
}

void ScreenEventLottery::OnClickButtonSkipAnimation() {
  bool& skips = _controller->UserData().isSkipAnimation;
  // The flag is a reference into the user data, so flipping it changes the record that is saved
  // below. `ShowFx` reads it once for each draw: a change during a run of ten counts from the next
  // draw, not for the light already running.
  skips = !skips;
  Refresh();
  _controller->SaveData();
}

void ScreenEventLottery::OnClickButtonSpin() {
  if (!_isPlayAnimation) DoSpin(true);
}

void ScreenEventLottery::OnClickButtonSpin10() {
  if (_isPlayAnimation || !PopupUtility::CanSpentCurrency(_controller->GetSpent(kManyDraws))) return;
  if (!_controller->UserData().isSkipAnimation) {
    // Only the first draw starts here. `ShowFXComplete` counts down and starts the other nine one
    // after another.
    _spinLoop = kManyDraws;
    return DoSpin(true);
  }
  ItemList received;
  for (int i = 0; i < kManyDraws; ++i) {
    const int box = _controller->DoSpin(false, numberIndexForce);
    // A negative box means that the draw did not take place, so it adds nothing. The rewards of
    // the others are gathered for a single popup.
    if (box >= 0) std::ranges::move(_controller->SpinComplete(box, false), std::back_inserter(received));
  }
  PopupUtility::ShowPopupReward(received);
  Refresh();
}

void ScreenEventLottery::DoSpin(bool showPopup) {
  // Stored before the animation starts, so that `OnDisable` can find the draw if the screen goes
  // away.
  _diceNumber = _controller->DoSpin(showPopup, numberIndexForce);
  if (_diceNumber >= 0) {
    ShowFx(_diceNumber).Forget();
  } else {
    // A refused draw also ends the rest of a run of ten.
    _spinLoop = 0;
  }
}

Task<> ScreenEventLottery::ShowFx(int index) {
  showVFX->SetActive(true);
  // With the animation skipped nothing here waits, so the draw is completed within the same call
  // and the buttons are never blocked.
  if (!_controller->UserData().isSkipAnimation) {
    _isPlayAnimation = true;
    Refresh();
    co_await RunTo(index);
    _isPlayAnimation = false;
  }
  SetActiveBox(index);
  ShowFXComplete();
}

Task<> ScreenEventLottery::RunTo(int index) {
  // Each wait uses this token, so that disabling the screen ends the run.
  const CancelToken token = DisableToken();
  const int count = static_cast<int>(boxs.size());
  const auto light = [this](int box) {
    SetActiveBox(box);
    SoundFXWrapper::PlaySFXobjMove();
  };
  SetActiveBox(0);
  for (int step = 0; step < kFullRounds * count; ++step) {
    co_await Delay(timeFx, token);
    light(step);
  }
  float pause = timeFx;
  // A box in the first half gets a whole extra round, so that the slowdown is long enough to see.
  // With 12 boxes, box 3 takes 15 steps and box 8 takes 8. The loop lights the box just before the
  // target, and the target itself is lit after it.
  const int steps = index < count / 2 ? index + count : index;
  for (int step = 0; step < steps; ++step) {
    co_await Delay(pause, token);
    // With the default times the waits grow as 0.05, 0.15, 0.25 seconds and so on.
    pause += timeFxOffset;
    light(step);
  }
  co_await Delay(pause, token);
  SetActiveBox(index);
  SoundFXWrapper::PlayLuckyWheelEnd();
  co_await Delay(pause, token);
}

void ScreenEventLottery::ShowFXComplete() {
  // `_diceNumber` is cleared before `SpinComplete` runs, so that a disable from then on does not
  // hand the same draw over again.
  _controller->SpinComplete(std::exchange(_diceNumber, -1), true);
  Refresh();
  showVFX->SetActive(false);
  // After a single spin the count falls below zero and nothing follows. From ten it reaches zero
  // after the tenth draw.
  if (--_spinLoop > 0) DoSpin(true);
}
