/*
 * Repairs the saved campaign, first its world selection on each call, then, once per save, a
 * position in or past the last offered world.
 */
#include "meta/game_data/campaign_repairs.h"

#include <algorithm>
#include <utility>

#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"

void RepairCampaign() {
  CampaignRoammingData& campaign = *PlayerData::Manager().CampaignRoammingData;
  campaign.FixData();
  const int offeredWorlds = GameSetup::Instance()->WorldUnlock;
  // With 5 worlds offered and 6 unlocked, a selected 7 becomes 6 here, and the clamp makes it 4.
  if (campaign.WorldSelected >= offeredWorlds) campaign.WorldSelected = campaign.WorldUnlock;
  campaign.WorldSelected = std::clamp(campaign.WorldSelected, 0, offeredWorlds - 1);
  if (std::exchange(campaign.isFixedPassMaxRoom170, true)) return;
  if (campaign.roomId > 0 && campaign.WorldUnlock >= offeredWorlds - 1) {
    std::erase(campaign.WorldUnlockShowUI, campaign.WorldUnlock);
    campaign.roomId = 0;
    campaign.WorldSelected = offeredWorlds - 1;
  }
}
