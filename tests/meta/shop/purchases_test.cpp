/*
 * Plays purchases through the running app, from the store's card to the goods and the records they
 * leave. A card is answered at once, closed, or put off with Later, which leaves a payment pending
 * until a restart or a new visit to the menu pays it out. In between, the tests move time, switch
 * the account, break the save file or load an older cloud save, and then compare the gems held
 * with the amounts in the shop's table. The rule behind most of them is that a payment gives its
 * goods exactly once.
 */
#include "config/core/config_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/messages/app_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/season_event_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/in_app_purchase_handler.h"
#include "meta/shop/shop_offer_runtime.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/storage/preferences.h"
#include "support/app_test.h"
#include "support/contents.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/service_utils.h"

namespace {

class PurchasesTest : public AppTest {
 protected:
  PurchasesTest() { BootToMenu(); }

  /// The gems that the larger pack brings each time, and once more the first time.
  static int64_t Pack() { return InProduct("gems_500"); }
  // Looked up anew on each call, so that no test holds on to a handler across a restart.
  static InAppPurchaseHandler& Purchases() { return *Global<AppScope>().scope->Resolve<InAppPurchaseHandler>(); }

  /// Opens the store's card. As no tap has asked for it, it takes none until it has been seen.
  void OpenCard(const std::string& product) {
    Utils::PurchaseWithId(product);
    // The extra 0.6 seconds outlast the time in which the card refuses taps.
    Play("wait-for StoreCard \n wait 0.6");
  }

