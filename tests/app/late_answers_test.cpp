/*
 * Boots the menu with a slow or missing connection and checks what the player sees before and
 * after the answers arrive. Where the first sign-in itself should be late, the connection is set
 * in the callback given to `BootToMenu`; otherwise it is changed once the menu is up.
 */
#include "domain/records/account_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/time/time_manager.h"
#include "platform/net/network.h"
#include "platform/playtest/showing.h"
#include "support/app_test.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/popup_utility.h"

namespace {

using LateAnswersTest = AppTest;

TEST_F(LateAnswersTest, APageThatThePlayerHasGivenUpDoesNotOpenOverTheRunBegunInstead) {
  BootToMenu();
  Play("wait 2 \n skip-tutorials \n open-features \n wait 4 \n go-home \n wait 1");
  // Set only after the menu is ready, so that the page's request is the slow one. The loading
  // screen is closed by hand while the answer is under way, and the long wait in the battle gives
  // it time to come in.
  Network::Conditions().latency = 7;
  Play("tap BossRaidTab \n wait-for ScreenMiniLoading/Close 10 \n tap ScreenMiniLoading/Close \n wait 0.5");
  Play("tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading \n wait 40 \n expect UIBattle");
  EXPECT_TRUE(Showing::Find("ScreenEventBossRaid").empty());
}

TEST_F(LateAnswersTest, AfterAStartWithoutALineTheFirstPressOpensWhatItShould) {
  // Each press gets a boot of its own, because only the first one after the line is back is of
  // interest.
  for (const char* press :
       {"tap BossRaidTab \n wait-for ScreenEventBossRaid", "tap DailyLoginButton \n wait-for ScreenDailyLogin"}) {
    BootToMenu([] { Network::SetOffline(true); });
    Play("wait 2 \n skip-tutorials \n open-features \n wait 4 \n go-home \n wait 1 \n offline off");
    Play(press);
  }
}

TEST_F(LateAnswersTest, ABannedPlayerDoesNotWaitForATimeThatNobodyTellsHim) {
  BootToMenu([] {
    Network::SetOffline(true);
    Player().AccountRoamingData->isBanned = true;
  });
  Play("skip-tutorials \n open-features \n wait 4 \n go-home \n wait 1 \n offline off");
  Play("tap DailyLoginButton \n wait 0.5 \n expect toast_message");
}

TEST_F(LateAnswersTest, PagesThatAreOpenBeforeTheFirstSignInFillOnceItHasEnded) {
  BootToMenu([] { Network::Conditions().latency = 12; });
  Play("skip-tutorials \n open-features");
  PopupUtility::GoToShop();
  Play("wait-for ScreenShop \n expect Gems/Free/Watch common/free_in");
  // The shop stays open through the sign-in. The same button that showed a countdown text must
  // then start the ad, without the page being opened again.
  ASSERT_TRUE(playtest->RunUntil([] { return TimeManager::Instance().IsSyncedTimeWithServer; }));
  Play("wait 1 \n tap Gems/Free/Watch \n wait-for AdCard");
}

TEST_F(LateAnswersTest, TheSettingsTellThePlayersIdOnceItIsKnown) {
  BootToMenu([] { Network::Conditions().latency = 12; });
  Play("skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n expect PlayerId None");
  ASSERT_TRUE(playtest->RunUntil([] { return TimeManager::Instance().IsSyncedTimeWithServer; }));
  Play("wait 1");
  playtest->Expect("PlayerId", Player().AccountRoamingData->userId);
}

TEST_F(LateAnswersTest, TheDungeonsOfTheDayShowOnceTheyAreKnown) {
  BootToMenu([] { Network::Conditions().latency = 12; });
  Play("skip-tutorials \n open-features");
  // Not awaited, so that the script can look at the page while its answer is still missing.
  PopupUtility::GoTo(GotoType::Event, 0).Forget();
  Play("wait-for ScreenEvent \n wait 1");
  EXPECT_TRUE(Showing::Find("ButtonPlay").empty());
  Play(
      "wait-for ButtonPlay 60 \n expect WeeklyEvents/Hero event_game/weekly_event_name_1 \n expect ProgressionLimit "
      "3/3");
  EXPECT_TRUE(Player().GamePassRoamingData->rewardsLeft.empty()) << "no season came before the first";
}

}  // namespace
