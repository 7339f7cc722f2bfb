/*
 * Runs the board screen and the course of a roll. A click or auto mode starts Dice, which fixes
 * and saves the numbers. ShowFxDice then walks the hero box by box and has the controller complete
 * the roll. GoOn announces the change, directly or after a lucky wheel, and starts the next roll
 * in auto mode. A _diceNumber other than 0 marks a roll under way, isPauseAnimation halts the walk
 * while a popup is open, and leaving the screen hands an unfinished roll to the controller.
 */
#include "meta/dice/screen_event_dice.h"

#include <algorithm>

#include "config/setup/game_setup.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/season_event_records.h"
#include "meta/dice/event_dice_controller.h"
#include "meta/dice/event_dice_views.h"
#include "platform/animation/animator.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/currency/claim_effect.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/lucky_wheel_items.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(ScreenEventDice)

namespace {

constexpr float kThrow = 0.6f;
constexpr float kStep = 0.25f;
constexpr float kBeforeWheel = 0.3f;
constexpr float kAfterWheel = 0.2f;
constexpr float kFlight = 1;
constexpr int64_t kMostIcons = 3;

void Report(const std::string& button) { ZQAnalyticsService::button_click(ButtonClickCategory::dice, button, 0); }

}  // namespace

void ScreenEventDice::Inject(Scope& scope) {
  SeasonalScreen::Inject(scope);
  _controller = scope.Resolve<EventDiceController>();
}

void ScreenEventDice::OnStart() {
  SeasonalScreen::OnStart();
  buttonDice->AddListener(this, &ScreenEventDice::ClickDice);
  buttonX2->AddListener(this, &ScreenEventDice::ClickBonus);
  buttonAutoDice->AddListener(this, &ScreenEventDice::ClickAuto);
  buttonCancleAutoDice->AddListener(this, &ScreenEventDice::StopAuto);
  buttonChest->AddListener(this, [this] { OpenPopup(ButtonClick::dicey_treasure, "PopupEventDiceChest"); });
  buttonBundle->AddListener(this, [this] { OpenPopup(ButtonClick::pack, "PopupEventDiceBundle"); });
  buttonExchangeShop->AddListener(this,
                                  [this] { OpenPopup(ButtonClick::shop_exchange, "PopupEventDiceExchangeShop"); });
  buttonQuest->AddListener(this, [this] { OpenPopup(ButtonClick::task, "PopupEventDiceQuest"); });
  buttonTest->AddListener(this, &ScreenEventDice::ClickTest);
  ShowPart(buttonTest, GameSetup::Instance()->IsTester());
  // The keys must match those given to OpenPopup, since it loads the same popups by name.
  ScreenNavigator::ContainerManager()
      ->PreLoadModals(
          {"PopupEventDiceBundle", "PopupEventDiceChest", "PopupEventDiceExchangeShop", "PopupEventDiceQuest"})
      .Forget();
}

void ScreenEventDice::OnEnable() {
  SeasonalScreen::OnEnable();
  // A popup may have set the pause before the screen was disabled, so the flag is cleared before a
  // new roll can wait on it.
  isPauseAnimation = false;
  Bus::Subscribe<PauseAniamtionEventDice>(this, [this] { isPauseAnimation = false; }).Until(DisableToken());
  Bus::Subscribe<ChangeCurrency>(this, &ScreenEventDice::Refresh).Until(DisableToken());
  _controller->OnRefresh.Subscribe(this, &ScreenEventDice::Refresh).Until(DisableToken());
}

void ScreenEventDice::OnDisable() {
  // The walk is stopped before the roll is handed over, so that it is not completed both here and
  // by DelaySave.
  _ctsDelay.Cancel();
  _controller->IsAutoDice = false;
  // Takes the number and clears it in one step. After a completed roll it is already 0 and nothing
  // is handed over.
  if (const int unfinished = std::exchange(_diceNumber, 0)) _controller->DelaySave(unfinished).Forget();
  SeasonalScreen::OnDisable();
}

Task<> ScreenEventDice::Initialize(Args args) {
  // Comes first because Refresh reads the spans that it fills. RefreshPoints takes all chests but
  // the last and so needs at least one.
  _controller->ReInit();
  _controller->CountLoginDay();
  _controller->UserData().showedPopupMainMenu = true;
  return SeasonalScreen::Initialize(args);
}

int64_t ScreenEventDice::SecondsLeft() const { return _controller->TimeRemainSeason(); }

void ScreenEventDice::Refresh() {
  if (IsOver()) return;
  timeRemain->SetTimeRemain(SecondsLeft(), UITimeRemain::FormatType::AutoFullLong);
  RefreshPoints();
  const auto rows = _controller->BoxConfigs;
  // Stops at the shorter of the two, so a board with more or fewer boxes than the table is not
  // overrun.
  for (size_t i = 0; i < std::min(boxs.size(), rows.size()); ++i) boxs[i]->SetData(rows[i], _controller->Bonus());
  // During a roll the hero is on its way.
  if (_diceNumber == 0) SetCurrentBox(_controller->UserData().currentBox);
  RefreshButton();
}

