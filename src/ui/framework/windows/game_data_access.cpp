#include "ui/framework/windows/game_data_access.h"

#include "ui/framework/ads/ads_placement.h"

void IGameData::ShowAds(AdsType adsType, std::function<void()> onComplete) {
  // Whoever answers this outlives every window, and so every ad.
  GetAdsRuntime(adsType)->ShowAds(std::move(onComplete), [this] { return HasSkipedAds(); });
}
