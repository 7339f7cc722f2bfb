// What the main menu and the quests know of the offers.

#include "config/core/config_utils.h"
#include "config/remote/config_providers.h"
#include "config/remote/remote_config_service.h"
#include "config/shop/iap_product_ids.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "foundation/helpers/app_scope.h"
#include "meta/offers/popup_first_purchase.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/menu/open_window_button.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

using ZQAnalyticsServiceSource::ProductShowTypeClickOpen;

// Asked for at each call rather than kept, because the tables below are built at start-up, when
// the player's data may not be loaded yet.
auto& Shop() { return PlayerData::Manager().ShopRoammingData; }
auto& Packs() { return PlayerData::Manager().StarterPackRoammingData; }

Ref<IAPController> Offers(const UINoti& badge) { return badge.Service<IAPController>(); }

bool HasTrails(Scope& scope) {
  // A missing remote value counts as off. The controller is asked for trails only once the switch
  // is on.
  const auto isOn = scope.Resolve<IRemoteConfigService>()->GetValue("continuous_bundle");
  return isOn && isOn->Boolean() && !scope.Resolve<IAPController>()->GetContinuousBundlesCanShowInMenu().empty();
}

// The test is stored here and runs only when the entry is checked, so the answer follows the
// player's current records.
const MenuEntryRule kFirstPurchase{"FirstPurchase", [](Scope&) { return !Shop()->IsClaimedFirstPurchase(); }};
// A negative version means that no pack is selected, and 0 is already a valid one. Expiry is
// looked at only when there is a pack.
const MenuEntryRule kStarterPack{"StarterPack",
                                 [](Scope&) { return Packs()->VersionSelectedPack >= 0 && !Packs()->IsExpired(); }};
const MenuEntryRule kContinuousBundle{"ContinuousBundle", HasTrails};
const MenuEntryRule kRemoveAds{
    "RemoveAds", [](Scope& scope) {
      return scope.Resolve<IAPController>()->GetBundleRuntime<BundleRuntime>(IAPProductIds::RemoveAds)->CanShowBundle();
    }};

// Each row joins a kind of badge to a feature and a test. The test is given the badge itself,
// through which it reaches the controller and, for a single offer, the product id.
const BadgeRules kBadges{
    {NotiType::ContinuousBundle, EFeature::None,
     [](const UINoti& badge) {
       // Only trails that can show in the menu count, and one of them with something to tell is
       // enough.
       const auto trails = Offers(badge)->GetContinuousBundlesCanShowInMenu();
       return std::ranges::any_of(trails, [](const auto& trail) { return trail->CanShowNoti(); });
     }},
    {NotiType::ShopBestDeal, EFeature::Best_Deal,
     [](const UINoti& badge) {
       // The badge's value names the product. If no offer is found for it, the badge stays off.
       const auto offer = Offers(badge)->GetBundleRuntime<BundleRuntime>(badge.value);
       return offer && offer->CanShowNotiInShop();
     }},
    {NotiType::ShopBestDealAll, EFeature::Best_Deal,
     [](const UINoti& badge) { return Offers(badge)->CanShowNotiBundleAll(); }},
    {NotiType::MonthlyDailyRewards, EFeature::Shop,
     [](const UINoti& badge) { return Offers(badge)->IsFreeMonthlyRewardDaily(); }},
};

// A target opens either a modal by its name or through a function. The first purchase needs the
// function, because its popup is opened with the remote config service; there is no button here to
// supply a scope, so the application's is used.
const GotoTargets kTargets{
    {.type = GotoType::Starter_Pack, .modal = "PopupStarterPack"},
    {.type = GotoType::First_Purchase,
     .feature = EFeature::First_Purchase,
     .open = [](int, Arg) { return OpenFirstPurchase(Global<AppScope>().scope->Resolve<IRemoteConfigService>()); }},
};

}  // namespace

/// Opens the popup of the first purchase's gift.
class FirstPurchaseButton : public OpenWindowButton {
 protected:
  // Same popup as the quest target opens, but the service comes from the button's own scope.
  Task<> Open() override { return OpenFirstPurchase(scope->Resolve<IRemoteConfigService>()); }

 private:
  FIELDS(FirstPurchaseButton)
};

/// Opens the starter packs.
class StarterPackButton : public OpenWindowButton {
 protected:
  Task<> Open() override {
    // Null when no pack is waiting to be claimed, and then pack 0 is looked up instead. The pack
    // found serves only the analytics report; the base class opens the window.
    const StarterPackUserBundle* due = Packs()->GetBundleCanClaim();
    const auto* pack = ConfigUtils::GetDatabase<ShopScriptableObject>()->GetStarterPack(due ? due->PackID : 0);
    ZQAnalyticsService::product_show(ProductShowTypeClickOpen, pack->productId, "");
    return OpenWindowButton::Open();
  }

 private:
  FIELDS(StarterPackButton)
};

/// Opens the trails of rewards.
class ContinuousBundleButton : public OpenWindowButton {
 protected:
  Task<> Open() override {
    // These are all the trails, not just those the menu can show. The time left of the first is
    // reported, or 0 when there are none, which also keeps the index in range.
    const auto& trails = scope->Resolve<IAPController>()->ContinuousBundle;
    ZQAnalyticsService::product_show(ProductShowTypeClickOpen, "continuous_bundle",
                                     std::to_string(trails.empty() ? 0 : trails[0]->GetTimeRemain()));
    return OpenWindowButton::Open();
  }

 private:
  FIELDS(ContinuousBundleButton)
};

/// Offers to play without ads, while that offer can show.
class RemoveAdsButton : public OpenWindowButton {
 protected:
  Task<> Open() override {
    // Opens the general bundle popup itself instead of calling the base class, because the popup
    // needs arguments. They go by position: the product, an empty second one, and the source for
    // analytics.
    return ScreenNavigator::ContainerManager()->LoadModalAsync(
        "PopupBundle", {IAPProductIds::RemoveAds, nullptr, ProductShowTypeClickOpen});
  }

 private:
  FIELDS(RemoveAdsButton)
};

REGISTER_COMPONENT(FirstPurchaseButton)
REGISTER_COMPONENT(StarterPackButton)
REGISTER_COMPONENT(ContinuousBundleButton)
REGISTER_COMPONENT(RemoveAdsButton)