void ScreenEventDice::RefreshPoints() {
  const auto regular = _controller->ChestConfigs.first(_controller->ChestConfigs.size() - 1);
  // A regular chest waiting to be claimed goes before the next goal. With 64 points and an
  // unclaimed chest of 50, the bar is full and reads 64 of 50, although the next chest may need
  // 100.
  const auto due =
      std::ranges::find_if(regular, [this](const auto& chest) { return _controller->CanClaimChest(chest.level); });
  const BaseBattlePassLevelConfig& target = due == regular.end() ? _controller->GetCurrentChestConfig() : *due;
  const int64_t points = _controller->PointsFor(target.level);
  textCurrentPoint->SetText(ToText(points));
  textNeedPoint->SetText(ToText(target.exp));
  process->SetValue(std::min(1.0f, static_cast<float>(points) / static_cast<float>(target.exp)));
}

void ScreenEventDice::RefreshButton() {
  const bool isAuto = _controller->IsAutoDice;
  // Auto mode counts as busy even between two rolls, when _diceNumber is 0.
  const bool isBusy = isAuto || _diceNumber != 0;
  textTotalDice->SetText(
      ToText(PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::EventDiceCurrency1)));
  textPrice->SetText(PriceText(*_controller->GetSpentDice()));
  textX2->SetText(Format("x{0}", _controller->Bonus()));
  buttonDice->SetActiveButton(!isBusy, true);
  buttonX2->SetActiveButton(!isBusy, true);
  ShowPart(buttonAutoDice, !isAuto);
  ShowPart(buttonCancleAutoDice, isAuto);
}

void ScreenEventDice::SetCurrentBox(int box) {
  // The box lights up when it differs from the last one, so a mere refresh does not light it
  // again. The hero is placed in either case.
  if (std::exchange(_cacheCurrentBox, box) != box && IsActiveAndEnabled()) boxs[box]->Trigger();
  skeletonHero->Parent()->SetPosition(boxs[box]->GetTransform().Position());
}

void ScreenEventDice::ClickDice() {
  // Ends auto mode only. The roll under way is finished.
  if (_controller->IsAutoDice) return StopAuto();
  if (_diceNumber != 0) return;
  Report(ButtonClick::dice);
  Dice(true).Forget();
}

void ScreenEventDice::ClickBonus() {
  // DiceComplete reads the bonus at the end, for the price as well as the reward. Changing it
  // during a roll would charge an amount that was not checked at the start.
  if (_diceNumber != 0 || _controller->IsAutoDice) return;
  _controller->AddBonus();
  Refresh();
}

void ScreenEventDice::ClickAuto() {
  Report(ButtonClick::auto_dice);
  if (_diceNumber != 0 || !PopupUtility::CanSpentCurrency(_controller->GetSpentDice())) return;
  // Set before the first roll, so that the refresh already shows the cancel button and GoOn finds
  // auto mode on.
  _controller->IsAutoDice = true;
  Refresh();
  Dice(false).Forget();
}

void ScreenEventDice::StopAuto() {
  _controller->IsAutoDice = false;
  RefreshButton();
}

void ScreenEventDice::OpenPopup(const std::string& report, const std::string& key) {
  Report(report);
  // A walking hero stops at its next check, between two boxes. The popup lifts the pause when it
  // is disabled.
  isPauseAnimation = true;
  StopAuto();
  ScreenNavigator::ContainerManager()->LoadModalAsync(key).Forget();
}

void ScreenEventDice::ClickTest() {
  isPauseAnimation = true;
  StopAuto();
  PopupLuckyWheelData wheel;
  for (const BaseItemRate& row : _controller->WheelOf(EventDiceBoxType::LuckeyWheel)) {
    wheel.Datas.push_back(std::make_shared<RuntimeResourceLuckyWheelItem>(row.reward.GetBaseItem(), row.rate));
  }
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLuckyWheel", {wheel}).Forget();
}

Task<> ScreenEventDice::Dice(bool showPopup) {
  SoundFXWrapper::PlaySFXDiceRoll();
  int first = _controller->DoDice(showPopup, testRd1);
  // Nothing has been stored or charged yet, so a roll that cannot be paid just ends auto mode.
  if (first == 0) {
    StopAuto();
    co_return;
  }
  // No dice have been taken since the first check, so asking again without a popup is enough.
  int second = _controller->DoDice(false, testRd2);
  // A roll that was cut short by leaving the game comes again.
  const EventDiceRoammingData& record = _controller->UserData();
  // If 3 and 5 were saved, they replace the fresh numbers, so leaving and returning cannot improve
  // a roll. A test number goes before both.
  if (testRd1 == 0 && record.randomNumber1 > 0) first = record.randomNumber1;
  if (testRd2 == 0 && record.randomNumber2 > 0) second = record.randomNumber2;
  // Saved before the animation begins, so the result is fixed from here on.
  _controller->SetPendingRoll(first, second);
  _diceNumber = first + second;
  DiceSkeleton0->Show(first);
  DiceSkeleton1->Show(second);
  RefreshButton();
  // Uses _ctsDelay, which OnDisable cancels, so a roll can be broken off during the throw as well.
  co_await Delay(kThrow, _ctsDelay.Renew());
  ShowFxDice(_diceNumber).Forget();
}

