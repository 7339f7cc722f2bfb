/*
 * Decides when badges for the shop's ad offers, packs and bundles light up. The table joins a
 * badge type to a feature and a test. The tests read the player's records when they run and keep
 * nothing between calls.
 */
#include "config/ads/mega_ads_table.h"
#include "config/shop/offers.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "meta/ads/ad_badges.h"
#include "services/ads/mega_ads.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

ShopRoammingData& Shop() { return *PlayerData::Manager().ShopRoammingData; }
AnalyticsRoamingData& Statistics() { return *PlayerData::Manager().AnalyticsRoamingData; }

const BadgeRules kBadges{
    {NotiType::ShopRawAdsGem, EFeature::Shop, HasAd(AdsType::ShopGem)},
    {NotiType::ShopRawAdsCoin, EFeature::Shop, HasAd(AdsType::ShopCoin)},
    {NotiType::First_Purchase, EFeature::First_Purchase,
     [] { return Statistics().totalPurchase > 0 && !Shop().isClaimFirstPurchase; }},
    {NotiType::Starter_Pack, EFeature::Starter_Pack,
     [] {
       // None before the offers have chosen a set of packs.
       StarterPackRoammingData& packs = *PlayerData::Manager().StarterPackRoammingData;
       return packs.VersionSelectedPack >= 0 && packs.CanShowNoti();
     }},
    {NotiType::MegaAds, EFeature::None,
     [] {
       // Unclaimed rewards keep the badge lit after the ladder is done: with no step left and one
       // reward waiting, the first test fails but the second holds.
       return MegaAds::StepsToday() < MegaAdsConfig::LADDER_STEPS || !Shop().megaAdsUserData.unclaimedRewards.empty();
     }},
    {NotiType::Group_Bundle, EFeature::None,
     [](const UINoti& badge) {
       // An id of -1 must be ruled out before it is turned into a BundleCategory and looked up.
       return badge.id != -1 && Statistics().GetBundleCategoryStatistics(BundleCategory{badge.id}).isNew;
     }},
};

}  // namespace
