#pragma once

#include <memory>

class IAdsRuntime;
enum class AdsType;

/// Where windows find the ad placements. `GameData` is it, and its scope registers it under this type too.
class IAdPlacements {
 public:
  virtual ~IAdPlacements() = default;

  /// Null before the game is set up, which also replaces them all.
  virtual std::shared_ptr<IAdsRuntime> GetAdsRuntime(AdsType adsType) const = 0;
  /// Whether the player has bought their way out of ads, for good or for a time that has not run out.
  virtual bool HasSkipedAds() = 0;
};
