/*
 * Sets the rules by which two kinds of badge light up: one for a claimable chest in any playable
 * world, the other for the single chest that its id names.
 */
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

bool HasChest() {
  // The call needs both variables, but only its return value counts here.
  int world = 0;
  bool allClaimed = false;
  return PlayerData::Manager().CampaignRoammingData->CanClaimAnyRewawrd(GameSetup::Instance()->WorldUnlock, world,
                                                                        allClaimed);
}

const BadgeRules kBadges{
    {NotiType::SelectMapAll, EFeature::None, HasChest},
    // Its id is the world x 10 + the chest.
    {NotiType::SelectMap, EFeature::None,
     [](const UINoti& badge) {
       // Id 21 asks about chest 1 of world 2.
       return PlayerData::Manager().CampaignRoammingData->CanClaimReward(badge.id / 10, badge.id % 10);
     }},
};

}  // namespace
