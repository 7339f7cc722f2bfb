/*
 * Plays the tower from its screen: which world it shows, what a climb costs, how the score reaches
 * the ladder and what the chests pay. Progress is made by passing worlds directly on the
 * controller, and only then is the screen opened, because the visit is what reports the score. The
 * results are read from the screen, the player's record or the ladder.
 */
#include "config/modes/tower_table.h"
#include "domain/records/account_record.h"
#include "domain/records/tower_record.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "meta/tower/tower_mode_controller.h"
#include "meta/tower/tower_views.h"
#include "platform/core/scope.h"
#include "platform/net/http.h"
#include "platform/scene/scenes.h"
#include "server/boards/leaderboard_services.h"
#include "server/cloud/cloud_settings.h"
#include "support/app_test.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

class TowerScreenTest : public AppTest {
 protected:
  TowerScreenTest() {
    BootToMenu();
    Play("open-features");
  }

  // Passes worlds 0 to count - 1, so the one with index count is next. A later call passes the
  // earlier worlds again.
  void ClimbWorlds(int count) {
    for (int world = 0; world < count; ++world) Root().TowerMode->PassWorld(world);
  }
  // GoTo runs on by itself, hence the wait for the screen before anything is read from it.
  void Open() {
    PopupUtility::GoTo(GotoType::TowerEvent).Forget();
    Play("wait-for ScreenEventTower \n wait 2");
  }
};

TEST_F(TowerScreenTest, AClimbCostsATicketAndStartsInTheWorldThatIsShown) {
  ClimbWorlds(2);
  const int64_t tickets = Held(ItemType::Ticket);
  Open();
  // Two worlds of ten floors are done, so world 2 shows floors 21 to 30.
  Play("expect FloorTitleTxt \"21 - 30\" \n expect StartBattleButton x1");
  EXPECT_TRUE(Player().TowerRoammingData->isFirstUpdateScore);
  Play("tap LeaderBoardButton \n wait-for PopupTowerLeaderboard \n back \n wait-gone PopupTowerLeaderboard");
  Play("tap StartBattleButton \n wait-for Pause \n expect Stage battle/stage 1 10");
  EXPECT_EQ(Held(ItemType::Ticket), tickets - 1);
  EXPECT_EQ(CurrentBattle::Manager()->Controller()->battleData->WorldId, 2);
}

TEST_F(TowerScreenTest, AClimbThatTheLadderHasNotHeardOfIsReportedOnTheNextVisit) {
  for (int climbs = 1; climbs <= 2; ++climbs) {
    ClimbWorlds(climbs);
    Open();
    const auto place = Root().TowerMode->RequestMyRank();
    ASSERT_TRUE(playtest->RunUntil([&] { return place.IsDone(); }));
    EXPECT_EQ(place.Result().value().Score, climbs);
    Play("go-home");
  }
}

TEST_F(TowerScreenTest, AClimbThatTheLadderHasLostIsReportedAgain) {
  ClimbWorlds(2);
  Open();
  const auto ladder = Global<AppScope>().scope->Resolve<ILeaderboardServices<TowerLeaderboardScoreModel>>();
  // Only the ladder's entry goes. The player's own progress of 2 stays, and the next visit has to
  // put it back.
  EXPECT_TRUE(Await(ladder->RemoveLeaderboard(Root().Users->UserId()))->IsSuccess);
  Play("go-home");
  Open();
  EXPECT_EQ(Await(Root().TowerMode->RequestMyRank()).value().Score, 2);
}

TEST_F(TowerScreenTest, WhomTheLadderRefusesAsBannedIsToldSo) {
  ClimbWorlds(1);
  // The refusal comes in the body of a reply with status 200, so the status alone does not show
  // it.
  Http::Serve(AzureFunctionSettings::Instance().URL + "tower/submit_score",
              [](const HttpRequest&) { return HttpResponse{200, "Ban"}; });
  Open();
  Play("expect PopupNoticeBanUser");
  EXPECT_TRUE(Player().AccountRoamingData->isBanned);
}

TEST_F(TowerScreenTest, EachChestOpensOnceItsFloorIsClearedAndPaysOnce) {
  ClimbWorlds(1);
  Open();
  Play("expect PassFloorNumberTxt 10 \n tap BtnChest \n wait-for PopupUseItem \n wait 1");
  Play("hold enter 0 \n hold enter 0 \n wait-for PopupRewardItem \n wait 2 \n tap \"Button (Tap to close)\" \n wait 1");
  EXPECT_EQ(Held(ItemType::GachaKey, 7), 2);
  // After the chest of floor 10 the next one is at 20, which one passed world does not reach, so
  // the tap must open nothing.
  Play("expect PassFloorNumberTxt 20 \n tap BtnChest \n wait 1");
  EXPECT_FALSE(ScreenNavigator::Instance()->IsModalOpening("PopupUseItem"));
}

TEST_F(TowerScreenTest, AboveTheLastOpenWorldNothingStarts) {
  ClimbWorlds(60);
  const int64_t tickets = Held(ItemType::Ticket);
  Open();
  Play("expect ComingSoonAlert \n tap StartBattleButton \n wait 2 \n expect ScreenEventTower");
  EXPECT_EQ(Held(ItemType::Ticket), tickets);
}

TEST_F(TowerScreenTest, AWorldsRewardIsGrantedUnlessItWasClaimed) {
  Open();
  const auto view = Scenes::FindComponent<UITowerRewardController>();
  EXPECT_FALSE(view->CheckUserClaimReward({}));
  Root().TowerMode->GetUserWorldData(1).HasClaimReward = true;
  const int64_t gems = Held(ItemType::Gem), due = Root().TowerMode->GetWorldReward(0).front()->Quantity;
  // World 1 is marked as claimed, so of the two only world 0 pays, and the gems grow by that one
  // reward.
  EXPECT_TRUE(view->CheckUserClaimReward({0, 1}));
  EXPECT_EQ(Held(ItemType::Gem), gems + due);
}

}  // namespace
