// The windows that the main menu opens, in `playtest --gallery`.

#include "combat/boons/boon.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/time/time_manager.h"
#include "foundation/datalab/data_lab.h"
#include "meta/account/popup_account_level_up_data.h"
#include "meta/worlds/map_unlock_data.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/text_utils.h"

namespace {

/// `script` plays on once the window is open.
void AddOverMenu(Gallery& gallery, std::string name, std::string key, std::function<Args()> sample = {},
                 std::string script = {}) {
  // The lambda copies key, sample and script, since it runs when a playtest plays the entry, after
  // this function has returned.
  Gallery::Entry& entry = gallery.Add(std::move(name), [=](Playtest& playtest) {
    playtest.RunScript("wait-for MainMenu \n wait-gone TapToPlay");
    // The sample is built only now, with the menu already up, so whatever it writes to the
    // player's records is in place before the window opens. Open is not awaited; waiting for the
    // same key does that job, and the script must not start sooner.
    ScreenNavigator::Instance()->Open(key, sample ? sample() : Args()).Forget();
    playtest.WaitFor(key);
    playtest.RunScript(script);
  });
  entry.scene = "QuickMenu";
}

// NewWorld(2, 12) uses the sprite MapUnlock/World_2 and the first 12 boons that DataLab returns.
// With fewer than that, resize would pad the list with empty entries, so keep the count within the
// boons that exist.
Args NewWorld(int world, int boons) {
  MapUnlockData data{world, Sprite::Get(Format("MapUnlock/World_{0}", world)), Utils::GetWorldName(world)};
  data.boonUnlocked = DataLab::GetAll<Boon>();
  data.boonUnlocked.resize(boons);
  return {data};
}

// Writes to the live campaign record through a reference, not to a copy. World 0 gets three reward
// entries and world 1 gets one; the screen's argument, 1, matches WorldUnlock.
Args Veteran() {
  CampaignRoammingData& campaign = *PlayerData::Manager().CampaignRoammingData;
  campaign.WorldUnlock = 1;
  campaign.roomId = 12;
  campaign.GetWorldReward(0).Reward = {0, 1, 2};
  campaign.GetWorldReward(1).Reward = {0};
  return {1};
}

}  // namespace

GALLERY(MenuWindows) {
  for (const char* key : {"PopupMenuSettings", "PopupSetting", "PopupRedemCode", "PopupEditController",
                          "PopupAccountInfo", "PopupChangeNickname", "PopupCommunity", "ScreenSelectMap"}) {
    AddOverMenu(gallery, key, key);
  }
  AddOverMenu(gallery, "PopupMenuSettings_quality", "PopupMenuSettings", {}, "tap Quality");
  AddOverMenu(gallery, "PopupMenuSettings_language", "PopupMenuSettings", {}, "tap Language");
  AddOverMenu(gallery, "PopupSetting_linked", "PopupSetting", [] {
    PlayerData::Manager().AccountRoamingData->linkedGooglePlayGames = true;
    PlayerData::Manager().AccountRoamingData->lastLoadUserData = TimeManager::Instance().Now();
    return Args();
  });
  AddOverMenu(gallery, "PopupAccountLevelUp", "PopupAccountLevelUp", [] {
    return Args{PopupAccountLevelUpData{{3, 4}, {}, {MakeItem(ItemType::Gem, 30), MakeItem(ItemType::Energy, 10)}}};
  });
  AddOverMenu(gallery, "PopupNewMap", "PopupNewMap", [] { return NewWorld(1, 4); });
  AddOverMenu(gallery, "PopupNewMap_many", "PopupNewMap", [] { return NewWorld(2, 12); });
  AddOverMenu(gallery, "ScreenSelectMap_veteran", "ScreenSelectMap", Veteran);
  // Passes 2 where Veteran passes 1, and leaves the campaign record as it is.
  AddOverMenu(gallery, "ScreenSelectMap_end", "ScreenSelectMap", [] { return Args{2}; }, "drag Worlds -600 0");
}
