/*
 * Lets code call an ad format without checking that it exists. Each placement is a shared object
 * reached through Instance, and its events are raised inside the call, before it returns.
 */
#pragma once

#include "platform/core/global.h"
#include "services/ads/ad_placements.h"

// These stand in for a format that has no real placement. They are never ready, and a show ends at once.

class NullBannerAdapter : public Object, public IBannerAdapter {
 public:
  static NullBannerAdapter& Instance() { return Global<NullBannerAdapter>(); }

  void Load() override {}
  void Show() override {}
  void Hide() override {}
  void Destroy() override {}
};

class NullInterstitialAdapter : public Object, public IInterstitialAdapter {
 public:
  static NullInterstitialAdapter& Instance() { return Global<NullInterstitialAdapter>(); }

  bool IsReady() const override { return false; }
  // Raises neither success nor failure, so a request strategy hears nothing from it.
  void Load() override {}
  // OnClosed comes without OnShowSucceeded, so code that waits for the ad to end can go on.
  void Show(AdPlacementPtr) override { OnClosed(); }
};

class NullRewardVideoAdapter : public Object, public IRewardVideoAdapter {
 public:
  static NullRewardVideoAdapter& Instance() { return Global<NullRewardVideoAdapter>(); }

  bool IsReady() const override { return false; }
  void Load() override {}
  // Grants the reward with the caller's placement, and raises no OnVideoClosed. AdManager asks
  // IsReady first, so it does not get this far.
  void Show(AdPlacementPtr placement) override { OnRewarded(placement); }
};

class NullAppOpenAdapter : public Object, public IAppOpenAdapter {
 public:
  static NullAppOpenAdapter& Instance() { return Global<NullAppOpenAdapter>(); }

  bool IsReady() const override { return false; }
  // Reports success although IsReady stays false.
  void Load() override { OnLoadSucceeded(); }
  void Show() override { OnClosed(); }
};

class NullAdAdapter : public IAdAdapter {
 public:
  // The callback runs before Initialize returns, so the caller must have its state ready.
  void Initialize(std::function<void(bool)> onComplete) override {
    if (onComplete) onComplete(true);
  }
};
