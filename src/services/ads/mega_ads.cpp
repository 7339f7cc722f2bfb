#include "services/ads/mega_ads.h"

#include "config/ads/ads_type.h"
#include "config/ads/mega_ads_table.h"
#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"

namespace {

RecordSlot<ShopRoammingData>& Shop() { return PlayerData::Manager().ShopRoammingData; }

bool IsOfToday(const MegaAdsUserData& ladder) {
  return ladder.lastRefreshTime.Date() >= TimeManager::Instance().Now().Date();
}

void FillChest(MegaAdsUserData& ladder) {
  ItemList items = ladder.unclaimedRewards;
  std::ranges::copy(ConfigUtils::GetDatabase<MegaAdsConfig>()->GenerateMegaChestRewards(), std::back_inserter(items));
  ladder.unclaimedRewards = Utils::MergeRewards(items);
  ladder.adsCount = 0;
  ++ladder.megaChestCountToday;
  ++ladder.megaChestStackToClaim;
}

}  // namespace

void MegaAds::Count(AdsType adsType, bool fromBefore) {
  MegaAdsUserData& ladder = Shop()->megaAdsUserData;
  if (!IsOfToday(ladder)) {
    ResetIfNewDay();
    RandomTheRewards();
  }
  if (ladder.currentMilestone < MegaAdsConfig::MAX_ADS_PROGRESS) ++ladder.currentMilestone;
  ++ladder.adsCount;
  if (adsType == AdsType::MegaAds && !fromBefore) ++ladder.megaAdsMilestone;
  if (ladder.adsCount > 0 && ladder.adsCount % MegaAdsConfig::MAX_ADS_PROGRESS == 0) FillChest(ladder);
  Shop().Save();
}

int MegaAds::StepsToday() {
  const MegaAdsUserData& ladder = Shop()->megaAdsUserData;
  return IsOfToday(ladder) ? ladder.megaAdsMilestone : 0;
}

void MegaAds::ResetIfNewDay() {
  if (MegaAdsUserData& ladder = Shop()->megaAdsUserData; !IsOfToday(ladder)) {
    ladder.megaChestCountToday = ladder.adsCount = ladder.currentMilestone = ladder.megaAdsMilestone = 0;
    ladder.randomRewards.clear();
    ladder.lastRefreshTime = TimeManager::Instance().Now();
    Shop().Save();
  }
  Debug::Log("ResetIfNewDay");
}

void MegaAds::RandomTheRewards() {
  MegaAdsUserData& ladder = Shop()->megaAdsUserData;
  // A save of today can lack the list.
  if (IsOfToday(ladder) && !ladder.randomRewards.empty()) return;
  ladder.lastRefreshTime = TimeManager::Instance().Now();
  for (const MegaAdConfigItem& step : ConfigUtils::GetDatabase<MegaAdsConfig>()->megaAdItems) {
    ladder.randomRewards.push_back(step.reward.GetBaseItem()->Clone());
  }
}