Task<> ScreenEventDice::ShowFxDice(int steps) {
  const int start = _controller->UserData().currentBox;
  for (int i = 0; i < steps; ++i) {
    // The walk begins on the current box and ends one short of the goal: 3 steps from box 22 of 24
    // light 22, 23 and 0, and the landing on 1 follows below. The number of boxes must equal the
    // controller's board size for the two to meet.
    SetCurrentBox((start + i) % static_cast<int>(boxs.size()));
    const CancelToken token = _ctsDelay.Renew();
    co_await Delay(kStep, token);
    co_await WaitUntil([this] { return !isPauseAnimation; }, token);
    SoundFXWrapper::PlaySFXobjMove();
  }
  // Nothing is awaited between this and clearing _diceNumber, so OnDisable cannot come in between
  // and complete the roll a second time.
  const ItemPtr reward = _controller->DiceComplete(steps);
  _diceNumber = 0;
  const int landed = _controller->UserData().currentBox;
  const EventDiceBoxConfig& box = _controller->BoxConfigs[landed];
  SetCurrentBox(landed);
  boxs[landed]->ShowFXCurrent();
  // The reward has already been granted. The wheel only presents it, and the effect and refresh
  // wait until it closes.
  if (box.boxType != EventDiceBoxType::Item) {
    isPauseAnimation = true;
    RefreshButton();
    co_await Delay(kBeforeWheel, DisableToken());
    ShowPopupLuckyWheel(box, reward);
    co_return;
  }
  SoundFXWrapper::PlaySFXobjReachTarget();
  ShowFxReward(reward);
  co_await GoOn();
}

void ScreenEventDice::ShowPopupLuckyWheel(const EventDiceBoxConfig& box, const ItemPtr& reward) {
  PopupLuckyWheelData wheel;
  for (const BaseItemRate& row : _controller->WheelOf(box.boxType)) {
    const ItemPtr prize = row.reward.GetBaseItem()->Clone();
    prize->Quantity *= _controller->Bonus();
    // The reward already includes the bonus, so the prizes are multiplied before they are
    // compared. The matching one is left out here and added last, so that it does not appear
    // twice.
    if (prize->Quantity == reward->Quantity && prize->IsSameItem(*reward)) continue;
    wheel.Datas.push_back(std::make_shared<RuntimeResourceLuckyWheelItem>(prize, row.rate));
  }
  wheel.Datas.push_back(std::make_shared<RuntimeResourceLuckyWheelItem>(reward->Clone(), 1.0f));
  // The wheel can outlive this screen, so the reference is checked before use.
  wheel.OnClosed = [self = Ref(this), reward] {
    if (self) self->AfterWheel(reward).Forget();
  };
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLuckyWheel", {wheel}).Forget();
}

Task<> ScreenEventDice::AfterWheel(ItemPtr reward) {
  co_await Delay(kAfterWheel, DestroyToken());
  // The delay ends with the screen's destruction, not its disabling, so a hidden screen is caught
  // here and starts neither effect nor roll.
  if (!IsActiveAndEnabled()) co_return;
  ShowFxReward(reward);
  co_await GoOn();
}

void ScreenEventDice::ShowFxReward(const ItemPtr& reward) {
  const Ref<Transform> target = reward->ItemType == ItemType::Gem    ? _positionGem
                                : reward->ItemType == ItemType::Coin ? _positionCoin
                                                                     : _positionCurrency;
  // The number of flying icons follows the quantity from 1 to 3: a reward of 2 sends two, one of
  // 250 sends three.
  UIEffectClaim::Instance()->PlayEffect(target->Position(), reward, skeletonHero->Parent()->Position(),
                                        static_cast<int>(std::clamp<int64_t>(reward->Quantity, 1, kMostIcons)));
  CallAfter(kFlight, DisableToken(), [this] {
    if (rewardAnimation) rewardAnimation->SetTrigger("PlayReward");
    SoundFXWrapper::PlayRewardCollect();
  });
}

Task<> ScreenEventDice::GoOn() {
  // Makes up for the refreshes that DiceComplete held back: this screen redraws and the controller
  // reports newly reached chests.
  Bus::Publish(ChangeCurrency{});
  // Auto mode may have been stopped during the walk or the wheel, so it is read again here. Dice
  // starts the walk without awaiting it, so a long series of rolls does not nest.
  if (_controller->IsAutoDice && _diceNumber == 0) co_await Dice(false);
}
