/*
 * Plays through starts of the game at which the save on disk and the copy in the cloud disagree,
 * and checks which of them the player keeps. The usual path is to save, upload, spoil or age the
 * local file, start again and answer the popup with Yes for the cloud's copy or No for the local
 * one. Gems or the account level serve as the mark that tells the two copies apart. The file may
 * only be changed between quitting and restarting, because a running game could write over it.
 * Loops run the refusal first, so that the second pass also shows what the refusal left behind.
 */
#include "domain/cloud/cloud_save.h"
#include "domain/records/account_record.h"
#include "domain/records/shop_record.h"
#include "domain/run/game_progress.h"
#include "domain/run/stored_run.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "platform/storage/preferences.h"
#include "support/app_test.h"
#include "support/fall_behind.h"

namespace {

class SaveRecoveryTest : public AppTest {
 protected:
  // Leaves the same 7777 gems on disk and in the cloud. The local save comes before the upload,
  // and the wait gives the upload time to arrive before a test shuts the game.
  void BootAndUpload() {
    BootToMenu();
    SetHeld(ItemType::Gem, 7777);
    Player().SaveAll();
    Utils::SaveAllPlayerData(true);
    Play("wait 1");
  }

  // A lone brace replaces the whole save, and the next start reports it as unreadable. The tests
  // announce that error with ExpectError before they call this.
  void Damage() {
    playtest->Quit();
    Files::WriteAtomically(dataFolder / "zq.brask", "{");
    playtest->Restart();
  }
};

TEST_F(SaveRecoveryTest, ADamagedSaveIsToldAndTheCloudsCopyWaitsUntilThePlayerWantsIt) {
  BootAndUpload();
  ExpectError("unreadable");
  // The order matters. In the first pass the offer is refused, so the gems must differ from 7777,
  // and the upload at the end must not replace the cloud's copy. Only then can the second pass
  // still get 7777 from it.
  for (const bool wantsIt : {false, true}) {
    Damage();
    Play("wait-for PopupActivityYesNo");
    playtest->Expect("PopupActivityYesNo", "common/save_damaged_offer");
    Play(wantsIt ? "tap PopupActivityYesNo/Yes \n wait-for MainMenu"
                 : "tap PopupActivityYesNo/No \n wait-for MainMenu");
    EXPECT_EQ(Held(ItemType::Gem) == 7777, wantsIt);
    Utils::SaveAllPlayerData(true);
    Play("wait 1");
  }
}

// Unlike a damaged file, a missing one comes with no expected error, but the offer is the same.
TEST_F(SaveRecoveryTest, WhereTheSaveIsGoneTheCloudsCopyIsOffered) {
  BootAndUpload();
  playtest->Quit();
  std::filesystem::remove(dataFolder / "zq.brask");
  playtest->Restart();
  Play("wait-for PopupActivityYesNo \n tap PopupActivityYesNo/Yes \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 7777);
}

// No puts the choice off once, and the next start asks again. A second No settles it, so nothing
// is due any more.
TEST_F(SaveRecoveryTest, AChoiceThatWasPutOffIsDueAtTheNextStart) {
  BootToMenu();
  ExpectError("unreadable");
  for (const bool hasCaughtUp : {false, true}) {
    Player().AccountRoamingData->level = 5;
    Player().SaveAll();
    Utils::SaveAllPlayerData(true);
    Play("wait 1");
    Damage();
    Play("wait-for PopupActivityYesNo \n tap PopupActivityYesNo/No \n wait-for MainMenu");
    Utils::SaveAllPlayerData(true);

    // In the second pass the local level equals the cloud's, and the question must still come. The
    // popup counts from one, so a stored level of 5 reads as level 6.
    if (hasCaughtUp) Player().AccountRoamingData->level = 5;
    Player().SaveAll();
    playtest->Quit();
    playtest->Restart();
    Play("wait-for PopupActivityYesNo \n expect PopupActivityYesNo \"In the cloud: level 6\"");
    Play("tap PopupActivityYesNo/No \n wait-for MainMenu");
    EXPECT_EQ(CloudSave::DueChoice(), CloudChoice::None);
  }
}

TEST_F(SaveRecoveryTest, WhatAnotherDeviceHasEarnedIsOfferedAlsoWithoutANewLevel) {
  BootToMenu();
  Play("wait 3 \n skip-tutorials \n tap SettingsButton \n tap Account \n tap Link \n wait 2");
  Utils::SaveAllPlayerData(true);
  Play("wait 1");
  Player().SaveAll();
  // Keeps the file as it was before the gems came. Putting it back later makes this device look
  // like one that missed what the cloud already has.
  const std::string behind = Files::Read(dataFolder / "zq.brask").value();
  SetHeld(ItemType::Gem, 7777);
  Player().SaveAll();
  Utils::SaveAllPlayerData(true);
  Play("wait 1 \n restart \n wait-for MainMenu");

  playtest->Quit();
  Files::WriteAtomically(dataFolder / "zq.brask", behind);
  playtest->Restart();
  Play("wait-for PopupActivityYesNo \n expect PopupActivityYesNo \"gems 7777\" \n tap PopupActivityYesNo/Yes");
  // The extra restart proves that the accepted copy was written to disk, and that no further popup
  // stands before the menu.
  Play("wait-for MainMenu \n restart \n wait-for MainMenu");
  EXPECT_EQ(Held(ItemType::Gem), 7777);
}

TEST_F(SaveRecoveryTest, WhatAnotherDeviceHasUploadedIsOfferedAndOneOfBothSavesStays) {
  BootToMenu();
  Play("wait 3 \n skip-tutorials \n tap SettingsButton \n tap Account \n tap Link \n wait 2");
  for (const bool wantsIt : {false, true}) {
    Player().AccountRoamingData->level = 5;
    Player().SaveAll();
    Utils::SaveAllPlayerData(true);
    Play("wait 1");
    FallBehind(3);
    // Whoever only wants to skip the splash answers nothing.
    Play("restart \n wait-for PopupActivityYesNo \n wait 0.7 \n touch 1 PopupActivityYesNo/Yes \n lift 1 \n wait 2");
    // Enter alone answers nothing while neither button is chosen, so the popup must survive it
    // twice. An arrow has to pick a side first: right for Yes, left for No.
    Play("hold enter 0 \n wait 1 \n hold enter 0 \n wait 1 \n expect PopupActivityYesNo \"level 6\"");
    Play(wantsIt ? "hold rightArrow 0 \n hold enter 0" : "hold leftArrow 0 \n hold enter 0");
    Play("wait-for MainMenu \n restart \n wait-for MainMenu");
    // Yes brings back the uploaded 5, No keeps the 3 that FallBehind left. It is read after one
    // more restart, so the decision has to last.
    EXPECT_EQ(Player().AccountRoamingData->level, wantsIt ? 5 : 3);
  }
}

// Two refusals are needed here: the first start asks about the other account, the next one about
// the cloud save. The third start reaches the menu without a question.
TEST_F(SaveRecoveryTest, AnotherAccountsCopyIsNotReplacedUnasked) {
  BootAndUpload();
  CloudSave::SetChoice(CloudChoice::OtherAccount);
  for (const char* title : {"common/other_account", "common/cloud_save_choice"}) {
    Play("restart \n wait-for PopupActivityYesNo \n expect PopupActivityYesNo " + std::string(title));
    Play("tap PopupActivityYesNo/No \n wait-for MainMenu");
  }
  Play("restart \n wait-for MainMenu");
}

TEST_F(SaveRecoveryTest, NothingIsUploadedOverWhatAnotherDevicePlaysMeanwhile) {
  BootToMenu();
  Play("wait 3 \n skip-tutorials \n tap SettingsButton \n tap Account \n tap Link \n wait 2");
  ExpectError("The network is unreachable");
  for (const bool startsOffline : {false, true}) {
    Player().AccountRoamingData->level = 5;
    Player().SaveAll();
    Utils::SaveAllPlayerData(true);
    Play("wait 1");
    FallBehind(3);
    // Starting without a network means the conflict cannot be seen at the start, so it has to be
    // noticed at the upload instead.
    if (startsOffline) Play("offline on \n restart \n wait-for MainMenu \n offline off \n wait 1");
    // The second attempt shows that trying again does not push the local save through either: the
    // choice is still put off, and the cloud still has level 6 to offer.
    for (int upload = 0; upload < 2; ++upload) {
      Utils::SaveAllPlayerData(true);
      if (upload == 0) Play("wait 1 \n expect toast_message common/cloud_save_waits");
      Play("wait 10");
    }
    EXPECT_EQ(CloudSave::DueChoice(), CloudChoice::Later);
    Play("restart \n wait-for PopupActivityYesNo \n expect PopupActivityYesNo \"level 6\"");
    Play("tap PopupActivityYesNo/No \n wait-for MainMenu \n wait 3");
  }
}

TEST_F(SaveRecoveryTest, ARunThatWasCutShortGoesWithTheSaveThatTheCloudsReplaces) {
  BootToMenu();
  Player().AccountRoamingData->level = 5;
  Player().SaveAll();
  Utils::SaveAllPlayerData(true);
  Play("wait 1");
  ExpectError("unreadable");
  Damage();
  Play("wait-for PopupActivityYesNo \n tap PopupActivityYesNo/No \n wait-for MainMenu");
  // The run carries the current app version, so a mismatch of versions cannot be the reason why it
  // is gone at the end.
  GameProgress run;
  run.AppVersion = Device::AppVersion();
  Preferences::SetString(StoredRun::SAVE_KEY, ToJson(run).Dump());
  Play("restart \n wait-for PopupActivityYesNo \n tap PopupActivityYesNo/Yes \n wait-for MainMenu \n wait 1");
  EXPECT_EQ(Player().AccountRoamingData->level, 5);
  EXPECT_FALSE(StoredRun::HasProgressionSave());
}

}  // namespace
