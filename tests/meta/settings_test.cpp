/*
 * Plays through the settings: volumes, saving to and loading from the cloud, moving between
 * accounts and devices, and the editor for the on-screen controls. Most steps are scripted taps on
 * the real popups, while the checks read the player's records directly. Tests of two devices use
 * one data folder: the first device links and uploads, its own files are removed, and the game
 * starts again as a new device beside the same back end. Different gem amounts or levels tell the
 * two saves apart. Errors that a step provokes are announced before it.
 */
#include "combat/heroes/hero_controller.h"
#include "domain/cloud/cloud_save.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/edit_controller_profile.h"
#include "domain/records/hero_record.h"
#include "domain/records/setting_record.h"
#include "meta/settings/popup_setting.h"
#include "platform/audio/audio.h"
#include "platform/device/device.h"
#include "platform/input/on_screen_controls.h"
#include "platform/net/http.h"
#include "platform/net/network.h"
#include "platform/playtest/showing.h"
#include "platform/services/game_backend_client.h"
#include "server/cloud/cloud_settings.h"
#include "support/app_test.h"
#include "support/fall_behind.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

class SettingsTest : public AppTest {
 protected:
  // It waits for the menu itself, so it may be called right after a restart or a load.
  void OpenSettings() { Play("wait-for MainMenu \n wait 3 \n tap SettingsButton \n wait-for PopupMenuSettings"); }
  /// Taps a button of the account popup, and says yes.
  void Confirm(const std::string& button) {
    // PopupSetting must be open already, as its button is tapped without waiting for it.
    Play("tap PopupSetting/" + button + "\n wait-for PopupConfirmYesNo \n tap Yes \n wait 1.2");
  }
  /// Links an account with 7777 gems, and gives its code.
  std::string StartOnAnotherDevice() {
    BootToMenu();
    // The gems are set before linking and saving, so that the uploaded save holds them.
    SetHeld(ItemType::Gem, 7777);
    OpenSettings();
    Play("tap Account \n wait-for PopupSetting \n tap Link \n wait 2");
    Confirm("Save");
    Play("tap OtherDevice \n wait-for GamesAccountCard \n tap GamesAccountCard/Copy");
    const std::string code = Device::Clipboard();

    // The back end's database stays.
    playtest->Quit();
    // Without its id, preferences and save the device is a new one to the game.
    for (const char* file : {"device-id", "preferences.copy.json", "preferences.json", "zq.brask"}) {
      std::filesystem::remove(dataFolder / file);
    }
    playtest->Restart();
    IntroduceOffers();
    return code;
  }
  // The part is looked up in the screen opened last and must exist there. The reference is good
  // for as long as that screen lives.
  static SceneObject& HudPart(const char* name) {
    return ScreenNavigator::GetScreenLast()->GetTransform().FindDescendant(name)->Owner();
  }
};

TEST_F(SettingsTest, VolumesSurviveARestart) {
  BootToMenu();
  OpenSettings();
  Play(
      "tap MusicVolume \n drag SoundVolume -400 0 \n back \n wait-gone PopupMenuSettings \n restart \n wait-for "
      "MainMenu");
  EXPECT_NEAR(Player().SettingRoammingData->musicValue, 0.5, 0.02);
  EXPECT_EQ(Player().SettingRoammingData->soundValue, 0);
}

