/*
 * Registers gallery entries that open the world selection and the new-world popup in several
 * states. The helpers build the arguments for an entry, and Veteran also changes the player's
 * campaign record before its screen reads it.
 */
#include "combat/boons/boon.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "foundation/datalab/data_lab.h"
#include "meta/worlds/map_unlock_data.h"
#include "platform/text/format.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/utils/text_utils.h"

namespace {

Args NewWorld(int world, int boons) {
  MapUnlockData data{world, Sprite::Get(Format("MapUnlock/World_{0}", world)), Utils::GetWorldName(world)};
  data.boonUnlocked = DataLab::GetAll<Boon>();
  // Cuts the list to the wanted length; were there fewer boons, it would be padded with default
  // entries.
  data.boonUnlocked.resize(boons);
  return {data};
}

Args Veteran() {
  CampaignRoammingData& campaign = *PlayerData::Manager().CampaignRoammingData;
  campaign.WorldUnlock = 1;
  campaign.roomId = 12;
  // World 0 has all three goals claimed, while world 1 keeps two open, measured against room 12.
  // The result scrolls to world 1.
  campaign.GetWorldReward(0).Reward = {0, 1, 2};
  campaign.GetWorldReward(1).Reward = {0};
  return {1};
}

}  // namespace

GALLERY(Worlds) {
  AddOverMenu(gallery, "ScreenSelectMap", "ScreenSelectMap");
  AddOverMenu(gallery, "PopupNewMap", "PopupNewMap", [] { return NewWorld(1, 4); });
  AddOverMenu(gallery, "PopupNewMap_many", "PopupNewMap", [] { return NewWorld(2, 12); });
  AddOverMenu(gallery, "ScreenSelectMap_veteran", "ScreenSelectMap", Veteran);
  AddOverMenu(gallery, "ScreenSelectMap_end", "ScreenSelectMap", [] { return Args{11}; }, "drag Worlds -600 0");
}
