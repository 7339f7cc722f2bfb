/*
 * Opens the menu's features for playtests and adds gallery pictures of the main menu with its
 * offers and passes. The command edits the unlock rules and the player's records, holds back
 * popups that would cover the menu, and then tells the menu to refresh. The gallery builds on it:
 * its entries run the command, dismiss the event popups that follow, and only then go on to their
 * own page.
 */
#include "bots/commands/menu_command.h"
#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/bus.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "platform/text/format.h"
#include "ui/framework/menu_gallery.h"

MENU_COMMAND(OpenFeatures, "open-features", "opens every feature, also those that are switched off") {
  // Taken by reference, so the change reaches the cached rules themselves; a copy would leave the
  // features switched off.
  for (FeatureRequirementUnlock& rule :
       ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->CacheFeatureUnlocks) {
    rule.is_active = true;
    PlayerData::Manager().FeatureUnlockRoamingData->UnlockFeature(rule.feature);
  }
  // Or these would come up by themselves.
  PlayerData::Manager().SevenDayRoammingData->showedPopupMainMenu = true;
  // Moves the next showing to the end of the day, which keeps this offer away for the rest of it.
  PlayerData::Manager().StarterPackRoammingData->NextTimeShow = TimeManager::Instance().EndTimeOfDaySeconds();
  PlayerData::Manager().ShopRoammingData->nextTimeFirstPurchaseShow = TimeManager::Instance().EndTimeOfDaySeconds();
  PlayerData::Manager().DailyLoginRoammingData->timeShowPopupInMainMenu = TimeManager::Instance().EndTimeOfDaySeconds();
  // Published last, so that the menu refreshes with the rules and records already changed.
  Bus::Publish(OnRefreshMainMenu{});
}

GALLERY(MenuEntries) {
  const auto add = [&](const char* name, const char* button) {
    AddInMenu(gallery, name, [=](Playtest& playtest) {
      playtest.RunScript("open-features");
      // The popups are closed in this order, and each has to be gone before the next is awaited.
      for (const char* event : {"PopupOpenEventDice", "PopupOpenEventGoldMineX2", "PopupOpenEventStar"}) {
        playtest.RunScript(Format("wait-for {0} \n back \n wait-gone {0}", event));
      }
      // An offer may follow them.
      playtest.RunScript(*button ? Format("visit {0} \n wait-for {1}", button, name) : "wait 1 \n go-home");
    });
  };
  // An empty button means the main menu itself: the script waits a moment and goes home instead of
  // visiting a page.
  add("MainMenu_all", "");
  // The name serves twice, as the picture's name and as the popup to wait for after the button is
  // visited, so it has to match the popup's own.
  add("PopupMenuOffers", "OffersButton");
  add("PopupMenuPasses", "PassesButton");
}