  /// Answers the card with one of its buttons.
  void Buy(const std::string& product, const std::string& button) {
    OpenCard(product);
    // The name is quoted because it may contain spaces, as "Button (Close)" does.
    Play("tap \"StoreCard/" + button + "\" \n wait 1");
  }
};

// The first purchase brings the pack twice, the second once and the closed card nothing, so 3
// packs in all. The records must show 2 purchases at the plain price: neither the bonus nor the
// closed card counts as one.
TEST_F(PurchasesTest, APackOfGemsPaysItsBonusOnlyOnce) {
  const int64_t before = Held(ItemType::Gem);
  Buy("gems_500", "Buy");
  EXPECT_EQ(Held(ItemType::Gem), before + 2 * Pack());
  Buy("gems_500", "Buy");
  EXPECT_EQ(Held(ItemType::Gem), before + 3 * Pack());
  Buy("gems_500", "Button (Close)");
  EXPECT_EQ(Held(ItemType::Gem), before + 3 * Pack());
  EXPECT_EQ(Player().AnalyticsRoamingData->iapCount, 2);
  EXPECT_FLOAT_EQ(Player().AnalyticsRoamingData->totalPurchase,
                  2 * ConfigUtils::GetDatabase<ShopScriptableObject>()->GetProduct("gems_500")->price);
}

TEST_F(PurchasesTest, WhoeverPressesOnAfterAPriceBuysNothing) {
  const int64_t before = Held(ItemType::Gem);
  OpenCard("gems_500");
  Play("touch 1 StoreCard/Buy \n lift 1 \n hold enter 0 \n wait 1 \n hold enter 0 \n wait-gone StoreCard \n wait 1");
  // The gems alone would not tell, as a payment that was put off leaves them unchanged too. So the
  // test also asks that nothing is pending.
  EXPECT_FALSE(Purchases().IsPendingProduct("gems_500"));
  EXPECT_EQ(Held(ItemType::Gem), before);
}

TEST_F(PurchasesTest, AFallenHeroBuysGemsWhileTheBattleStandsStill) {
  // With the time scale at zero, anything in the purchase that waited for scaled time would never
  // finish.
  Clock::SetTimeScale(0);
  const int64_t before = Held(ItemType::Gem);
  Buy("gems_300", "Buy");
  EXPECT_EQ(Held(ItemType::Gem), before + InProduct("gems_300"));
  EXPECT_FALSE(ScreenNavigator::ContainerManager()->IsOpeningAModal()) << "he can rise at once";
}

TEST_F(PurchasesTest, ALatePaymentSurvivesARestartAndIsPaidOnceTheMenuHasOpened) {
  const int64_t before = Held(ItemType::Gem);
  Buy("gems_500", "Later");
  EXPECT_TRUE(Purchases().IsPendingProduct("gems_500"));
  // One second after the menu opens, the payment is still waiting to be restored. A longer wait
  // here would miss that state, as three seconds later the gems have come, with the bonus of a
  // first purchase.
  Play("restart 3600 \n wait-for MainMenu \n wait 1");
  EXPECT_EQ(Held(ItemType::Gem), before);
  EXPECT_TRUE(Purchases().IsRestorePendingPurchasing());
  Play("wait 3");
  EXPECT_EQ(Held(ItemType::Gem), before + 2 * Pack());
  EXPECT_FALSE(Purchases().IsPendingProduct("gems_500"));
  // The second restart shows that the payment was struck off when it was paid: nothing is added
  // again.
  Play("restart 3600 \n wait-for MainMenu \n wait 5");
  EXPECT_EQ(Held(ItemType::Gem), before + 2 * Pack());
}

TEST_F(PurchasesTest, AnOfferThatIsPaidAfterItsDayLeavesTheNextDaysUntouched) {
  // Puts a payment off, restarts after the given time and returns how many purchases the offer
  // counts for its current period. The controller is resolved only after the restart, and Refresh
  // brings the count up to the present day before it is read.
  const auto boughtAfter = [this](const std::string& seconds) {
    Buy("offer_daily_keys", "Later");
    Play("restart " + seconds + " \n wait-for MainMenu \n wait 5");
    const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
    const auto offer = offers->GetBundleRuntime<ShopOfferRuntime>("offer_daily_keys");
    offer->Refresh();
    return offer->UserData().Bougth;
  };
  const int64_t before = Held(ItemType::Gem);
  EXPECT_EQ(boughtAfter("3600"), 1);
  // After 86400 seconds a new day has begun, so the late payment is not counted against its limit.
  // The goods arrive in both cases, which the gems below confirm.
  EXPECT_EQ(boughtAfter("86400"), 0);
  EXPECT_EQ(Held(ItemType::Gem), before + 2 * InProduct("offer_daily_keys"));
}

TEST_F(PurchasesTest, APackThatIsPaidInTheEventsNextSeasonIsNoneOfThatSeasons) {
  const char* pack = "event_lottery_bundle_item_2";
  // The payment must be finished in either case; only the count for the current season differs.
  const auto payAfter = [&](const std::string& seconds) {
    Buy(pack, "Later");
    Play("restart " + seconds + " \n wait-for MainMenu \n wait 5");
    EXPECT_FALSE(Purchases().IsPendingProduct(pack));
    return Player().EventLotteryRoammingData->GetBundleUserData(2).value;
  };
  Play("restart 1036800 \n wait-for MainMenu \n wait 1");  // Into the lottery.
  EXPECT_EQ(payAfter("3600"), 1);
  // 2419200 seconds are 28 days. The payment still goes through, but the new season's count stays
  // at 0.
  EXPECT_EQ(payAfter("2419200"), 0);
}

TEST_F(PurchasesTest, ATrailsStepThatIsPaidInItsNextSeasonIsStillToBeTakenThere) {
  // Resolves the controller on each use, because the test restarts the app between uses.
  const auto trail = [] {
    return Global<AppScope>().scope->Resolve<IAPController>()->GetContinuousBundleController(0);
  };
  const int64_t before = Held(ItemType::Gem);
  Player().AccountRoamingData->SetLevel(8);
  trail()->CheckCondition();
  // Makes step 2, the one that is bought, the next in line.
  trail()->UserData().BundleIdUnlock = 2;
  Buy("trail_0_2", "Later");
  trail()->UserData().SeasonId = 1;  // By then he has come as far again.
  // 1209600 seconds are the 14 days of a season. The payment from the old season brings its gems
  // but must not move the new season's index, which would otherwise go from 2 to 3.
  Play("restart 1209600 \n wait-for MainMenu \n wait 5");
  EXPECT_GE(Held(ItemType::Gem), before + 150);
  EXPECT_EQ(trail()->UserData().BundleIdUnlock, 2);
}

TEST_F(PurchasesTest, ALatePaymentWaitsForTheAccountThatMadeIt) {
  // Loading the menu gives waiting payments their chance to be paid, and the 8 seconds leave time
  // for it.
  const auto openMenu = [this] {
    PopupUtility::LoadScene(PopupUtility::MenuScene).Forget();
    Play("wait 8");
  };
  const int64_t before = Held(ItemType::Gem);
  Buy("gems_500", "Later");
  // Puts another account in place and keeps the real id, so that it can be put back below. The
  // payment belongs to the id it was made under, so it is not even reported as pending for the
  // other.
  const std::string own = std::exchange(Player().AccountRoamingData->userId, "another");
  EXPECT_FALSE(Purchases().IsPendingProduct("gems_500"));
  Play("wait 60");
  openMenu();
  EXPECT_EQ(Held(ItemType::Gem), before);
  EXPECT_EQ(Player().AnalyticsRoamingData->iapCount, 0);
  Player().AccountRoamingData->userId = own;
  openMenu();
  EXPECT_EQ(Held(ItemType::Gem), before + 2 * Pack());
}

// Being put off is enough to block a second sale, and the block must remain once the goods have
// arrived. The last pair shows that the royal pass also rules out the premium one.
TEST_F(PurchasesTest, WhatCanBeOwnedOnceIsNotSoldAgain) {
  // Each with the product that is bought before, which is the same or holds it too.
  for (const auto& [product, bought] :
       {std::pair("account_pass_0_1", "account_pass_0_1"), std::pair("card_dungeon_lifetime", "card_dungeon_lifetime"),
        std::pair("battle_pass_premium", "battle_pass_royal")}) {
    Buy(bought, "Later");
    EXPECT_FALSE(Utils::PurchaseWithId(product)) << product;
  }
  Play("restart 3600 \n wait-for MainMenu \n wait 5");
  EXPECT_FALSE(Utils::PurchaseWithId("account_pass_0_1")) << "it has come";

  const int64_t before = Held(ItemType::Gem);
  Buy("gems_500", "Later");
  // The pending payment has already claimed the bonus, so this one brings a single pack at once.
  // The restart then pays the first with its bonus: 1 + 2 = 3 packs.
  Buy("gems_500", "Buy");
  EXPECT_EQ(Held(ItemType::Gem), before + Pack()) << "the bonus was promised to the first payment";
  Play("restart 3600 \n wait-for MainMenu \n wait 5");
  EXPECT_EQ(Held(ItemType::Gem), before + 3 * Pack());
}

TEST_F(PurchasesTest, APaymentIsFinishedOnlyWithItsGoodsOnDiskAndThenGivesNothingMore) {
  const int64_t before = Held(ItemType::Gem);
  OpenCard("gems_500");
  ExpectError("Could not save zq.brask");
  const auto save = dataFolder / "zq.brask";
  // A directory now stands where the save file belongs, so writing the save fails. The goods are
  // there in memory, but the payment must stay unfinished in the store's own list.
  std::filesystem::rename(save, dataFolder / "aside");
  std::filesystem::create_directory(save);
  Play("tap StoreCard/Buy \n wait 2");
  EXPECT_EQ(Held(ItemType::Gem), before + 2 * Pack());
  EXPECT_FALSE(Utils::PurchaseWithId("gems_500")) << "nothing more is sold meanwhile";
  const std::string unfinished = Preferences::GetString("LocalStore.Payments");
  EXPECT_NE(unfinished, "[]");

  // Removes the empty directory, so that the next attempt to save can succeed and the payment be
  // finished.
  std::filesystem::remove(save);
  Play("expect SaveWarning \n wait 4 \n wait-gone SaveWarning");
  EXPECT_EQ(Preferences::GetString("LocalStore.Payments"), "[]");

  // As after a kill between the two.
  Preferences::SetString("LocalStore.Payments", unfinished);
  // Breaks the handler's own list as well, so that it cannot help to recognise the payment. The
  // one put back above must be finished without bringing its gems a second time.
  Preferences::SetString("PendingProducts", "{{{");
  ExpectError("partly unreadable");
  Play("restart 10 \n wait-for MainMenu \n wait 5");
  EXPECT_EQ(Held(ItemType::Gem), before + 2 * Pack());
  EXPECT_EQ(Preferences::GetString("LocalStore.Payments"), "[]");
  // Ruined data must not block the shop: a new purchase still goes through.
  Buy("gems_80", "Buy");
  EXPECT_GE(Held(ItemType::Gem), before + 2 * Pack() + InProduct("gems_80"));
}

TEST_F(PurchasesTest, ACloudSaveFromBeforeAPaymentTakesNothingPaidFor) {
  // Puts a save from before the purchase into the cloud, which the loads below then bring back.
  Utils::SaveAllPlayerData(true);
  OpenCard("gems_500");
  Play("line down \n tap StoreCard/Buy \n wait 1 \n line good");  // so it is not uploaded
  const int64_t bought = Held(ItemType::Gem);
  // The second load checks that the purchase is not added once more each time the old save
  // returns.
  for (int load = 0; load < 2; ++load) {
    CloudSave::LoadAllPlayerData([](const auto&) { Bus::Publish(ReloadData{}); }, {});
    Play("wait 8");
    EXPECT_EQ(Held(ItemType::Gem), bought);
    EXPECT_EQ(Player().AnalyticsRoamingData->iapCount, 1);
  }
}

TEST_F(PurchasesTest, AnErrorMidwayNeitherPaysTwiceNorStallsTheMenu) {
  // Its rewards throw, which is the error that strikes in the middle of the waiting payments.
  struct Broken : IBundleRuntime {
    std::string ProductId() const override { return "broken"; }
    ItemList Rewards() const override { throw std::runtime_error("No such reward"); }
    void BuyBundle() override {}
  };
  Global<AppScope>().scope->Resolve<IAPController>()->Join(
      [](BundleRuntimeContainer& products) { products.Add(std::make_shared<Broken>()); });
  // The broken product stands between good ones, so the later ones are reached only if the error
  // is caught for each payment by itself.
  Preferences::SetString("PendingProducts", R"([{"productId": "gems_80", "transactionId": "1", "isSuccessful": true},
      {"productId": "broken", "transactionId": "2", "isSuccessful": true},
      {"productId": "gems_80", "transactionId": "3", "isSuccessful": true},
      {"productId": "gems_80", "transactionId": "4", "isSuccessful": false}])");
  const int64_t before = Held(ItemType::Gem);
  ExpectError("No such reward");
  for (int visit = 0; visit < 2; ++visit) {
    PopupUtility::LoadScene(PopupUtility::MenuScene).Forget();
    Play("wait 8");
    // The first gems_80 payment carries its bonus and the next one does not, 2 + 1 = 3 amounts;
    // the one marked as not successful adds nothing. The second visit must leave the sum as it is.
    EXPECT_EQ(Held(ItemType::Gem), before + 3 * InProduct("gems_80"));
    EXPECT_FALSE(Purchases().IsRestorePendingPurchasing());
  }
  // The payment that failed is not dropped but remains pending.
  EXPECT_TRUE(Purchases().IsPendingProduct("broken"));
}

}  // namespace
