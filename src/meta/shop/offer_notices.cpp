/*
 * Runs the popups that offers open over the main menu. An Action first checks that its offer is
 * due, then waits in a coroutine for the popup. Single bundles and monthly passes share one
 * BundleShareData, whose counter caps how many of them open. Bundles, starter packs and monthly
 * passes save what stops a repeat before the popup opens, the card introduction only afterwards.
 */
#include "meta/shop/offer_notices.h"

#include "config/core/config_utils.h"
#include "config/remote/remote_config_service.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"

using ZQAnalyticsServiceSource::ProductShowTypeAutoShow;

Task<> NotifyPopupBundle::Action() {
  // Leaves before the flag below is set, so an offer turned away by a full count can still open on
  // a later visit.
  if (data->IsFull() || !bundleRuntime->CanShowBundleInMainMenu()) co_return;
  BundleUserData& offered = bundleRuntime->UserData();
  // True means that the offer has had its turn, whatever the name suggests. An offer whose config
  // wants no popup is marked and saved too, but not counted.
  if (std::exchange(offered.isFirstShowPopup, true)) co_return;
  PlayerData::Manager().ShopRoammingData.Save();
  if (!bundleRuntime->Config()->showPopupFirstTrigger) co_return;
  // Counted before the wait, so that a notice that runs meanwhile already sees it.
  ++data->count;
  co_await ShowUntilFinished([this](FinishNotify finish) {
    return ScreenNavigator::ContainerManager()->LoadModalAsync(
        "PopupBundle", {bundleRuntime->ProductId(), finish, std::string(ProductShowTypeAutoShow)});
  });
}

void NotifyPopupContinuousBundle::Inject(Scope& scope) {
  offers = scope.Resolve<IAPController>();
  remoteConfig = scope.Resolve<IRemoteConfigService>();
}

Task<> NotifyPopupContinuousBundle::Action() {
  const auto isOn = remoteConfig->GetValue("continuous_bundle");
  if (!isOn || !isOn->Boolean()) co_return;
  for (const auto& trail : offers->GetContinuousBundlesCanShowInMenu()) {
    // Asked again for each trail, since its turn may come long after the list was made, when
    // earlier popups have closed.
    if (!trail->UserData().CanShowInMainMenu()) continue;
    ZQAnalyticsService::product_show(ProductShowTypeAutoShow, "continuous_bundle", ToText(trail->GetTimeRemain()));
    // A false result ends the whole round, and the trails after this one are not tried.
    if (!co_await ShowPopupUntilClosed("PopupContinuousBundle", {trail})) co_return;
  }
}

Task<> NotifyPopupStarterPack::Action() {
  if (!Utils::IsUnlockFeature(EFeature::Starter_Pack)) co_return;
  StarterPackRoammingData& packs = *PlayerData::Manager().StarterPackRoammingData;
  const int64_t now = TimeManager::Instance().NowInSeconds();
  if (packs.IsExpired() || now < packs.NextTimeShow) co_return;
  // Moved on and saved before the popup opens, so quitting the game while it is open does not
  // bring it back early.
  packs.NextTimeShow = now + ConfigConstants::Starter_Pack_Show_Popup_Duration();
  PlayerData::Manager().StarterPackRoammingData.Save();

  const auto bought = packs.GetBundlesActive();
  const auto running = std::ranges::find_if_not(bought, &StarterPackUserBundle::IsExpired);
  // The first active pack that has not expired goes before one that is not active. There may be
  // neither, and then the popup opens without an argument.
  const StarterPackUserBundle* pack = running != bought.end() ? *running : packs.GetBundleNotActive();
  ZQAnalyticsService::product_show(ProductShowTypeAutoShow,
                                   ConfigUtils::GetDatabase<ShopScriptableObject>()->starterPack.front().productId, "");
  co_await ShowPopupUntilClosed("PopupStarterPack", pack ? Args{pack->PackID} : Args{});
}

// The first pack speaks for all of them, so the list must not be empty.
int NotifyPopupMonthlyPass::Priority() const {
  return ConfigConstants::PriorityShowPopupMonthlyPack() - bundles.front()->Config().priority;
}

Task<> NotifyPopupMonthlyPass::Action() {
  if (data->IsFull() || !Utils::IsUnlockFeature(EFeature::Shop)) co_return;
  if (!std::ranges::any_of(bundles, [](const auto& pack) { return pack->CanShowPopup(); })) co_return;
  ++data->count;
  // One popup shows all packs, so one that is due is enough to open it, and the others are put off
  // along with it.
  for (const auto& pack : bundles) pack->SetNextTimeShowPopup();
  PlayerData::Manager().ShopRoammingData.Save();
  co_await ShowPopupUntilClosed("PopupMonthlyPass", {bundles});
}

Task<> NotifyPopupCards::Action() {
  auto& features = PlayerData::Manager().FeatureUnlockRoamingData;
  if (!Utils::IsUnlockFeature(EFeature::SkipAds) || features->introducedSkipAds) co_return;
  // Marked only after the popup has run to its end, so an introduction that was cut short gets
  // another try.
  if (!co_await ShowPopupUntilClosed("PopupCards")) co_return;
  features.Update([](FeatureUnlockRoamingData& record) { record.introducedSkipAds = true; });
}
