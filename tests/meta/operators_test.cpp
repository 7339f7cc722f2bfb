/*
 * Plays the operator's part in the app against the local back end: opening another save, moving a
 * save to another account, and banning. Each console test boots, takes the operator's role and
 * starts at ScreenOperator. Different gem amounts mark the copies of a save, so that a check can
 * tell which one is loaded. The last test needs no role and opens a ladder directly.
 */
#include "backend/local_backend.h"
#include "backend/schema.h"
#include "domain/cloud/cloud_save.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "platform/device/device.h"
#include "support/app_test.h"
#include "support/take_role.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

class OperatorsTest : public AppTest {
 protected:
  void OpenConsole() {
    BootToMenu();
    Play("wait 3");
    TakeRole(*playtest, dataFolder, BackendRole::Operator);
    Play("tap LiveOpsButton \n wait-for ScreenOperator");
  }
  /// Somebody else, who has never played.
  std::string AddPlayer() const {
    const std::string id = "0DDBA11";
    // The row goes straight into the back end's database file, so the account exists there without
    // a save. The id is fixed, and a second call in one test would insert it again.
    Database(dataFolder / LocalBackend::kFileName, kBackendSchema)
        .Run("INSERT INTO players(id, title_id, created) VALUES(?, 'T', 0)", {id});
    return id;
  }
  static const std::string& OwnId() { return Player().AccountRoamingData->userId; }
  // This refers to the live record. Assigning to it stores nothing until the save calls that
  // follow.
  static int64_t& Gems() { return Player().CurrencyRoammingData->GetCurrency(ItemType::Gem).value; }
};

TEST_F(OperatorsTest, AnotherSaveIsOpenedChangedStoredAndLeft) {
  OpenConsole();
  // 111 is uploaded, 222 stays on the operator's side, and 333 is later stored from the console.
  // Each later check names the copy it expects by its amount.
  Gems() = 111;
  Player().SaveAll();
  Utils::SaveAllPlayerData(true);
  Play("wait 1");
  Gems() = 222;  // The operator plays on, so that the two saves differ.

  Play("tap EnterUserId \n type " + OwnId() + "\n tap CheckUserData \n wait 2");
  playtest->Expect("CurrentCheckUserId", OwnId());
  EXPECT_EQ(Gems(), 111);
  EXPECT_TRUE(Player().EnableAdminApi);

  Gems() = 333;
  Player().SaveAll();
  Play("tap SaveUserData \n wait-for PopupConfirmYesNo \n tap Yes \n wait 2");
  playtest->Expect("LogText", "User data saved for " + OwnId());
  // Never over the save of somebody else.
  Play("tap EnterUserId \n type X \n tap SaveUserData \n wait-for PopupConfirmYesNo \n tap Yes \n wait 2");
  playtest->Expect("LogText", "The loaded data is that of");

  // Unloading brings back the operator's own 222 and ends the admin mode, and no file named after
  // the opened id may remain.
  Play("tap Unload \n wait 1");
  EXPECT_EQ(Gems(), 222);
  EXPECT_FALSE(Player().EnableAdminApi);
  EXPECT_FALSE(std::filesystem::exists(dataFolder / ("Player_" + OwnId() + ".brask")));

  // Loading from the cloud replaces 222 by 333, which shows that the console's save reached the
  // back end and not just memory.
  CloudSave::LoadAllPlayerData({}, {});
  Play("wait 1");
  EXPECT_EQ(Gems(), 333);
}

TEST_F(OperatorsTest, TheOlderConsoleMovesASaveToAnotherAccount) {
  OpenConsole();
  // The account needs an uploaded save first, or there would be nothing to check and move.
  Utils::SaveAllPlayerData(true);
  const std::string other = AddPlayer();
  Play("tap EnterUserId \n type " + OwnId() + "\n tap CheckUserData \n wait 2");
  Play("tap OlderConsole \n wait-for ScreenAdminLiveops \n tap UserId \n type " + other);
  Play("tap SaveUserData \n wait-for PopupConfirmYesNo");
  // The target comes first in the question and the source second, so a mix-up of the two ids would
  // show here.
  playtest->Expect("PopupConfirmYesNo", "replace the data of " + other + " with that of " + OwnId());
  Play("tap Yes \n wait 2");
  playtest->Expect("LogText", "User data saved for " + other);
}

TEST_F(OperatorsTest, ABanIsListedUntilItIsLifted) {
  OpenConsole();
  Play("tap BanUser \n wait 1");
  playtest->Expect("LogText", "User Id is empty!");

  const std::string other = AddPlayer();
  Play("tap EnterUserId \n type " + other + "\n tap EnterBanReason \n type speed \n tap BanUser");
  Play("wait-for PopupYesNo \n tap Yes \n wait 2");
  playtest->Expect("LogText", "User " + other + " banned");

  Play("tap Tabs/3 \n tap Fetch \n wait 1");
  // The list numbers its rows from 0, so the only ban stands at "0.".
  playtest->Expect("UIDefaultEnhancedCellView", "0. " + other);
  // Lifting takes two confirmations: the second Yes answers a question that follows the first.
  Play("tap UIDefaultEnhancedCellView \n wait-for PopupYesNo \n tap Yes \n wait 1 \n tap Yes \n wait 2");
  playtest->Expect("CountReason", "0");
  playtest->Expect("LogText", "User " + other + " unbanned");
}

TEST_F(OperatorsTest, LaddersOfOtherModesStayOpen) {
  BootToMenu();
  // The data names another mode than the popup does. The final expect, three seconds after it
  // appeared, shows that the popup has not closed itself.
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync("PopupBossRaidLeaderboard", {LeaderboardData{.GameMode = GameMode::ArenaPvP}})
      .Forget();
  Play("wait-for PopupBossRaidLeaderboard \n wait 3 \n expect PopupBossRaidLeaderboard");
}

}  // namespace