TEST_F(SettingsTest, UploadsAreAMinuteApartAndLoadsThreeDays) {
  BootToMenu();
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap Link \n wait 2");
  // 0.25 is the value that goes to the cloud. The later 0.75 stays on the device, so a load shows
  // in the volume.
  Player().SettingRoammingData.Update([](SettingRoammingData& settings) { settings.musicValue = 0.25; });
  Player().CampaignRoammingData.Update([](auto& campaign) { campaign = {}; });  // As an older version left it.
  Confirm("Save");
  playtest->Expect("toast_message", "common/Data_save_desc");
  const auto setLinked = [](bool isLinked) {
    Player().AccountRoamingData.Update([=](AccountRoamingData& account) { account.linkedGooglePlayGames = isLinked; });
  };
  // The upload that follows stores an unlinked account in the cloud. Loading it later must not
  // undo the link.
  setLinked(false);  // The game uploads by itself too, also before the account is linked.
  Utils::SaveAllPlayerData(true);
  Play("wait 1");
  setLinked(true);
  Player().SettingRoammingData.Update([](SettingRoammingData& settings) { settings.musicValue = 0.75; });
  // The first save was less than a minute ago, so this one is refused with a message.
  Confirm("Save");
  playtest->Expect("toast_message", "common/not_enough_time_save");

  const auto savedAttack = Root().GetHeroPower().attack;
  // The hero is raised after the upload, and SetData brings its power up to date. The assertion
  // makes sure that a load will be noticeable.
  Player().HeroRoammingData->GetCurrentHeroUserData().Level = 30;
  Root().heroController->SetData(Root().HeroSelect);
  ASSERT_GT(Root().GetHeroPower().attack, savedAttack);

  // The slow line keeps the loading screen up long enough to be seen before the question comes.
  Play("line 3 \n tap PopupSetting/Load \n wait 1.2 \n expect ScreenMiniLoading \n wait 6 \n line good");
  // Whoever has pressed on while the line was slow loads nothing.
  Play("touch 1 PopupConfirmYesNo/Yes \n lift 1 \n wait 0.5");
  Play("expect PopupConfirmYesNo \"In the cloud: level 1, world 1\" \n tap Yes \n wait 1.2");
  EXPECT_EQ(Root().GetHeroPower().attack, savedAttack);
  EXPECT_EQ(Audio::MusicVolume(), 0.25);
  // The campaign was uploaded empty, and loading has to repair it.
  EXPECT_TRUE(Player().CampaignRoammingData->survivalWorldData.isFixData);
  EXPECT_TRUE(Player().AccountRoamingData->linkedGooglePlayGames);
  // The limit is read back from the cloud. The callback fills it through a reference some time
  // later, so the wait comes before the check.
  PopupSetting::LoadUserDataLimit limit;
  CloudSave::LoadPlayerKey(PopupSetting::LOAD_KEY, [&](const std::string& text) { FromJson(Json::Parse(text), limit); },
                           {});
  Play("wait 1");
  EXPECT_EQ(limit.freeLoadCount, -1);

  EXPECT_FALSE(ScreenNavigator::GetPopupLast());  // The menu has been built anew.
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap PopupSetting/Load \n wait 1.5");
  // Three days less the few seconds since the load are shown as 2d 23h 59m.
  playtest->Expect("Cooldown", "2d 23h 59m");
  EXPECT_TRUE(ScreenNavigator::GetPopupLast().Is<PopupSetting>());
}

TEST_F(SettingsTest, AfterAStartWithoutALineTheFirstPressFindsTheCloudsSave) {
  BootToMenu();
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap Link \n wait 2");
  Confirm("Save");
  // The error arises during the start without a network, so it has to be announced before the
  // restart.
  ExpectError("The network is unreachable");
  Play("offline on \n restart 600");
  OpenSettings();
  // The line returns while the popup is open, and a single press must find the save without
  // another restart.
  Play("tap Account \n wait-for PopupSetting \n offline off \n tap PopupSetting/Load \n wait-for PopupConfirmYesNo");
}

