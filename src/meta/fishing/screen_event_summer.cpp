/*
 * Runs the fishing screen as a small state machine: idle, reeling in, catching. A paid cast starts
 * the first bar; its completion yields a tier, which is passed after a pause to the second bar,
 * whose result goes to the controller for the reward. A timeout of the first bar skips the second
 * and counts as a miss. The stage decides which buttons and bars are visible, while Refresh shows
 * the water, the weight and the price from the controller.
 */
#include "meta/fishing/screen_event_summer.h"

#include "config/core/localize_utils.h"
#include "config/sound/sound_list.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/season_event_records.h"
#include "meta/fishing/event_summer_controller.h"
#include "meta/fishing/ui_catch_fish.h"
#include "meta/fishing/ui_reel_it_in.h"
#include "platform/animation/animator.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/reactive.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/currency/currency_bar.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(ScreenEventSummer)

namespace {

constexpr float kBetweenClicks = 1;
constexpr float kBeforeCatch = 1;

void Report(const std::string& button) { ZQAnalyticsService::button_click(ButtonClickCategory::summer, button, 0); }

}  // namespace

void ScreenEventSummer::Inject(Scope& scope) {
  SeasonalScreen::Inject(scope);
  _controller = scope.Resolve<EventSummerController>();
}

void ScreenEventSummer::OnStart() {
  SeasonalScreen::OnStart();
  buttonQuest->AddListener(this, [this] { OpenPopup(ButtonClick::task, "PopupEventSummerQuest"); });
  buttonExchangeShop->AddListener(this,
                                  [this] { OpenPopup(ButtonClick::shop_exchange, "PopupEventSummerExchangeShop"); });
  buttonBundle->AddListener(this, [this] { OpenPopup(ButtonClick::pack, "PopupEventSummerBundle"); });
  buttonAtlas->AddListener(this, [this] { OpenPopup(ButtonClick::atlas, "PopupEventSummerAtlas"); });
  buttonRod->AddListener(this,
                         [] { ScreenNavigator::ContainerManager()->LoadModalAsync("PopupEventSummerRod").Forget(); });
  buttonBonus->AddListener(this, &ScreenEventSummer::OnClickButtonBonus);
  buttonPrev->AddListener(this, &ScreenEventSummer::OnClickButtonPrevMap);
  buttonNext->AddListener(this, &ScreenEventSummer::OnClickButtonNextMap);
  // Of several clicks within kBetweenClicks the first alone counts, so a double tap does not reach
  // the handler twice.
  Observe(buttonPlayReelItIn->onClick)
      .ThrottleFirst(kBetweenClicks)
      .Subscribe(this, &ScreenEventSummer::OnClickButtonPlayReelItIn);
  Observe(buttonStopReelItIn->onClick)
      .ThrottleFirst(kBetweenClicks)
      .Subscribe(this, &ScreenEventSummer::OnClickButtonStopReelItIn);
  ReelItIn->OnComplete.Subscribe(this, &ScreenEventSummer::OnCompleteReelItIn);
  ReelItIn->OnTimeOut.Subscribe(this, &ScreenEventSummer::OnTimeOutReelItIn);
  CatchFish->OnComplete.Subscribe(this, &ScreenEventSummer::OnCompleteCatchFish);
  // The keys are those that the buttons above open, so a new popup needs an entry here too if it
  // is to be loaded in advance.
  ScreenNavigator::ContainerManager()
      ->PreLoadModals({"PopupEventSummerBundle", "PopupEventSummerExchangeShop", "PopupEventSummerRod",
                       "PopupEventSummerAtlas", "PopupEventSummerQuest"})
      .Forget();
}

void ScreenEventSummer::OnEnable() {
  SeasonalScreen::OnEnable();
  SetStage(Stage::Idle);
  // These subscriptions end with the disable token, so enabling the screen again does not stack
  // them up.
  Bus::Subscribe<ChangeCurrency>(this, &ScreenEventSummer::Refresh).Until(DisableToken());
  Bus::Subscribe<ShowPopupEventSummerExchangeShop>(this, [this](const ShowPopupEventSummerExchangeShop& shop) {
    ShowPart(currency, !shop.isActive);
  }).Until(DisableToken());
  _controller->OnRefresh.Subscribe(this, &ScreenEventSummer::Refresh).Until(DisableToken());
}

void ScreenEventSummer::OnDisable() {
  // A cast that is left in the middle is lost.
  stage = Stage::Idle;
  // Only the field has been reset; the views follow with SetStage in OnEnable. The hooks already
  // paid are not given back here.
  SeasonalScreen::OnDisable();
}

Task<> ScreenEventSummer::Initialize(Args args) {
  _controller->CountLoginDay();
  SetStage(Stage::Idle);
  return SeasonalScreen::Initialize(args);
}

int64_t ScreenEventSummer::SecondsLeft() const { return _controller->TimeRemainSeason(); }

