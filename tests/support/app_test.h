#pragma once

#include "app/start_game.h"
#include "backend/backend_rules.h"
#include "config/enums/feature.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/event_star_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "platform/assets/assets.h"
#include "support/playtest_test.h"
#include "ui/framework/navigation/screen_navigator.h"

/// Plays the whole game, from its boot.
class AppTest : public PlaytestTest {
 protected:
  /// Boots past the tutorial. `prepare` sets up the save or the world before the boot's first step. The player knows
  /// the shop's offers and the star event, so that none pops up over the menu.
  void BootToMenu(std::function<void()> prepare = [] {}) {
    Start(StartGame, {.scene = "QuickMenu"});
    IntroduceOffers();
    prepare();
    Play("wait-for MainMenu \n wait-gone TapToPlay");
  }

  static void IntroduceOffers() {
    Player().StarterPackRoammingData->NextTimeShow = 4'000'000'000;
    Player().ShopRoammingData->nextTimeFirstPurchaseShow = 4'000'000'000;
    for (const auto& offer : Assets::Load<ShopScriptableObject>("Data-ShopScriptableObject-Shop-Gem.asset")->bundle) {
      if (offer.availableCondition.conditionType != TriggerBundleType::AccountLevel) continue;
      Player().ShopRoammingData->GetBundleUserData(offer.productId).isFirstShowPopup = true;
    }
    const BackendRules rules = BackendRules::Load();
    const int rush = rules.goldMine.Around(rules.calendarStart, TimeManager::Instance().Now()).front().SeasonId;
    *Player().EventGoldMineX2RoammingData = {.seasonId = rush, .showedPopupMainMenu = true};
    EventStarRoammingData& stars = *Player().EventStarRoammingData;
    stars.timeRefreshDay = TimeManager::Instance().EndTimeOfDaySeconds();
    for (const EventStarType kind : EnumValues<EventStarType>()) stars.OpenEvent(kind);
    for (const int trail : {0, 1, 2}) {
      Player().ContinuousBundleRoammingData->GetContinuousBundle(trail).ShowedInMainMenu = 1000;
    }
  }

  /// For a test of just that. The starter packs still wait.
  static void ForgetOffers() {
    *Player().ShopRoammingData = {};
    *Player().ContinuousBundleRoammingData = {};
  }

  /// For `prepare`, where no announcement shall come in between: whatever may open has opened before.
  static void OpenEveryFeature() {
    for (const EFeature feature : EnumValues<EFeature>()) Player().FeatureUnlockRoamingData->UnlockFeature(feature);
  }

  /// Both wait until it shows and has settled.
  void OpenPopup(const std::string& key, Args args = {}) {
    ScreenNavigator::ContainerManager()->LoadModalAsync(key, std::move(args)).Forget();
    Play("wait-for \"" + key + "\" \n wait 1");
  }
  void OpenScreen(const std::string& key, Args args = {}) {
    ScreenNavigator::ContainerManager()->LoadScreenAsync(key, std::move(args)).Forget();
    Play("wait-for " + key + " \n wait 1");
  }

  /// How many of an item the player has.
  static int64_t Held(ItemType type, int id = 0) {
    return Player().CurrencyRoammingData->GetQuantityCurrency(type, id);
  }
  static void SetHeld(ItemType type, int64_t quantity, int id = 0) {
    Player().CurrencyRoammingData->SetCurrency(type, quantity, id);
  }

  static PlayerData& Player() { return PlayerData::Manager(); }
  static GameData& Root() { return *GameData::Instance(); }
};
