// The badges about offers that cost no money.

#include "meta/ads/ad_badges.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/shop_offer_runtime.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

/// The first of the offers costs an ad.
auto FreeOffer(AdsType placement, EOffer offer, EOfferCategory category) {
  // Captures by value, because the test runs long after the call that made it.
  return [=](const UINoti& badge) {
    // HasAd returns a test of its own, which is called here at once. Without an ad the offers are
    // not even looked up.
    if (!HasAd(placement)(badge)) return false;
    const auto offers = badge.Service<IAPController>()->GetShopOffetRuntime(offer, category);
    // An empty list means no badge, and has to be ruled out before front().
    return !offers.empty() && offers.front()->CanShow();
  };
}

// Turns a question of the controller into a badge test, so the event rows need no lambda each.
auto EventOffer(bool (IAPController::*test)() const) {
  // The outer brackets are needed, as a call binds more tightly than .* does.
  return [test](const UINoti& badge) { return (*badge.Service<IAPController>().*test)(); };
}

using enum EOfferCategory;

// In the offer rows the ad placement and the category must name the same period. Otherwise a daily
// badge could light up for a weekly offer, or wait for the wrong ad.
const BadgeRules kBadges{
    {NotiType::ShopOfferDailyAds, EFeature::Offer, FreeOffer(AdsType::ShopOfferDaily, EOffer::Normal, Daily)},
    {NotiType::ShopOfferWeeklyAds, EFeature::Offer, FreeOffer(AdsType::ShopOfferWeekly, EOffer::Normal, Weekly)},
    {NotiType::ShopOfferMonthlyAds, EFeature::Offer, FreeOffer(AdsType::ShopOfferMonthly, EOffer::Normal, Monthly)},
    {NotiType::ShopOfferRuneDailyAds, EFeature::Rune, FreeOffer(AdsType::ShopRuneOfferDaily, EOffer::Rune, Daily)},
    {NotiType::ShopOfferRuneWeeklyAds, EFeature::Rune, FreeOffer(AdsType::ShopRuneOfferWeekly, EOffer::Rune, Weekly)},
    {NotiType::ShopOfferRuneMonthlyAds, EFeature::Rune,
     FreeOffer(AdsType::ShopRuneOfferMonthly, EOffer::Rune, Monthly)},
    {NotiType::EventDiceBundle, EFeature::None, EventOffer(&IAPController::CanShowNotiEventDiceBundle)},
    {NotiType::EventLotteryBundle, EFeature::None, EventOffer(&IAPController::CanShowNotiEventLotteryBundle)},
    {NotiType::EventSummerBundle, EFeature::None, EventOffer(&IAPController::CanShowNotiEventSummerBundle)},
    {NotiType::Event1_BundleFree, EFeature::None, EventOffer(&IAPController::CanShowNotiEventStarBundle)},
};

}  // namespace
