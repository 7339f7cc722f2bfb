#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/data/enum.h"

/// A place in the game that offers a rewarded ad.
ENUM(AdsType, ShopGem, ShopCoin, BoonLucky, MasteryBoot, ShopEnergy, Revive, WeeklyEvent, ShopOfferDaily,
     DailyBattlePassReroll, DailyLogin, GachaEquipmentNormal, GachaEquipmentSilver, GachaHeroNormal, MegaAds,
     ShopOfferWeekly, ShopOfferMonthly, IdleChest, ShopRuneOfferDaily, ShopRuneOfferWeekly, ShopRuneOfferMonthly,
     ContinuousBundle, EventDiceBundle, BossRaidKey, GoldMine, EventStar, EventSurvival)

/// The id of an item that skips ads.
ENUM(SkipAdsType, Forever, Time)

/// The names by which ad networks and analytics know the places.
namespace AdsTypeExtensions::Names {

inline std::string Get(AdsType type) { return EnumName(type); }
inline std::optional<AdsType> Find(std::string_view name) { return ParseEnum<AdsType>(name); }

}  // namespace AdsTypeExtensions::Names
