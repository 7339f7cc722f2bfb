#include "domain/cloud/cloud_save.h"
#include "domain/records/account_record.h"
#include "platform/storage/files.h"
#include "support/app_test.h"

namespace {

using SaveRecoveryTest = AppTest;

TEST_F(SaveRecoveryTest, ADamagedSaveIsToldAndTheCloudsCopyWaitsUntilThePlayerWantsIt) {
  BootToMenu();
  SetHeld(ItemType::Gem, 7777);
  Player().SaveAll();
  Utils::SaveAllPlayerData(true);
  Play("wait 1");
  ExpectError("unreadable");
  for (const bool wantsIt : {false, true}) {
    playtest->Quit();
    Files::WriteAtomically(dataFolder / "zq.brask", "{");
    playtest->Restart();
    Play("wait-for PopupActivityYesNo");
    playtest->Expect("PopupActivityYesNo", "The cloud has a copy");
    Play(wantsIt ? "tap PopupActivityYesNo/Yes \n wait-for MainMenu"
                 : "tap PopupActivityYesNo/No \n wait-for MainMenu");
    EXPECT_EQ(Held(ItemType::Gem) == 7777, wantsIt);
    Utils::SaveAllPlayerData(true);
    Play("wait 1");
  }
}

}  // namespace
