#pragma once

#include <functional>
#include <limits>
#include <memory>

#include "config/ads/ads_type.h"
#include "domain/time/period_begun.h"
#include "foundation/helpers/singleton.h"
#include "platform/data/fields.h"
#include "services/ads/ad_types.h"

class IAdService;

/// The game's one door to ads. It shows rewarded videos, reports what they earn and counts them for the mega chest.
class AdManager : public Singleton<AdManager> {
 public:
  using OnAdsComplete = std::function<void(bool watched, AdsType adsType)>;

  void OnCreate() override;

  /// Starts the ad service, unless that has been done.
  void Init();
  /// Answers true when the reward is earned, and false when no video can be shown, which may be at once. A video that
  /// the player cuts short never answers. The answer may outlive the caller: capture a `Ref`.
  void ShowRewardedVideo(AdsType adsType, OnAdsComplete onComplete = {});
  /// For an ad that the player was allowed to skip.
  void HandleMegaAd(AdsType adsType);

  /// The service has finished starting.
  bool IsInit = false;

 private:
  Task<> StartService();
  void Answer(bool watched, AdsType adsType);
  void RewardVideo_OnRewarded(const AdPlacementPtr& placement);
  void RewardVideo_OnShowFailed() { Answer(false, _adsType); }
  void RewardVideo_OnImpressionSuccess(const ImpressionData& impression);

  OnAdsComplete _onAdsComplete;
  AdsType _adsType{};
  PeriodBegun day{std::numeric_limits<int64_t>::max()};  // of that ad
  std::shared_ptr<IAdService> _adServices;
  FIELDS(AdManager)
};
