#pragma once

#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/windows/game_data_access.h"

/// The rule of a badge for an ad that can be watched now.
inline auto HasAd(AdsType placement) {
  return
      [placement](const UINoti& badge) { return badge.Service<IGameData>()->GetAdsRuntime(placement)->CanShowAds(); };
}
