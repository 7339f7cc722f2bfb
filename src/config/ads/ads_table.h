#pragma once

#include <cstdint>
#include <vector>

#include "config/ads/ads_type.h"
#include "config/core/base_item_config.h"
#include "config/core/table.h"

/// What one place pays for an ad, and how often.
struct AdsConfigItem {
  AdsType adsType = AdsType::ShopGem;
  std::vector<BaseItemConfig> rewards;
  int limit = 0;  // views in one window
  /// The window in seconds from its first view. 86400, 604800 and 2592000 mean the rest of the day, week and month.
  int64_t timeLimit = 0;
  FIELDS(AdsConfigItem, adsType, rewards, limit, timeLimit)
};

/// The places that offer a rewarded ad.
class AdsScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override { places.Build(ads, &AdsConfigItem::adsType); }
  const AdsConfigItem* GetAds(AdsType type) const { return places.Find(type); }
  void CheckRules(TableRules& rules) const override;

  std::vector<AdsConfigItem> ads;
  FIELDS(AdsScriptableObject, ads)

 private:
  RowIndex<AdsType, AdsConfigItem> places{Duplicates::Reject};
};
