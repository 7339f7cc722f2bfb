/*
 * Drives the whole game from its start to the main menu or a battle, and checks what the boot made
 * of the network, the device, the save and the remote configuration. Each booted test starts the
 * game through Start or BootToMenu; a function handed to BootToMenu prepares the state that the
 * boot then has to cope with. Scripts given to Play hold one command per line and move the game
 * on, after which the player's records and the services are read directly. A restart in the middle
 * of a test shows what survives in the save.
 */
#include <limits>

#include "app/boot/system_locale.h"
#include "app/scopes/ui_composition_root.h"
#include "config/artifacts/artifact_table.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/setting_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/pools/pool_manager.h"
#include "platform/assets/string_tables.h"
#include "platform/audio/audio.h"
#include "platform/core/clock.h"
#include "platform/device/desktop.h"
#include "platform/device/device.h"
#include "platform/services/remote_config_client.h"
#include "server/auth/auth_service.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "support/add_template.h"
#include "support/app_test.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/popup_utility.h"

namespace {

class BootTest : public AppTest {
 protected:
  // Looks the run up at each call instead of keeping a reference. The scope is dereferenced
  // unchecked, so the game has to be started first.
  static const BattleData& Run() { return *Global<AppScope>().scope->Resolve<BattleData>(); }
};

TEST_F(BootTest, ANewPlayerGoesFromTheSplashToTheTutorial) {
  Start(StartGame);
  Play("expect Splash \n wait-for TapToPlay");
  // Asserted rather than expected, because the checks that follow read data that does not exist
  // before this point.
  ASSERT_TRUE(playtest->RunUntil([] { return GameData::Instance()->IsInitialized; }));
  // The label joins version and code without a space: version 1.2 with code 34 would read 1.2(34).
  playtest->Expect("Version",
                   Device::AppVersion() + "(" + std::to_string(GameSetup::Instance()->GameVersionCode) + ")");
  Play("wait-for UIBattle \n wait-gone ScreenLoading \n wait-gone Splash");

  EXPECT_EQ(GameData::CurrentScene(), "TutorialScene");
  EXPECT_EQ(Run().gameMode, GameMode::Tutorial);
  // The tutorial belongs to no campaign world. Campaign worlds count from 0, so -1 cannot be
  // mistaken for one.
  EXPECT_EQ(Run().WorldId, -1);
  EXPECT_TRUE(TimeManager::Instance().IsSyncedTimeWithServer);
  EXPECT_TRUE(Player().InventoryRoammingData->GetItem(EquipmentType::Weapon));
  EXPECT_TRUE(SaveFiles::FileExists()) << "a full disk would be known by now";
}

// A start that cannot go on has to end in a visible window, not in a splash that stays forever.
TEST_F(BootTest, AStartThatADamagedFileEndsSaysSo) {
  ExpectError("UIBattle.json");
  // The template goes in after StartGame has run. A lone opening brace is an unfinished JSON
  // object, so parsing it fails.
  Start([](const LaunchOptions& options) {
    StartGame(options);
    AddTemplate("UIBattle", "{");
  });
  Play("wait-for StartFailure");
}

TEST_F(BootTest, ASlowSignInHoldsTheBootForFourSecondsAndEndsBehindTheMenu) {
  BootToMenu([] { Network::Conditions().latency = 8; });
  // Accepts 4.0 to 5.0, well short of the latency of 8, so the menu cannot have waited for the
  // answer. The clock is still unsynced on the next line for the same reason.
  EXPECT_NEAR(Clock::Time(), 4.5, 0.5);
  EXPECT_FALSE(TimeManager::Instance().IsSyncedTimeWithServer);
  EXPECT_TRUE(playtest->RunUntil([] { return TimeManager::Instance().IsSyncedTimeWithServer; }));
}

TEST_F(BootTest, AfterAFirstStartOfflineTheNextTapThatNeedsTheBackEndSignsIn) {
  // The network comes back once the menu is up, so the boot itself had no chance to sign in.
  BootToMenu([] { Network::SetOffline(true); });
  Network::SetOffline(false);
  PopupUtility::ConnectInternet();
  // The time sync serves as the sign that the back end has answered; the extra wait below leaves
  // room for the account and the event data to arrive.
  ASSERT_TRUE(playtest->RunUntil([] { return TimeManager::Instance().IsSyncedTimeWithServer; }));
  Play("wait 1");
  EXPECT_NE(Player().AccountRoamingData->userId, "");
  EXPECT_TRUE(ServerManager::Instance()->EventDice.GetData());
}

TEST_F(BootTest, RepairsAndAppliesTheSave) {
  // The settings record is replaced as a whole, so fields that are not named fall back to their
  // defaults. Language 99 and world 40 are out of range, and the Tower is marked as open without
  // having been earned.
  BootToMenu([] {
    Desktop::Current().language = "de-DE";  // which the game does not speak
    *Player().SettingRoammingData = {.musicValue = 0.25f, .language = 99, .haptics = 0};
    Player().CampaignRoammingData->WorldSelected = 40;
    Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Tower);
  });
  // Neither the saved language nor the device's leads to one the game has, which leaves English.
  EXPECT_EQ(Global<StringTables>().Locale(), "en");
  EXPECT_FALSE(Player().SettingRoammingData->wasAutoSetLanguageBySystem);
  // A quarter has an exact binary form, so comparing floats for equality holds here.
  EXPECT_EQ(Audio::MusicVolume(), 0.25f);
  EXPECT_FALSE(Device::HapticsEnabled());
  EXPECT_EQ(Player().CampaignRoammingData->WorldSelected, 0);
  // The saved unlock does not survive the boot, while Campaign is open although the test never
  // unlocked it.
  EXPECT_FALSE(Player().FeatureUnlockRoamingData->FeatureIsUnlocked(EFeature::Tower));
  EXPECT_TRUE(Player().FeatureUnlockRoamingData->FeatureIsUnlocked(EFeature::Campaign));
}