TEST_F(SettingsTest, AnotherDevicePlaysOnWithTheAccountsCode) {
  const std::string code = StartOnAnotherDevice();
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap OtherDevice \n wait-for GamesAccountCard");
  // Signing in without a code shows the trouble on the card, which stays open for the code to be
  // typed.
  Play("tap GamesAccountCard/SignIn \n expect Trouble \n tap GamesAccountCard/Input \n type " + code);
  SetHeld(ItemType::Gem, 5555);
  // The back end refuses to link an account that belongs to another player. The game answers that
  // with the question whether to switch to it.
  ExpectError("Another player has linked that account");
  Play("tap GamesAccountCard/SignIn \n wait-for PopupConfirmYesNo \n tap Yes \n wait 3");
  EXPECT_EQ(Held(ItemType::Gem), 7777);
  // The restart shows that the switch was stored and was not just loaded into memory.
  Play("restart 10 \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 7777);

  // Leaving it takes nothing from the other device.
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting");
  Confirm("Unlink");
  Play("wait 1");
  EXPECT_FALSE(Player().AccountRoamingData->linkedGooglePlayGames);
  Play("restart 10 \n wait-for PopupActivityYesNo \n tap Yes \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 5555) << "this device's own account is as it was left";
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting");
  Play("tap OtherDevice \n wait-for GamesAccountCard \n tap GamesAccountCard/Input \n type " + code);
  Play("tap GamesAccountCard/SignIn \n wait-for PopupConfirmYesNo \n tap PopupConfirmYesNo/No \n wait 3");
  Play("tap PopupSetting/Link \n wait 1");
  playtest->Expect("toast_message", "settings/account_linked");  // and nothing of the progress that was sought before
}

TEST_F(SettingsTest, WhoeverIsCutOffWhileHeSwitchesAccountsKeepsHisOwnProgress) {
  const std::string code = StartOnAnotherDevice();
  Play("wait-for MainMenu");
  SetHeld(ItemType::Gem, 5555);
  // It stops at the open question, so that each use can cut the player off at a different moment.
  const auto signIn = [&] {
    ExpectError("Another player has linked that account");
    OpenSettings();
    Play("tap Account \n wait-for PopupSetting \n tap OtherDevice \n wait-for GamesAccountCard");
    Play("tap GamesAccountCard/Input \n type " + code + "\n tap GamesAccountCard/SignIn \n wait-for PopupConfirmYesNo");
  };

  signIn();
  // The line goes down before the Yes, so the switch cannot be completed and the device keeps its
  // own 5555 gems.
  Play("line down \n tap Yes \n wait 3 \n line good \n restart 10 \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 5555);

  signIn();
  // Here the game ends while the question is still open. The next start asks again, and Yes brings
  // the linked account's 7777.
  Play("restart 10 \n wait-for PopupActivityYesNo \n tap Yes \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 7777);
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting");
  Confirm("Unlink");
  Play("wait 1 \n restart 10 \n wait-for PopupActivityYesNo \n tap Yes \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 5555) << "its account is as it was left";
}

TEST_F(SettingsTest, WhoeverIsCutOffFromHisAccountIsTold) {
  BootToMenu();
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap Link \n wait 2");
  const std::string account = Player().AccountRoamingData->userId;
  const auto restartWithout = [&](std::initializer_list<const char*> files) {
    playtest->Quit();
    for (const char* file : files) std::filesystem::remove(dataFolder / file);
    playtest->Restart();
  };
  // The copy of the preferences is enough to find the same account again.
  restartWithout({"preferences.json"});
  Play("wait-for MainMenu \n wait 3");
  EXPECT_EQ(Player().AccountRoamingData->userId, account);
  // With both files gone the account is unknown to the device. The player is asked, and No starts
  // a different one.
  restartWithout({"preferences.json", "preferences.copy.json"});
  Play("wait-for PopupActivityYesNo \n tap No \n wait-for MainMenu");
  EXPECT_NE(Player().AccountRoamingData->userId, account);
}

TEST_F(SettingsTest, WhoeverLosesTheLinkThroughAnotherDeviceIsToldAndKeepsHisProgress) {
  const std::string code = StartOnAnotherDevice();
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap OtherDevice \n wait-for GamesAccountCard");
  ExpectError("Another player has linked that account");
  Play("tap GamesAccountCard/Input \n type " + code + "\n tap GamesAccountCard/SignIn \n wait-for PopupConfirmYesNo");
  Play("tap Yes \n wait 3");
  // The link is removed at the back end directly, past the settings popup, as another device would
  // do it. The game learns of it at the next start.
  GameBackendClient::Instance().UnlinkGamesServices([](const EmptyResult&) {}, [](const BackendError&) {});
  Play("wait 1 \n restart 10 \n wait-for PopupActivityYesNo \n expect PopupActivityYesNo common/signed_out");
  // The first start tells of the lost link, and the one after it asks which progress to use. No
  // keeps the 7777 gems on the device.
  Play("wait 2 \n hold enter 0 \n hold enter 0 \n wait-for MainMenu \n restart 10 \n wait-for PopupActivityYesNo");
  Play("expect PopupActivityYesNo common/cloud_save_choice \n tap No \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 7777);
}

TEST_F(SettingsTest, NobodyLeavesAnAccountThatHasNotTakenHisProgress) {
  BootToMenu();
  OpenSettings();
  // The back end refuses the upload. The account card must then stay closed, since leaving now
  // would abandon progress that is stored nowhere else.
  Http::Serve(AzureFunctionSettings::Instance().URL + "game/UpdateUserData",
              [](const HttpRequest&) { return HttpResponse{400, R"({"error": 1, "message": "There is no room"})"}; });
  Play(
      "tap Account \n wait-for PopupSetting \n tap OtherDevice \n wait 2 \n expect toast_message "
      "settings/cloud_save_failed");
  EXPECT_TRUE(Showing::Find("GamesAccountCard").empty());
}

TEST_F(SettingsTest, WhoeverLeavesAnAccountWithTwoSavesFirstSaysWhichOneStays) {
  BootToMenu();
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap Link \n wait 2");
  // Each round uploads level 5 and then puts the device back to level 3. No takes the cloud's save
  // and level 5 returns. Yes keeps the device's own, and level 3 is still there after a restart.
  for (const bool wantsTheClouds : {true, false}) {
    Player().AccountRoamingData->level = 5;
    Player().SaveAll();
    Confirm("Save");
    FallBehind(3);
    // Level 5 in the record is shown as 6, because the record counts from 0.
    Play("tap OtherDevice \n wait-for PopupConfirmYesNo \n expect PopupConfirmYesNo \"level 6, world 1\"");
    if (wantsTheClouds) {
      Play("tap PopupConfirmYesNo/No \n wait 5");
      EXPECT_EQ(Player().AccountRoamingData->level, 5);
      EXPECT_TRUE(Showing::Find("GamesAccountCard").empty());
      // Uploads are a minute apart, so without the skipped time the save of the second round would
      // be refused.
      Play("skip-time 60 \n go-home");
      OpenSettings();
      Play("tap Account \n wait-for PopupSetting");
    } else {
      Play("tap PopupConfirmYesNo/Yes \n wait-for GamesAccountCard \n restart 10 \n wait-for MainMenu");
      EXPECT_EQ(Player().AccountRoamingData->level, 3);
    }
  }
}

TEST_F(SettingsTest, WhoeverSavesIsToldOfTheProgressFromAnotherDevice) {
  BootToMenu();
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n tap Link \n wait 2");
  Player().AccountRoamingData->level = 5;
  Player().SaveAll();
  Confirm("Save");
  FallBehind(3);
  // This passes the minute between uploads, so that the second save is stopped by the newer
  // progress and not by the time limit.
  Play("wait 61");
  Confirm("Save");
  // No takes the cloud's progress, so the level goes from 3 back to 5 and the upload has not
  // overwritten it.
  Play("expect PopupConfirmYesNo \"level 6, world 1\" \n tap PopupConfirmYesNo/No \n wait 5");
  EXPECT_EQ(Player().AccountRoamingData->level, 5);
}

TEST_F(SettingsTest, WhoeverDoesNotWaitForTheOtherAccountsProgressPlaysOn) {
  const std::string code = StartOnAnotherDevice();
  Play("wait-for MainMenu \n skip-tutorials");
  SetHeld(ItemType::Gem, 5555);
  // The profile is requested early, so that its UID can be compared after the switch.
  Root().Users->CheckAndInitUserModels().Forget();
  OpenSettings();
  const int own = Root().Users->UID();
  ExpectError("Another player has linked that account");
  Play("tap Account \n wait-for PopupSetting \n tap OtherDevice \n wait-for GamesAccountCard");
  Play("tap GamesAccountCard/Input \n type " + code + "\n tap GamesAccountCard/SignIn \n wait-for PopupConfirmYesNo");
  // He leaves while the game signs in to the account.
  Play("line 8 \n tap Yes \n wait 17 \n wait-for ScreenMiniLoading/Close \n tap ScreenMiniLoading/Close \n wait 1");
  // He starts a battle while the sign-in may still be answered. Half a minute later the battle
  // must still run, as a late answer may not throw him back to the menu.
  Play("back \n wait 1 \n back \n wait 1 \n tap BattleButton \n wait-for UIBattle \n wait 30 \n expect UIBattle");
  EXPECT_TRUE(Showing::Find("MainMenu").empty());
  EXPECT_EQ(Held(ItemType::Gem), 5555);
  // The gems are still his own, but the sign-in has gone through, so the decision between the two
  // saves is left to the next start.
  EXPECT_EQ(CloudSave::DueChoice(), CloudChoice::OtherAccount) << "the next start asks";
  EXPECT_EQ(Root().Users->UserId(), Player().AccountRoamingData->userId);
  EXPECT_NE(Root().Users->UID(), own) << "that profile is the other account's";
}

TEST_F(SettingsTest, NoAccountPageOpensForWhoeverDoesNotWaitForIt) {
  BootToMenu([] { Network::Conditions().failing = true; });
  Play("skip-tutorials");
  OpenSettings();
  Play("tap Account \n wait-for PopupSetting \n line 12 \n tap OtherDevice \n wait-for ScreenMiniLoading/Close");
  // A minute is enough for the delayed answer to arrive, and it must not open the card after the
  // loading was closed.
  Play("tap ScreenMiniLoading/Close \n wait 60");
  EXPECT_TRUE(Showing::Find("GamesAccountCard").empty());
}

TEST_F(SettingsTest, ARunningBattleFollowsTheControlEditorOnlyOnceItIsSaved) {
  BootToMenu();
  Play("wait 2 \n tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading \n wait 1 \n tap Pause");
  // This is the dash button of the paused battle itself, so a saved layout has to show here
  // without a new battle.
  RectTransform& dash = RectTransform::Of(HudPart("Dash"));
  const Vec2 origin = dash.AnchoredPosition();
  // It moves the button, changes size and stick mode, and stops at the question, so that the
  // answer decides whether the changes count.
  const auto edit = [&] {
    Play("tap EditControls \n wait-for PopupEditController \n drag PopupEditController/Dash -200 -50");
    Play("tap PopupEditController/Large \n tap Fixed \n tap PopupEditController/Back \n wait-for PopupConfirmYesNo");
  };
  Play("tap Settings");
  edit();
  Play("tap No \n wait-gone PopupEditController");
  // After No the running battle keeps both the place and the size of the button.
  EXPECT_EQ(dash.AnchoredPosition(), origin);
  EXPECT_EQ(dash.GetTransform().LocalScale().x, 1);

  edit();
  Play("tap Yes \n wait-gone PopupEditController");
  // The position is copied, as it is compared again after the restart has ended this battle.
  const Vec2 moved = dash.AnchoredPosition();
  // A drag of 200 moves the button by 300 in the HUD's own units, a ratio of 1.5.
  EXPECT_NEAR(moved.x, origin.x - 300, 1);
  EXPECT_EQ(moved.y, dash.Size().y / 2);  // It stopped at the lower edge.
  EXPECT_GT(dash.GetTransform().LocalScale().x, 1);
  EXPECT_EQ(HudPart("Stick").GetComponent<OnScreenStick>()->startMode, StickStartMode::Fixed);

  Play("restart");
  const EditControllerProfile& layout = EditControllerProfile::Load();
  EXPECT_EQ(EditControllerProfile::Load().GetProfile(1)->Now(), moved);
  // Large is stored as 2 and Fixed as 1. The values after a reset are 1 and 0.
  EXPECT_EQ(std::pair(layout.size, layout.joystickMode), std::pair(2, 1));
}

TEST_F(SettingsTest, ResetPutsTheControlsBack) {
  BootToMenu();
  OpenSettings();
  Play(
      "tap EditControls \n wait-for PopupEditController \n drag Attack -200 100 \n tap Small \n tap Fixed \n tap Save");
  // The popup works on this same object, so a change made through the reference is there when the
  // editor opens again.
  EditControllerProfile& layout = EditControllerProfile::Load();
  // The layout must differ from the original first, or the reset at the end would prove nothing.
  EXPECT_NE(layout.GetProfile(0)->Now(), layout.GetProfile(0)->OriginPos());

  layout.EditProfile(0, {-3000, 1400});  // on a screen that was wider and higher
  Play("tap PopupEditController/Back \n wait-gone PopupEditController");
  // The stored place lies far outside this screen, and the button must still be within reach of a
  // drag.
  Play("tap EditControls \n wait-for PopupEditController \n drag PopupEditController/Attack 100 -100");

  Play("tap Reset \n wait-for PopupConfirmYesNo \n tap Yes \n wait 1");
  EXPECT_EQ(layout.GetProfile(0)->Now(), layout.GetProfile(0)->OriginPos());
  EXPECT_EQ(std::pair(layout.size, layout.joystickMode), std::pair(1, 0));
}

}  // namespace
