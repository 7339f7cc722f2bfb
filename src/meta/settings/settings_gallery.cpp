/*
 * Registers gallery entries for the settings popups, some in their plain state and some after a
 * tap or with prepared player data.
 */
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/time/time_manager.h"
#include "ui/framework/menu_gallery.h"

GALLERY(Settings) {
  for (const char* key : {"PopupMenuSettings", "PopupSetting", "PopupRedemCode", "PopupEditController"}) {
    AddOverMenu(gallery, key, key);
  }
  AddOverMenu(gallery, "PopupMenuSettings_quality", "PopupMenuSettings", {}, "tap Quality");
  AddOverMenu(gallery, "PopupMenuSettings_language", "PopupMenuSettings", {}, "tap Language");
  AddOverMenu(gallery, "PopupSetting_linked", "PopupSetting", [] {
    // Writes to the player's account record itself, before the empty arguments are returned for
    // the popup.
    PlayerData::Manager().AccountRoamingData->linkedGooglePlayGames = true;
    PlayerData::Manager().AccountRoamingData->lastLoadUserData = TimeManager::Instance().Now();
    return Args();
  });
}
