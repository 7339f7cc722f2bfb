#pragma once

#include <memory>
#include <string>

#include "platform/data/enum.h"

ENUM(AdErrorCode, Unexpected, NoAdToShow, ServerResponseFailed, NoInternet, CannotShowWhileOtherShowing,
     CannotLoadWhileOtherShowing, ReachPlacementCapLimit, ReachAdUnitDailyCapLimit)
ENUM(AdFormat, Unidentified, Banner, Interstitial, RewardedVideo, AppOpen)
/// The mediation platform that served an impression.
ENUM(AdPlatform, Unidentified, IronSource, Max, Admob)
ENUM(AppState, Background, Foreground)
ENUM(BannerPosition, Top, Bottom)
ENUM(BannerSize, Standard, Medium, Large, Smart)

/// The name under which an ad is shown, and which comes back with its events.
struct AdPlacement {
  std::string Location;
};

/// Null before the first show.
using AdPlacementPtr = std::shared_ptr<const AdPlacement>;

inline AdPlacementPtr MakeAdPlacement(std::string location) {
  return std::make_shared<AdPlacement>(std::move(location));
}

struct AdError {
  AdPlacementPtr Placement;
  AdErrorCode ErrorCode = AdErrorCode::Unexpected;
  std::string Message;
};

/// One paid view of an ad.
struct ImpressionData {
  std::string ToString() const;

  ::AdPlatform AdPlatform = AdPlatform::Unidentified;
  std::string AdNetwork;
  std::string AdUnit;
  ::AdFormat AdFormat = AdFormat::Unidentified;
  std::string AdPlacement;
  std::string Currency;
  double Revenue = 0;
};

struct RewardData {
  std::string RewardId;
  AdPlacementPtr AdPlacement;
};
