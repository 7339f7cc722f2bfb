/*
 * Offers a revive for a life, for gems or for an ad while a countdown runs, and tells the run's
 * controller how it ended. Initialize lets the fall play out and Init decides about the ad;
 * Refresh then sets the prices and starts Delay, which closes the popup if nobody acts in time.
 * The paid ways and the ad meet in DoRevive, which sets `_canRevive`. Cleanup and OnAppQuit read
 * that flag to tell a granted revive from one that was passed up.
 */
#include "ui/battle/results/popup_revive.h"

#include "config/core/config_utils.h"
#include "config/tables/revive_table.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "domain/run/stored_run.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "platform/core/bus.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/services/service_card.h"
#include "platform/ui/button.h"
#include "platform/ui/press_guard.h"
#include "services/analytics/analytics_sources.h"
#include "ui/battle/battle_ads.h"
#include "ui/battle/countdown.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(PopupRevive)

namespace {

constexpr float kClickInterval = 1;
constexpr int kFramesBeforeRevival = 5;

const ReviveScriptableObject& ReviveConfig() { return *ConfigUtils::GetDatabase<ReviveScriptableObject>(); }

}  // namespace

void PopupRevive::OnStart() {
  BindThrottled(buttonLife->onClick, &PopupRevive::HandleOnClickButtonReviveLife);
  BindThrottled(buttonGem->onClick, &PopupRevive::HandleOnClickButtonReviveGem);
  BindThrottled(buttonAds->onClick, &PopupRevive::HandleOnClickButtonAds);
  buttonCurrentClose->onClick.Subscribe(this, &PopupRevive::HandleOnClickButtonCurrentClose);
  Bus::Subscribe<ChangeCurrency>(this, &PopupRevive::OnChangeCurrency);
}

void PopupRevive::BindThrottled(Event<>& click, void (PopupRevive::*handler)()) {
  // The lambda is mutable and holds its own `opensAt`, so a click at 10.0 s blocks that button
  // until 11.0 s and leaves the others alone. The clock is unscaled because game time stands still
  // here.
  click.Subscribe(this, [this, handler, opensAt = 0.0]() mutable {
    if (Clock::UnscaledTime() < opensAt || _canRevive) return;
    opensAt = Clock::UnscaledTime() + kClickInterval;
    (this->*handler)();
  });
}

Task<> PopupRevive::Initialize(Args args) {
  if (!args.Empty()) args.Read(_gameController);
  // TimeFreezing stops the time when the popup is enabled, so it has to run again for the fall to
  // be seen, and is stopped once more before the offer appears.
  Utils::ResumeTime();
  co_await DelayUnscaled(fallSeconds, DestroyToken());
  Utils::PauseTime();
  Init();
  co_await BasePopup::Initialize(args);
}

void PopupRevive::Init() {
  const auto ads = gameData ? gameData->GetAdsRuntime(AdsType::Revive) : nullptr;
  // `_canShowAds` still holds the answer of the previous Init here, so this must come before it is
  // set anew. On a fresh popup it is false.
  if (_canShowAds && ads) ads->CooldownAds();
  const bool _canShowAdsRate = MathUtils::RandomRate(ReviveConfig().reviveData.at(0).rateShowAds);
  // The ad is for the first revive of a run: the draw must succeed, and the ad's runtime, if there
  // is one, must agree.
  _canShowAds = _canShowAdsRate && _gameController->ReviveCount == 0 && (!ads || ads->CanShowAds());
  _isClickAds = _isOpenBuyGem = false;
  Refresh();
}

void PopupRevive::Refresh() {
  Delay().Forget();
  _canRevive = false;
  // The first revive is priced with a count of 0, the second with 1. The result is dereferenced at
  // once, so the table needs an entry for the count.
  const CostRevive& cost = *ReviveConfig().GetCostRevive(_gameController->ReviveCount);
  _spentGem = MakeItem(ItemType::Gem, cost.gem);
  _spentLife = MakeItem(ItemType::Life, cost.life);

  textLife->SetText(std::to_string(cost.life));
  ShowPrice(textGem, _spentGem);
  // Lives go first: the gem button takes the place of the life button when the lives do not cover
  // the price.
  const bool hasLives = PopupUtility::CanSpentCurrency(_spentLife, false);
  ShowPart(buttonLife, hasLives);
  ShowPart(buttonGem, !hasLives);
  ShowPart(buttonAds, _canShowAds);
  if (const auto ads = gameData ? gameData->GetAdsRuntime(AdsType::Revive) : nullptr) {
    const int64_t left = ads->UserData().timeRefresh - TimeManager::Instance().NowInSeconds();
    Debug::Log(fmt::format("Revive ads refresh in {} s", left));
  }
}

