#pragma once

#include <functional>

#include "config/ads/ads_type.h"
#include "ui/framework/utils/service_utils.h"

/// What the battle's windows ask of the ad placements and the shop, which lie in a higher layer. `GameData` fills
/// `Global<BattleUiServices>()`; in a scene without it ads have no limit.
struct BattleUiServices {
  /// Whether the placement has views left.
  std::function<bool(AdsType)> canShowAds = [](AdsType) { return true; };
  /// Counts a view without showing one.
  std::function<void(AdsType)> cooldownAds = [](AdsType) {};
  /// The seconds until the placement's count starts anew.
  std::function<int64_t(AdsType)> timeToAdsRefresh = [](AdsType) { return 0; };
  /// Calls back only for an ad that was watched, or that the player may skip.
  std::function<void(AdsType, std::function<void()>)> showAds = [](AdsType type, std::function<void()> complete) {
    Utils::ShowAds(type, std::move(complete));
  };
  /// How many rerolls of boons cost nothing in each run.
  std::function<int()> freeRerolls = [] { return 0; };
};
