#pragma once

#include <functional>

#include "platform/core/event.h"
#include "services/ads/ad_types.h"

/// What the placements of all formats share. A placement holds one ad at a time, and tells of failures only by events.
class IAdLoader {
 public:
  virtual ~IAdLoader() = default;

  virtual void Load() = 0;

  Event<AdError> OnLoadFailed;
  Event<ImpressionData> OnImpressionSuccess;
};

class IBannerAdapter : public IAdLoader {
 public:
  virtual void Show() = 0;
  virtual void Hide() = 0;
  virtual void Destroy() = 0;

  Event<AdPlacementPtr> OnLoadSucceeded;
};

/// An ad that fills the screen, and is used up by being shown.
class IFullScreenAd : public IAdLoader {
 public:
  virtual bool IsReady() const = 0;

  Event<> OnLoadSucceeded;
  Event<AdError> OnShowFailed;
};

/// One of those that earns the player nothing.
class IUnrewardedAd : public IFullScreenAd {
 public:
  Event<AdPlacementPtr> OnShowSucceeded;
  Event<AdPlacementPtr> OnClicked;
  Event<> OnClosed;
};

class IInterstitialAdapter : public IUnrewardedAd {
 public:
  virtual void Show(AdPlacementPtr placement) = 0;
};

class IAppOpenAdapter : public IUnrewardedAd {
 public:
  virtual void Show() = 0;

  Event<AppState> OnAppStateChanged;
};

class IRewardVideoAdapter : public IFullScreenAd {
 public:
  virtual void Show(AdPlacementPtr placement) = 0;

  Event<> OnVideoOpened;
  Event<> OnVideoClicked;
  Event<> OnVideoClosed;  // rewarded or not
  Event<AdPlacementPtr> OnRewarded;
};

/// One mediation back end, with a placement of each format. Until it is given others, those are the null placements.
class IAdAdapter {
 public:
  IAdAdapter();
  virtual ~IAdAdapter() = default;

  /// `onComplete`, if given, hears whether the back end is ready.
  virtual void Initialize(std::function<void(bool)> onComplete) = 0;
  virtual void SetPause(bool pause) {}

  void SetBanner(Ref<IBannerAdapter> placement) { Banner = std::move(placement); }
  void SetInterstitial(Ref<IInterstitialAdapter> placement) { Interstitial = std::move(placement); }
  void SetRewardVideo(Ref<IRewardVideoAdapter> placement) { RewardVideo = std::move(placement); }
  void SetAppOpen(Ref<IAppOpenAdapter> placement) { AppOpen = std::move(placement); }

  Ref<IBannerAdapter> Banner;
  Ref<IInterstitialAdapter> Interstitial;
  Ref<IRewardVideoAdapter> RewardVideo;
  Ref<IAppOpenAdapter> AppOpen;
};
