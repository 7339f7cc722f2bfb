/*
 * Wraps an ad placement and hands every call declared here on to it, so that a subclass overrides
 * only what it changes. The calls marked final are the same for all decorators. An AdsRuntime
 * underneath calls its own ShowAdsComplete, GetRewards and CooldownAds when its ad ends, so
 * overrides of these are not reached that way.
 */
#pragma once

#include "ui/framework/ads/ads_placement.h"

/// The base of what adds something to an ad placement. It passes everything on, and chained calls stay on it.
class AdsRuntimeDecorator : public IAdsRuntime {
 public:
  ::AdsType AdsType() const final { return _source->AdsType(); }
  AdsUserData& UserData() const final { return _source->UserData(); }
  const AdsConfigItem* Config() const final { return _source->Config(); }
  std::string Source() const final { return _source->Source(); }
  void ShowAdsFall() final { _source->ShowAdsFall(); }
  void Reset() final { _source->Reset(); }

  ItemList GetRewards() const override { return _source->GetRewards(); }
  bool CanShowAds() override { return _source->CanShowAds(); }
  void CooldownAds() override { _source->CooldownAds(); }
  int GetLeftCount() const override { return _source->GetLeftCount(); }
  std::string GetLimit() override { return _source->GetLimit(); }
  void ShowAdsComplete() override { _source->ShowAdsComplete(); }
  void ShowAds(std::function<void()> onComplete, SkipAds hasSkipAds) override {
    _source->ShowAds(std::move(onComplete), std::move(hasSkipAds));
  }
  IAdsRuntime& SetSource(std::string source) override {
    _source->SetSource(std::move(source));
    // Returning the inner placement's result would let the rest of a chain, such as a closing
    // ShowAds, slip past the subclass's overrides.
    return *this;
  }
  IAdsRuntime& AddRewards(const ItemList& additionRewards) override {
    _source->AddRewards(additionRewards);
    return *this;
  }
  IAdsRuntime& SetSkipAds(SkipAds hasSkipAds) override {
    _source->SetSkipAds(std::move(hasSkipAds));
    return *this;
  }

 protected:
  // The source must not be null, as each call goes through it untested.
  explicit AdsRuntimeDecorator(std::shared_ptr<IAdsRuntime> source) : _source(std::move(source)) {}

  std::shared_ptr<IAdsRuntime> _source;
};
