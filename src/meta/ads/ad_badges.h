#pragma once

#include "app/game_data/game_data.h"
#include "meta/ads/ads_runtime.h"
#include "ui/framework/badges/ui_noti.h"

/// The rule of a badge for an ad that can be watched now.
inline auto HasAd(AdsType placement) {
  return [placement](const UINoti& badge) { return badge.Service<GameData>()->GetAdsRuntime(placement)->CanShowAds(); };
}
