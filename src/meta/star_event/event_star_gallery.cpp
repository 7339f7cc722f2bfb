/*
 * Registers the star event's windows with the gallery, each opened on a player who has the feature
 * unlocked, some stardust and tokens, and one milestone claimed. An event must be running in the
 * gallery's data, since the setup works on it directly.
 */
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "meta/game_data/game_data.h"
#include "meta/star_event/event_star_controller.h"
#include "ui/framework/menu_gallery.h"

GALLERY(EventStar) {
  const auto inSeason = [] {
    const PlayerData& player = PlayerData::Manager();
    // Unlocked before Initialize, so that the game data is set up with the feature already open.
    player.FeatureUnlockRoamingData->UnlockFeature(EFeature::EventStar);
    GameData::Instance()->Initialize(true);
    const auto event = GameData::Instance()->EventStar->IsInEvent();
    player.CurrencyRoammingData->SetCurrency(ItemType::EventStarShard, 64, event->ID());
    player.CurrencyRoammingData->SetCurrency(ItemType::EventStarToken, 40, event->ID());
    // Claimed without a popup, so that nothing covers the window under view.
    event->MainQuest.MainQuests.front()->Claim(false);
    return Args{EventStarDataSource{event}};
  };
  for (const char* key : {"ScreenEventStar", "PopupEventStarTask", "PopupEventStarExchangeShop", "PopupEventStarPack",
                          "PopupOpenEventStar"}) {
    AddOverMenu(gallery, key, key, inSeason);
  }
  AddOverMenu(gallery, "PopupEventStarTask_stardust", "PopupEventStarTask", inSeason, "tap Tabs/2 \n wait 1");
  AddOverMenu(gallery, "PopupEventStarExchangeShop_locked", "PopupEventStarExchangeShop", inSeason,
              "tap Tabs/2 \n wait 1");
  // Takes the free pack, leaves the reward popup and scrolls to the end, where packs that cannot
  // be bought are sorted.
  AddOverMenu(
      gallery, "PopupEventStarPack_sold", "PopupEventStarPack", inSeason,
      "wait 1 \n tap Free \n wait-for PopupRewardItem \n wait 2 \n back \n wait 1 \n drag Scroller 0 2000 \n wait 1");
}
