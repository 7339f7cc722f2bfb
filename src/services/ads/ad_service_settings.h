#pragma once

#include <string>
#include <vector>

#include "foundation/settings/service_settings.h"
#include "platform/data/fields.h"
#include "services/ads/ad_types.h"

/// The keys and unit ids of the ad networks. The game reads the four `androidMaxApplovin` texts on every platform, and
/// has no placement for a format whose unit id is empty.
class AdServiceSettings : public ServiceSettingsSingleton<AdServiceSettings> {
 public:
  std::string PackageName() const override { return "Ads"; }

  std::string androidIronSourceAppId;
  std::string androidMaxApplovinAppKey;
  std::string androidMaxApplovinBannerUnitId;
  std::string androidMaxApplovinInterstitialUnitId;
  std::string androidMaxApplovinRewardedVideoUnitId;
  std::string iOSIronSourceAppId;
  std::string iOSMaxApplovinAppKey;
  std::string iOSMaxApplovinBannerUnitId;
  std::string iOSMaxApplovinInterstitialUnitId;
  std::string iOSMaxApplovinRewardedVideoUnitId;
  std::string androidAdmobAppOpenUnitId;
  std::string iOSAdmobAppOpenUnitId;
  BannerSize bannerSize = BannerSize::Standard;
  BannerPosition bannerPosition = BannerPosition::Bottom;
  int baseRetryDelay = 1;          // seconds
  int maxRetryAttemptRequest = 3;  // the highest power of that delay
  std::vector<std::string> placements;
  FIELDS(AdServiceSettings, androidIronSourceAppId, androidMaxApplovinAppKey, androidMaxApplovinBannerUnitId,
         androidMaxApplovinInterstitialUnitId, androidMaxApplovinRewardedVideoUnitId, iOSIronSourceAppId,
         iOSMaxApplovinAppKey, iOSMaxApplovinBannerUnitId, iOSMaxApplovinInterstitialUnitId,
         iOSMaxApplovinRewardedVideoUnitId, androidAdmobAppOpenUnitId, iOSAdmobAppOpenUnitId, bannerSize,
         bannerPosition, baseRetryDelay, maxRetryAttemptRequest, placements)
};
