/*
 * Starts each format on its shared null placement, so a format that is not set can still be
 * called.
 */
#include "services/ads/ad_placements.h"

#include "services/ads/null_placements.h"

IAdAdapter::IAdAdapter()
    : Banner(NullBannerAdapter::Instance()),
      Interstitial(NullInterstitialAdapter::Instance()),
      RewardVideo(NullRewardVideoAdapter::Instance()),
      AppOpen(NullAppOpenAdapter::Instance()) {}