void ScreenEventSummer::Refresh() {
  if (IsOver()) return;
  timeRemain->SetTimeRemain(SecondsLeft(), UITimeRemain::FormatType::AutoFullLong);
  const int map = _controller->MapId;
  for (int i = 0; i < std::ssize(backgrounds); ++i) backgrounds[i]->SetActive(i == map);
  const int goal = _controller->GetWeightNextMap();
  // ShownCatch keeps the catch from being rounded up to the goal: 99.96 of 100 would otherwise
  // print as 100.0 while the goal is still unmet.
  currentWeight->SetText(Format("<color=#54EAFD>{0:F1}</color>/{1}kg", EventSummerController::ShownCatch(goal), goal));
  textMapName->SetText(LocalizeUtils::GetLocalizeEvent(Format("location_name_{0}", map)));
  ShowPart(buttonPrev, map > 0);
  // Stays visible for a water that is still shut, as the click then tells how much weight is
  // missing.
  ShowPart(buttonNext, map < _controller->MapCount() - 1);
  ShowPrice(*buttonPlayReelItIn, _controller->ItemSpent());
}

void ScreenEventSummer::OnAppFocus(bool focused) { ReelItIn->isPlayerAway = CatchFish->isPlayerAway = !focused; }

void ScreenEventSummer::SetStage(Stage next) {
  stage = next;
  RefreshButton();
}

// The bonus button is hidden during a cast, so the price paid at the start and the reward at the
// end go by the same bonus. A button that changes the bonus or starts a cast belongs under isIdle.
void ScreenEventSummer::RefreshButton() {
  const bool isIdle = stage == Stage::Idle;
  goMap->SetActive(isIdle);
  goAllButtonRight->SetActive(isIdle);
  ShowPart(buttonPlayReelItIn, isIdle);
  ShowPart(buttonBonus, isIdle);
  textBonus->SetText(Format("x{0}", _controller->Bonus()));
  ShowPart(ReelItIn, stage == Stage::ReelItIn);
  ShowPart(buttonStopReelItIn, stage == Stage::ReelItIn);
  ShowPart(CatchFish, stage == Stage::CatchFish);
  angler->SetBool("IsReelItIn", stage == Stage::ReelItIn);
  angler->SetBool("IsCatchFish", stage == Stage::CatchFish);
}

void ScreenEventSummer::OpenPopup(const std::string& report, const std::string& key) {
  Report(report);
  ScreenNavigator::ContainerManager()->LoadModalAsync(key).Forget();
}

void ScreenEventSummer::OnClickButtonBonus() {
  _controller->NextBonus();
  RefreshButton();
}

void ScreenEventSummer::OnClickButtonPrevMap() {
  if (_controller->MapId > 0) SelectMap(_controller->MapId - 1);
}

void ScreenEventSummer::OnClickButtonNextMap() {
  const int next = _controller->MapId + 1;
  if (next >= _controller->MapCount()) return;
  if (_controller->CanSelectMap(next)) return SelectMap(next);
  const int goal = _controller->GetWeightNextMap();
  // Taken from the shown number, so that the toast agrees with the screen: a goal of 100 with 64.2
  // shown gives 35.8.
  const float missing = static_cast<float>(goal) - EventSummerController::ShownCatch(goal);
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeEvent("need_unlock_next_map", {ToText(missing, "F1")}))
      .Forget();
}

void ScreenEventSummer::SelectMap(int mapId) {
  _controller->MapId = mapId;
  Refresh();
  Report(Format("map_{0}", mapId));
}

void ScreenEventSummer::OnClickButtonPlayReelItIn() {
  const ItemPtr price = _controller->ItemSpent();
  // The stage is tested first, so that no hooks are paid while a cast is running; if the payment
  // fails, the stage stays idle.
  if (stage != Stage::Idle || !PopupUtility::Pay(price, ZQAnalyticsServiceSource::event_summer_reel_it_in)) return;
  SetStage(Stage::ReelItIn);
  ReelItIn->Play();
  Audio::PlaySound(ZQAudioLibrarySounds::SFX_Start);
}

void ScreenEventSummer::OnClickButtonStopReelItIn() {
  // The sound is played only if Stop returns true. The tier arrives through OnComplete, not from
  // here.
  if (ReelItIn->Stop()) Audio::PlaySound(ZQAudioLibrarySounds::SFX_TaptoPull);
}

Task<> ScreenEventSummer::OnCompleteReelItIn(int gachaTier) {
  // The stage stays at reeling in during the pause, so a new cast is refused. The wait is tied to
  // the disable token, so that a screen left meanwhile does not move on to the catch.
  co_await Delay(kBeforeCatch, DisableToken());
  SetStage(Stage::CatchFish);
  CatchFish->SetData(*_controller, gachaTier);
}

void ScreenEventSummer::OnTimeOutReelItIn() {
  // Idle comes first, so the screen is ready again when the outcome is shown. No tier was reached;
  // 0 just fills the place.
  SetStage(Stage::Idle);
  _controller->DoCatchFish(false, 0);
}

void ScreenEventSummer::OnCompleteCatchFish(bool isSuccess, int gachaTier) {
  SetStage(Stage::Idle);
  _controller->DoCatchFish(isSuccess, gachaTier);
}

void ScreenEventSummer::TestRarityRod(int rarityRod) {
  // The number must be a value of RarityRodType, as the cast does not check it. The change is
  // saved at once.
  _controller->UserData().rarityRod = static_cast<RarityRodType>(rarityRod);
  _controller->SaveData();
}

void ScreenEventSummer::TestRandomReward(int mapId, int rarityFishType) {
  // Makes one draw and logs it; nothing is granted to the player.
  const auto& prizes = _controller->Config->GetRewardRarityConfig(mapId, static_cast<RarityFishType>(rarityFishType));
  for (const ItemPtr& reward : prizes.GetRandom()) Log::Error("{}", reward->ToString());
}
