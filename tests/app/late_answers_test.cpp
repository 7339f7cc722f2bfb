#include "platform/net/network.h"
#include "platform/playtest/showing.h"
#include "support/app_test.h"

namespace {

using LateAnswersTest = AppTest;

TEST_F(LateAnswersTest, APageThatThePlayerHasGivenUpDoesNotOpenOverTheRunBegunInstead) {
  BootToMenu();
  Play("wait 2 \n skip-tutorials \n open-features \n wait 4 \n go-home \n wait 1");
  Network::Conditions().latency = 7;
  Play("tap BossRaidTab \n wait-for ScreenMiniLoading/Close 10 \n tap ScreenMiniLoading/Close \n wait 0.5");
  Play("tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading \n wait 40 \n expect UIBattle");
  EXPECT_TRUE(Showing::Find("ScreenEventBossRaid").empty());
}

}  // namespace
