/*
 * Moves the player's daily ad ladder forward and fills chests along the way, all in the shop
 * record. Count first refreshes the day, then raises the counters and saves. The refresh must
 * clear before it sets out rewards: an empty reward list is what makes RandomTheRewards fill it
 * and stamp the day.
 */
#include "services/ads/mega_ads.h"

#include "config/ads/ads_type.h"
#include "config/ads/mega_ads_table.h"
#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"

namespace {

RecordSlot<ShopRoammingData>& Shop() { return PlayerData::Manager().ShopRoammingData; }

/// Until the day is stamped.
bool IsNewDay(MegaAdsUserData& ladder) {
  return Periods::BeginsDay("ad trail", ladder.lastRefreshTime, ladder.adsCount, ladder.currentMilestone,
                            ladder.megaAdsMilestone, ladder.megaChestCountToday, ladder.randomRewards);
}

void FillChest(MegaAdsUserData& ladder) {
  // Combined with what is still unclaimed, so an earlier chest's rewards are kept.
  BaseItemExtensions::CombineItems(ladder.unclaimedRewards,
                                   ConfigUtils::GetDatabase<MegaAdsConfig>()->GenerateMegaChestRewards());
  ladder.adsCount = 0;
  ++ladder.megaChestCountToday;
  ++ladder.megaChestStackToClaim;
}

}  // namespace

void MegaAds::Count(AdsType adsType, bool fromBefore) {
  MegaAdsUserData& ladder = Shop()->megaAdsUserData;
  ResetIfNewDay();
  RandomTheRewards();
  // Stops at the maximum until the next day, while adsCount starts again after each chest. With a
  // maximum of 10, the tenth ad takes both to 10 and the chest sets adsCount to 0; the eleventh
  // leaves them at 10 and 1.
  if (ladder.currentMilestone < MegaAdsConfig::MAX_ADS_PROGRESS) ++ladder.currentMilestone;
  ++ladder.adsCount;
  // Other ad types, and an ad from before, still count towards the chest.
  if (adsType == AdsType::MegaAds && !fromBefore) ++ladder.megaAdsMilestone;
  if (ladder.adsCount > 0 && ladder.adsCount % MegaAdsConfig::MAX_ADS_PROGRESS == 0) FillChest(ladder);
  Shop().Save();
}

int MegaAds::StepsToday() {
  MegaAdsUserData& ladder = Shop()->megaAdsUserData;
  // Reads a new day as 0 even before ResetIfNewDay has cleared the old count.
  return IsNewDay(ladder) ? 0 : ladder.megaAdsMilestone;
}

void MegaAds::ResetIfNewDay() {
  if (MegaAdsUserData& ladder = Shop()->megaAdsUserData; IsNewDay(ladder)) {
    ladder.megaChestCountToday = ladder.adsCount = ladder.currentMilestone = ladder.megaAdsMilestone = 0;
    ladder.randomRewards.clear();
    Shop().Save();
  }
  Debug::Log("ResetIfNewDay");
}

void MegaAds::RandomTheRewards() {
  MegaAdsUserData& ladder = Shop()->megaAdsUserData;
  if (!ladder.randomRewards.empty()) return;
  ladder.lastRefreshTime = TimeManager::Instance().Now();
  for (const MegaAdConfigItem& step : ConfigUtils::GetDatabase<MegaAdsConfig>()->megaAdItems) {
    // Cloned, so the player's record does not share reward objects with the config table.
    ladder.randomRewards.push_back(step.reward.GetBaseItem()->Clone());
  }
}
