#pragma once

#include <memory>
#include <vector>

#include "platform/core/task.h"
#include "services/ads/ad_placements.h"

/// The ads of the game, as placements that keep themselves filled.
class IAdService {
 public:
  virtual ~IAdService() = default;

  /// Makes the placements at once, and ends when the back end has started. Call it once.
  virtual Task<> Start() = 0;
  virtual void SetPause(bool pause) = 0;

  bool Initialized = false;
  /// Empty for a format that is not set up.
  Ref<IBannerAdapter> Banner;
  Ref<IInterstitialAdapter> Interstitial;
  Ref<IRewardVideoAdapter> RewardVideo;
  Ref<IAppOpenAdapter> AppOpen;
};

/// Puts together what `AdServiceSettings` asks for, around one shared wait between failed loads.
class AdService : public Object, public IAdService {
 public:
  static constexpr int Priority = 0;

  Task<> Start() override;
  void SetPause(bool pause) override;

 private:
  template <class Part, class... Arguments>
  Ref<Part> Make(Arguments&&... arguments);
  Task<> OnVideoAdsRewardClosed();

  Ref<IAdAdapter> _adAdapter;
  std::vector<std::shared_ptr<Object>> parts;
};