Task<> PopupRevive::Delay() {
  // Renewed before the check for an absent player, so that losing the focus also ends the count
  // that is running.
  const CancelToken token = _cancellationTokenSource.Renew() | DisableToken();
  if (isPlayerAway) co_return;
  co_await WaitUntil([this] { return Global<PressGuard>().SecondsUntilSeen(Owner()) == 0; }, token);
  co_await CountDown(textTime, seconds, 1, token);
  // The gem shop or an ad has taken over. The popup stays up, and HandleOnNo starts a new count
  // when the shop closes.
  if (_isOpenBuyGem || _isClickAds) co_return;
  // The player may be paying for the gems.
  if (!ServiceCard::IsShowing()) co_return co_await ForceClose();
  while (ServiceCard::IsShowing()) co_await NextFrame(token);
  Refresh();
}

void PopupRevive::OnAppFocus(bool focused) {
  isPlayerAway = !focused;
  // `_spentLife` is null until the first Refresh, so a change of focus during the fall starts no
  // countdown.
  if (_spentLife && !_canRevive) Delay().Forget();
}

void PopupRevive::HandleOnClickButtonReviveLife() {
  if (PopupUtility::CanSpentCurrency(_spentLife)) PayAndRevive(_spentLife);
}

void PopupRevive::HandleOnClickButtonReviveGem() {
  if (PopupUtility::CanSpentCurrency(_spentGem, false)) return PayAndRevive(_spentGem);
  _isOpenBuyGem = true;
  // The popup may be gone when the shop closes, so the callback tests its reference first.
  const auto onClose = [self = Ref(this)] {
    if (self) self->HandleOnNo();
  };
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupBuyGemRevive", {onClose}).Forget();
}

void PopupRevive::HandleOnClickButtonAds() {
  _isClickAds = true;
  ShowBattleAds(gameData, AdsType::Revive, [self = Ref(this)] {
    if (self) self->OnShowAdsComplete();
  });
}

void PopupRevive::HandleOnNo() {
  _isOpenBuyGem = false;
  Refresh();
}

void PopupRevive::OnChangeCurrency() {
  if (IsActiveAndEnabled() && _gameController && _gameController->ReviveCount < 1) Refresh();
}

// The price is passed by value, so it stays the same if a Refresh replaces `_spentGem` or
// `_spentLife` meanwhile.
void PopupRevive::PayAndRevive(ItemPtr price) {
  if (Utils::SpentRewards(price, ZQAnalyticsServiceSource::revive)) DoRevive(price).Forget();
}

Task<> PopupRevive::DoRevive(ItemPtr price) {
  StoredRun::Buy(*_gameController->battleData, RunPurchase::Revive, price);
  ++_gameController->ReviveCount;
  // Set before the first wait: if the popup is cleaned up or the game quits during the fade, the
  // run must not be declined.
  _canRevive = true;
  Bus::Publish(Revive{});
  _cancellationTokenSource.Cancel();
  co_await ScreenNavigator::ContainerManager()->FadePopup(this);
  co_await DelayFrames(kFramesBeforeRevival);
  if (_gameController) _gameController->OnRevive().Forget();
}

// Not when it is merely disabled: quitting the game here must leave the run to be resumed.
Task<> PopupRevive::Cleanup(Args) {
  if (!_canRevive && _gameController) Decline();
  return {};
}

void PopupRevive::OnAppQuit() {
  // With a progression save the offer is left open, since the run can be resumed later.
  const bool isOffered = !_canRevive && _gameController && _gameController->Phase() == RunPhase::Fallen;
  if (isOffered && !StoredRun::HasProgressionSave()) Decline();
}

void PopupRevive::Decline() {
  _gameController->SetAllowRevive(false);
  _gameController->OnDefeat().Forget();
}
