#pragma once

#include <functional>
#include <string>

#include "domain/time/period_begun.h"
#include "platform/core/ref.h"
#include "ui/framework/ads/ads_placement.h"

class QuestManager;

/// The placement of one `AdsType`. It counts in the shop record, and needs the server's clock.
class AdsRuntime : public IAdsRuntime {
 public:
  AdsRuntime(::AdsType adsType, SkipAds hasSkipAds);
  void Inject(Scope& scope) override;

  ::AdsType AdsType() const override { return type; }
  AdsUserData& UserData() const override { return userData; }
  const AdsConfigItem* Config() const override { return config; }
  std::string Source() const override;
  ItemList GetRewards() const override;
  IAdsRuntime& SetSource(std::string newSource) override;
  IAdsRuntime& AddRewards(const ItemList& rewards) override;
  bool CanShowAds() override;
  void CooldownAds() override;
  int GetLeftCount() const override;
  std::string GetLimit() override;
  IAdsRuntime& SetSkipAds(SkipAds hasSkipAds) override;
  void ShowAds(std::function<void()> onComplete, SkipAds hasSkipAds) override;
  void ShowAdsComplete() override;
  void ShowAdsFall() override { EndRequest(); }
  void Reset() override;

 private:
  int Limit() const;
  void RefreshPeriod();
  void EndRequest();
  void EndDismissedRequest();

  ::AdsType type;
  AdsUserData& userData;
  const AdsConfigItem* config;
  ItemList additionRewards;
  std::function<void()> _onComplete;
  SkipAds _hasSkipAds;  // only kept: a request goes by the test that comes with it
  std::string source;
  bool isAwaitingAd = false;
  PeriodBegun period;  // in which the ad began
  Ref<QuestManager> _questManager;
};
