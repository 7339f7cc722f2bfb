/*
 * Decides whether an offer may interrupt the menu, then opens its popup and waits until it has
 * gone. An Action that finds a condition unmet returns without showing anything. Where a counter,
 * flag or next time limits the repeats, it is written before the popup is awaited. The trails
 * differ: their mark is set by the popup itself when it initializes. Bundles and monthly packs
 * that hold the same BundleShareData draw on one allowance.
 */
#include "meta/offers/offer_prompts.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/remote/config_providers.h"
#include "config/remote/remote_config_service.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"
#include "meta/offers/popup_first_purchase.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"

using ZQAnalyticsServiceSource::ProductShowTypeAutoShow;

namespace {

int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

}  // namespace

Task<> NotifyPopupBundle::Action() {
  // This test comes before the flag is touched, so a bundle turned away here keeps its one chance.
  // With kMost at 2, counts 0 and 1 pass and 2 stops.
  if (data->count >= BundleShareData::kMost || !bundleRuntime->CanShowBundleInMainMenu()) co_return;
  // Reads the old flag and sets it in one step. The chance is spent here even if the config test
  // below then declines to show the popup.
  if (std::exchange(bundleRuntime->UserData().isFirstShowPopup, true)) co_return;
  if (bundleRuntime->Config()->showPopupFirstTrigger == 0) co_return;
  ++data->count;
  co_await ShowUntilFinished([&](FinishNotify finish) {
    // PopupBundle takes finish as its second argument and calls it on exit, which is what ends
    // this wait.
    return ScreenNavigator::ContainerManager()->LoadModalAsync(
        "PopupBundle", {bundleRuntime->ProductId(), finish, ProductShowTypeAutoShow});
  });
}

void NotifyPopupContinuousBundle::Inject(Scope& scope) {
  iapController = scope.Resolve<IAPController>();
  remoteConfig = scope.Resolve<IRemoteConfigService>();
}

Task<> NotifyPopupContinuousBundle::Action() {
  const auto isOn = remoteConfig->GetValue("continuous_bundle");
  // A missing key counts as off, just like a false one.
  if (!isOn || !isOn->Boolean()) co_return;
  const auto trails = iapController->GetContinuousBundlesCanShowInMenu();
  // The popups follow one another, as each is awaited before the next trail is tested. Opening one
  // marks that trail alone as shown this season, though the popup has pages for others too.
  for (const auto& trail : trails) {
    if (!trail->UserData().CanShowInMainMenu()) continue;
    ZQAnalyticsService::product_show(ProductShowTypeAutoShow, "continuous_bundle",
                                     std::to_string(trail->GetTimeRemain()));
    co_await ShowPopupUntilClosed("PopupContinuousBundle", {trail});
  }
}

Task<> NotifyPopupStarterPack::Action() {
  auto& packs = PlayerData::Manager().StarterPackRoammingData;
  if (!Utils::IsUnlockFeature(EFeature::Starter_Pack) || packs->IsExpired() || Now() < packs->NextTimeShow) co_return;
  // Moved on and saved before the popup opens, so leaving the game while it is up does not bring
  // it back at once.
  packs->NextTimeShow = Now() + ConfigConstants::Starter_Pack_Show_Popup_Duration();
  packs.Save();

  const auto active = packs->GetBundlesActive();
  const auto running = std::ranges::find_if(active, [](const auto* pack) { return !pack->IsExpired(); });
  // A pack that is still running goes first, otherwise one not yet active. If that is null too,
  // the popup opens without an argument.
  const StarterPackUserBundle* shown = running == active.end() ? packs->GetBundleNotActive() : *running;
  const auto shop = ConfigUtils::GetDatabase<ShopScriptableObject>();
  ZQAnalyticsService::product_show(ProductShowTypeAutoShow, shop->GetStarterPack(0)->productId, "");
  co_await ShowPopupUntilClosed("PopupStarterPack", shown ? Args{shown->PackID} : Args());
}

int NotifyPopupMonthlyPass::Priority() const {
  // A higher priority in the config gives a lower number here: a base of 50 and a priority of 3
  // give 47. The list must not be empty, as at(0) would throw.
  return ConfigConstants::PriorityShowPopupMonthlyPack() - bundles.at(0)->Config().priority;
}

Task<> NotifyPopupMonthlyPass::Action() {
  if (data->count >= BundleShareData::kMost || !Utils::IsUnlockFeature(EFeature::Shop)) co_return;
  // One pack that is due is enough to open the popup for all of them. An empty list also ends
  // here.
  if (std::ranges::none_of(bundles, [](const auto& pack) { return pack->CanShowPopup(); })) co_return;
  ++data->count;
  // Every pack is put off, not just the one that was due, because the popup shows them together.
  for (const auto& pack : bundles) pack->SetNextTimeShowPopup();
  PlayerData::Manager().ShopRoammingData.Save();
  co_await ShowPopupUntilClosed("PopupMonthlyPass", {bundles});
}

Task<> NotifyPopupFirstPurchase::Action() {
  auto& shop = PlayerData::Manager().ShopRoammingData;
  if (!Utils::IsUnlockFeature(EFeature::First_Purchase) || shop->IsClaimedFirstPurchase() ||
      Now() < shop->nextTimeFirstPurchaseShow) {
    co_return;
  }
  shop->nextTimeFirstPurchaseShow = Now() + ConfigConstants::First_Purchase_Show_Popup_Duration();
  shop.Save();
  co_await OpenFirstPurchase(remoteConfig);
  const Ref<PopupFirstPurchase> popup = ScreenNavigator::ContainerManager()->GetModal<PopupFirstPurchase>();
  // Without an open popup nothing would ever call finish, and the wait below would not end.
  if (!popup) co_return;
  co_await ShowUntilFinished([&](FinishNotify finish) {
    popup->callbackExit.Subscribe(finish);
    return Task<>();
  });
}
