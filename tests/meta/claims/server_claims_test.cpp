#include "backend/local_backend.h"
#include "domain/records/claims_record.h"
#include "domain/records/currency_record.h"
#include "platform/net/http.h"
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

}  // namespace
