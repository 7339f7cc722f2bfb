/*
 * Ties the gacha badges to a feature and to the condition that lights them. A condition asks for
 * an ad, for enough keys, or for a wishlist reward that is waiting. The key conditions are
 * lambdas, so the balance is read when a badge is evaluated and not while the static table is
 * built.
 */
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "meta/ads/ad_badges.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "meta/game_data/game_data.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

// The ids of ItemType::GachaKey in the currency record, so a changed value would read the balance
// of another key.
enum Key { kEquipment = 0, kSilver = 1, kBanner = 2, kHero = 3, kHeroBanner = 4, kRune = 7 };

// Captures by value, since the lambda outlives the call. The threshold is inclusive: 10 keys
// satisfy both Keys(kHero, 1) and Keys(kHero, 10).
auto Keys(Key id, int count) {
  return
      [=] { return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::GachaKey, id) >= count; };
}

// The permanent and the limited banner take the same key, so one balance drives the badges of
// both.
const BadgeRules kBadges{
    {NotiType::GachaEquipmentNormalAds, EFeature::Equipment_Gacha, HasAd(AdsType::GachaEquipmentNormal)},
    {NotiType::GachaEquipmentNormalKey1, EFeature::Equipment_Gacha, Keys(kEquipment, 1)},
    {NotiType::GachaEquipmentNormalKey10, EFeature::Equipment_Gacha, Keys(kEquipment, 10)},
    {NotiType::GachaEquipmentSilverAds, EFeature::Equipment_Gacha, HasAd(AdsType::GachaEquipmentSilver)},
    {NotiType::GachaEquipmentSilverKey1, EFeature::Equipment_Gacha, Keys(kSilver, 1)},
    {NotiType::GachaEquipmentBannerSKey1, EFeature::Equipment_Gacha, Keys(kBanner, 1)},
    {NotiType::GachaEquipmentBannerSKey10, EFeature::Equipment_Gacha, Keys(kBanner, 10)},
    {NotiType::GachaEquipmentBannerLimitedKey1, EFeature::Equipment_Gacha, Keys(kBanner, 1)},
    {NotiType::GachaEquipmentBannerLimitedKey10, EFeature::Equipment_Gacha, Keys(kBanner, 10)},
    {NotiType::GachaHeroNormalAds, EFeature::Hero_Gacha, HasAd(AdsType::GachaHeroNormal)},
    {NotiType::GachaHeroNormalKey1, EFeature::Hero_Gacha, Keys(kHero, 1)},
    {NotiType::GachaHeroNormalKey10, EFeature::Hero_Gacha, Keys(kHero, 10)},
    {NotiType::GachaHeroBannerKey1, EFeature::Hero_Gacha, Keys(kHeroBanner, 1)},
    {NotiType::GachaHeroBannerKey10, EFeature::Hero_Gacha, Keys(kHeroBanner, 10)},
    {NotiType::Gacha_Rune_Normal_Key_1, EFeature::Rune, Keys(kRune, 1)},
    {NotiType::Gacha_Rune_Normal_Key_5, EFeature::Rune, Keys(kRune, 5)},
    {NotiType::Gacha_Wishlist, EFeature::None,
     [](const UINoti& badge) { return badge.Service<GameData>()->gachaFactory->CanShowNotiWishlist(); }},
};

}  // namespace
