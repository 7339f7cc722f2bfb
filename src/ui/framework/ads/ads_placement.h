#pragma once

#include <functional>
#include <string>

#include "config/ads/ads_type.h"
#include "config/core/base_item.h"
#include "platform/core/object.h"
#include "ui/framework/buttons/buttons.h"

struct AdsConfigItem;
struct AdsUserData;

/// A place where the player can watch an ad for a reward, so many times in a period.
///
///     placement.SetSource("offer").AddRewards(items).ShowAds(onWatched, hasSkipAds);
class IAdsRuntime : public Object, public IAdsAvailability {
 public:
  using SkipAds = std::function<bool()>;

  virtual ::AdsType AdsType() const = 0;
  virtual AdsUserData& UserData() const = 0;
  /// Null when the table has no row for it. Then it shows no ads.
  virtual const AdsConfigItem* Config() const = 0;
  /// For analytics: what the caller set, or else the type's name.
  virtual std::string Source() const = 0;
  /// The table's, then the added ones.
  virtual ItemList GetRewards() const = 0;
  // The source and the added rewards hold for one request, however that ends.
  virtual IAdsRuntime& SetSource(std::string source) = 0;
  virtual IAdsRuntime& AddRewards(const ItemList& additionRewards) = 0;
  /// Counts a view, and saves.
  virtual void CooldownAds() = 0;
  /// Does not notice that the period has ended.
  virtual int GetLeftCount() const = 0;
  /// The views left, as the player reads them.
  virtual std::string GetLimit() = 0;
  virtual IAdsRuntime& SetSkipAds(SkipAds hasSkipAds) = 0;
  /// `onComplete` runs for an ad that was watched or may be skipped, before its rewards are granted.
  virtual void ShowAds(std::function<void()> onComplete, SkipAds hasSkipAds) = 0;
  virtual void ShowAdsComplete() = 0;
  virtual void ShowAdsFall() = 0;
  /// Does not save.
  virtual void Reset() = 0;

  int64_t TimeLimit() const override;
  int64_t TimeRemain() const override;
};
