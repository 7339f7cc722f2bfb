#include "backend/local_backend.h"
#include "domain/records/claims_record.h"
#include "domain/records/currency_record.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "platform/net/http.h"
#include "platform/net/network.h"
#include "support/app_test.h"

namespace {

using ServerClaimsTest = AppTest;

TEST_F(ServerClaimsTest, AGiftWhoseAnswerWasLostArrivesOnceAfterARestart) {
  BootToMenu();
  const std::string route = AzureFunctionSettings::Instance().URL + CloudRoutes::GiftCodes::REDEEM_GIFT_CODE.path;
  LocalBackend backend(dataFolder, DateTime::UtcNow);
  Http::Serve(route, [&](const HttpRequest& request) {
    EXPECT_EQ(backend.Handle(request).status, 200);
    return HttpResponse::TimedOut();
  });
  const auto gems = [] { return Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Gem); };
  const int64_t before = gems();
  Play(
      "wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for "
      "PopupRedemCode \n tap Code \n type welcome \n tap Redeem \n wait 1 \n expect Toasts \"No answer yet\"");
  EXPECT_EQ(gems(), before);
  EXPECT_EQ(Player().ClaimsRoamingData->Claims.size(), 1u);

  Play("restart 60 \n wait-for MainMenu \n wait 20");
  const int64_t gift = gems() - before;
  EXPECT_GT(gift, 0);
  EXPECT_TRUE(Player().ClaimsRoamingData->Claims.empty());
  Play("restart 60 \n wait-for MainMenu \n wait 20");
  EXPECT_EQ(gems(), before + gift);
}

TEST_F(ServerClaimsTest, ARaidThatEndsWithoutALineIsOnRecordAfterTheNextStart) {
  BootToMenu();
  Play("wait 2");
  const auto fetchRecord = [this] {
    Await(Root().BossRaidMode->Connect());
    return Await(Root().Users->FetchBossRaidUserDataFromServer(true));
  };
  ASSERT_TRUE(fetchRecord());
  Network::SetOffline(true);
  Root().BossRaidMode->EndFight({.Duration = 60, .PlayerDamageDeal = 5000}, "", false).Forget();
  Play("wait 0.1 \n offline off \n restart 60 \n wait-for MainMenu \n wait 20");
  EXPECT_EQ(fetchRecord()->GetTotalDealDamage(), 5000);
}

TEST_F(ServerClaimsTest, ARunThatNeverBeganCostsNothing) {
  BootToMenu();
  Play("wait 2 \n skip-tutorials");
  const auto energy = [] { return Player().CurrencyRoammingData->Energy(); };
  const int full = energy();
  Play("tap BattleButton \n wait 0.1");
  EXPECT_LT(energy(), full);
  Play("restart \n wait-for MainMenu \n wait 1");
  EXPECT_EQ(energy(), full);
  Play("tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading \n restart \n wait-for MainMenu \n wait 1");
  EXPECT_LT(energy(), full);
}

}  // namespace