// Covers an index below the range, where the test above has one beyond it, and goes on into a
// battle, where a bad hero or world would be put to use.
TEST_F(BootTest, AHeroOrAWorldThatTheGameLacksGivesWayToOneThatCanBePlayed) {
  BootToMenu([] {
    Player().HeroRoammingData->HeroSelected = 99;
    Player().CampaignRoammingData->WorldSelected = -7;
  });
  Play("tap BattleButton \n wait-for UIBattle \n wait 1");
  EXPECT_EQ(Run().WorldId, 0);
  EXPECT_EQ(Player().HeroRoammingData->HeroSelected, 0);
}

TEST_F(BootTest, UnknownGearComesOffAndAbsurdLevelsComeDown) {
  // Serves both as an id that the tables lack and as a level far beyond any limit.
  constexpr int kUnknown = 987654;
  BootToMenu();
  const auto weapon = Player().InventoryRoammingData->GetItem(EquipmentType::Weapon);
  // The key is changed on an item that already sits in its slot, so the bad value is first met
  // when the save is loaded again.
  weapon->DbKey = kUnknown;
  Player().InventoryRoammingData->UpgradeSlot(EquipmentType::Weapon, kUnknown);
  auto& runes = *Player().RuneInventoryRoammingData;
  // The equipped slot refers to a rune by its unique key. That link is valid; it is the rune
  // behind it that has no configuration.
  runes.GetItemEquiped(ERune::Hexagon, 0)->value = runes.AddItem(kUnknown)->uniqueKey;
  // Taken from the table, so that the first artifact is a real one with an absurd promotion, not
  // merely another unknown id.
  const ArtifactType known = ConfigUtils::GetDatabase<ArtifactScriptableObject>()->ArtifactData.front().Type;
  Player().MasteryRoamingData->Artifact.AddItem(static_cast<int>(known))->Promote = kUnknown;
  Player().MasteryRoamingData->Artifact.AddItem(static_cast<int>(known))->DbKey = kUnknown;
  Player().MasteryRoamingData->GetMasteryItemUserData(MasteryType::DamageIncrement).Level = kUnknown;
  Player().StarterPackRoammingData->VersionSelectedPack = kUnknown;
  // Adding any positive number to this offset would overflow a signed 64-bit integer.
  Player().SettingRoammingData->obscuredUnixAddLocal = std::numeric_limits<int64_t>::max();
  // The level is far below zero while the star is far above its range, so both ends are tried at
  // once.
  Player().HeroRoammingData->GetCurrentHeroUserData() = {
      .Level = -kUnknown, .Star = kUnknown, .IsUnlock = true, .SkillTree = 99};

  // Without a logged error.
  Play(
      "restart \n wait-for MainMenu \n wait 2 \n tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading \n "
      "autoplay 10");
  // Fetched after the restart, since the checks are about the inventory as it was loaded.
  auto& inventory = *Player().InventoryRoammingData;
  // The slot is not left empty: a weapon with a configuration has taken the place of the unknown
  // one.
  EXPECT_TRUE(inventory.GetItem(EquipmentType::Weapon)->Config());
  ASSERT_EQ(inventory.UnknownItems.size(), 1) << "a later version may know it";
  EXPECT_EQ(inventory.UnknownItems.front()->DbKey, kUnknown);
  // The slot had been raised by 987654 levels and comes down to the limit, whereas the hero's
  // level of -987654 comes up to 0.
  EXPECT_EQ(inventory.GetMaxLevelSlot(), ConfigConstants::MaxLevelEquipment);
  EXPECT_EQ(Player().HeroRoammingData->GetCurrentHeroUserData().Level, 0);
}

TEST_F(BootTest, AListedPlayerIsNotTracked) {
  BootToMenu();
  ASSERT_TRUE(ZQAnalyticsService::isEnableAnalytics());
  // A copy, so the id stays usable across the restart.
  const std::string id = Player().AccountRoamingData->userId;
  playtest->Restart();
  // Set between the restart and the menu, so that this boot reads it. For the id abc the text
  // becomes {"users": ["abc"]}.
  Global<LocalRemoteConfigClient>().served["users_non_analytics"] = R"({"users": [")" + id + R"("]})";
  Play("wait-for MainMenu");
  EXPECT_FALSE(ZQAnalyticsService::isEnableAnalytics());
  // The list is checked against whoever signs in, so a player who is not on it switches tracking
  // back on without a restart.
  PlayFabAuthService::Instance().OnLoginSuccess({.PlayerId = "another"});
  EXPECT_TRUE(ZQAnalyticsService::isEnableAnalytics());

  playtest->Restart();
  // A list that cannot be parsed must not keep the menu from opening.
  Global<LocalRemoteConfigClient>().served["users_non_analytics"] = "{";
  Play("wait-for MainMenu");
}

TEST_F(BootTest, TheBattleButtonPaysForARunAndTheMenuIsWholeAfterIt) {
  BootToMenu([] {
    OpenEveryFeature();
    Player().CampaignRoammingData->WorldUnlock = Player().CampaignRoammingData->WorldSelected = 1;
    Player().CampaignRoammingData->SetShowedUI(1);
    Player().AccountRoamingData->lastRatingWorlds.FindOrAdd(&RatingWorld::worldId, 1).rating = 4;
  });
  // A run costs 2 energy, as the fall from 3 to 1 further down shows, so 1 is too little and the
  // button opens the purchase window instead.
  Player().CurrencyRoammingData->SetEnergy(1);
  Play("tap BattleButton \n wait-for PopupBuyEnergy \n back \n wait-gone PopupBuyEnergy \n expect MainMenu");
  Play("wait-for PopupBundle \n back \n wait-gone PopupBundle");  // It offers energy.
  // The refused attempt took nothing.
  EXPECT_EQ(Player().CurrencyRoammingData->Energy(), 1);

  Player().CurrencyRoammingData->SetEnergy(3);
  Play("tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading \n wait 2");
  EXPECT_EQ(Player().CurrencyRoammingData->Energy(), 1);
  EXPECT_EQ(std::tuple(Run().gameMode, Run().WorldId, Run().RoomId), std::tuple(GameMode::Campaign, 1, 0));
  EXPECT_NE(Audio::CurrentMusic(), "BGM_MainMenu");

  // The load is not awaited here; the script below moves the game on until the menu stands.
  PopupUtility::LoadMenuScene().Forget();
  Play("wait-for MainMenu \n wait-gone ScreenLoading \n wait 1");
  EXPECT_EQ(Audio::CurrentMusic(), "BGM_MainMenu");
  // Sent after a menu, a battle and a second menu, when a listener left over from an earlier scene
  // would be reached as well.
  Bus::Publish(OnRefreshMainMenu{});
  const auto spawned = PoolManager::Spawn("fx_dust");
  playtest->Step(3);
  EXPECT_EQ(spawned.Status(), TaskStatus::Succeeded);
}

TEST_F(BootTest, DeveloperCommandsEditTheSave) {
  BootToMenu();
  // The command reports its success through the error log, so the message has to be announced
  // beforehand. It also shows that slot 2 is the glove.
  ExpectError("Set level slot item to level: 30 type: Glove");
  UICompositionRoot::CheatLevelSlotItem(2, 30);
  // The numbers for the hero are id, level, star and skill tree. The restart makes the checks read
  // the saved values.
  Play("EditHero 7 30 5 2 \n EditLevelEquipmentSlot 1 40 \n restart");

  const HeroUserData& hero = Player().HeroRoammingData->GetHeroUserData(7);
  EXPECT_EQ(std::tuple(hero.IsUnlock, hero.Level, hero.Star, hero.SkillTree), std::tuple(true, 30, 5, 2));
  EXPECT_EQ(Player().InventoryRoammingData->GetSlotUserData(EquipmentType::Armor).value, 40);
  EXPECT_EQ(Player().InventoryRoammingData->GetSlotUserData(EquipmentType::Glove).value, 30);
}

TEST(SystemLocale, MapsDeviceTagsToTheGamesCodes) {
  // Each pair is a device tag and the code expected for it. A region or script may be dropped or
  // translated, and what has no match ends at English, the empty tag included. The tag est must
  // not be taken for es merely because it begins with the same letters.
  const std::pair<const char*, const char*> cases[] = {
      {"de", "de-DE"}, {"pt-BR", "pt"}, {"zh-Hant-HK", "zh-TW"}, {"zh", "en"}, {"ar", "en"}, {"est", "en"}, {"", "en"}};
  for (const auto& [tag, code] : cases) EXPECT_EQ(MapSystemLanguageToLocaleCode(tag), code) << tag;
}

}  // namespace
