/*
 * Exercises the dice event by changing its record and season data directly, then calling the
 * controller or driving the menu with a play script. The fixture boots the app, opens the features
 * and grants 100 dice, so balances such as 90 or 99 read as what a test spent. Controller, record
 * and screens share one player state: a change made through the controller is expected to show on
 * an open popup, and a tap is expected to land in the record. Season tests edit the server data
 * first and then call CheckAndResetEvent, which compares it with the record.
 */
#include "config/live_events/dice_table.h"
#include "config/shop/shop_table.h"
#include "domain/records/account_record.h"
#include "domain/records/quest_record.h"
#include "domain/records/season_event_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/dice/event_dice_controller.h"
#include "meta/live_events/event_bundles.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/scope.h"
#include "server/title/server_manager.h"
#include "support/app_test.h"
#include "support/contents.h"
#include "ui/framework/features/go_to.h"

namespace {

class DiceEventTest : public AppTest {
 protected:
  DiceEventTest() {
    BootToMenu();
    OpenEveryFeature();
    Root().Initialize(true);
    // Marks the announcement as already shown, so that it does not open over the menu the scripts
    // tap on.
    Record().showedPopupMainMenu = true;
    SetHeld(ItemType::EventDiceCurrency1, 100);
  }

  // Resolved from the app scope on each call, so no test keeps a pointer of its own.
  static EventDiceController& Event() { return *Global<AppScope>().scope->Resolve<EventDiceController>(); }
  static EventDiceRoammingData& Record() { return *Player().EventDiceRoammingData; }
  void Open() {
    // The navigation is not awaited here; the script below waits for the screen instead.
    PopupUtility::GoTo(GotoType::EventDice).Forget();
    Play("wait-for ScreenEventDice \n wait 2");
  }
};

TEST_F(DiceEventTest, ARollLapsTheBoardAndCostsAndPaysAsManyTimesAsItsBonus) {
  // Three steps take the bonus to 10, which multiplies both the price and the reward.
  for (int i = 0; i < 3; ++i) Event().AddBonus();
  Record().currentBox = 20;
  const int64_t letters = Held(ItemType::Redletter);
  const ItemPtr reward = Event().DiceComplete(7);
  // The board has 24 boxes: 20 + 7 = 27, and 27 - 24 = 3.
  EXPECT_EQ(Record().currentBox, 3);
  EXPECT_EQ(Held(ItemType::EventDiceCurrency1), 90);
  EXPECT_EQ(reward->Quantity, 10 * Event().Config->GetRewardBox(3, Event().ConfigId()).quantity);
  EXPECT_EQ(Held(ItemType::Redletter), letters + reward->Quantity);
}

TEST_F(DiceEventTest, TheEndlessChestPaysForEveryFullLoopAndKeepsTheRest) {
  Record().chestPoint = 240;
  EXPECT_FALSE(Event().CanClaimChest(6));
  Record().chestPoint = 310;
  const int64_t letters = Held(ItemType::Redletter);
  Event().ClaimChest(6);
  EXPECT_EQ(Held(ItemType::Redletter), letters + 2 * AmountIn(Event().LastChestConfig().rewards, ItemType::Redletter));
  // Two loops were paid at 50 points each: 310 - 100 = 210. The remainder stays in the record
  // towards the next loop.
  EXPECT_EQ(Record().chestPoint, 210);
  Event().ClaimChest(1);
  // The second claim of an ordinary chest pays nothing, so the balance rises by 3 once, from 100
  // to 103.
  Event().ClaimChest(1);
  EXPECT_EQ(Held(ItemType::EventDiceCurrency1), 103);
}

// A changed start date begins a new season, while a lower number alone does not. Quests are stored
// per ConfigId, so a set that returns still holds the marks of its earlier use and has to be
// cleared as well.
TEST_F(DiceEventTest, AnotherStartOfTheSeasonBeginsItAnewWithTheBoardOfItsSet) {
  Record().chestPoint = 50;
  Record().currentBox = 5;
  Record().GetExchangeUserData(0).value = 3;
  BaseServerData& season = *ServerManager::Instance()->EventDice.ServerData;
  --season.SeasonId;
  Event().CheckAndResetEvent();
  EXPECT_EQ(Record().chestPoint, 50) << "the same season under a lower number";
  season.StartDate = season.StartDate.AddSeconds(1);
  season.ConfigId = season.ConfigId == 1 ? 2 : 1;
  QuestCategoryUserData& quests =
      Player().QuestRoammingData->GetQuestCategory(QuestCategoryType::EventDice, season.ConfigId);
  quests.GetQuestUserData(5).Received = true;
  Event().CheckAndResetEvent();
  EXPECT_FALSE(quests.GetQuestUserData(5).Received) << "by the season that had this set before";
  EXPECT_EQ(Record().chestPoint + Record().currentBox, 0);
  // Comparing the data pointers shows that the controller looks at the table's own boxes for the
  // new set and not at those of the old one.
  EXPECT_EQ(Event().BoxConfigs.data(), Event().Config->GetBox(season.ConfigId).data());
  EXPECT_TRUE(Event().ExchangeItems().at(0)->CanBuy());
  Event().CountLoginDay();
  EXPECT_EQ(Record().amountDailylogin, 1);
}

TEST_F(DiceEventTest, AnExchangeThatStaysOpenIntoTheNextSeasonShowsItsOffers) {
  Event().ExchangeItems().at(5)->Buy(5);
  Open();
  Play("tap ExchangeShop \n wait-for PopupEventDiceExchangeShop \n expect Items shop/event_limit 0 5");
  // A higher season number is enough for a reset. The popup is still open at this point and has to
  // redraw itself from 0 of 5 left to 5 of 5.
  ServerManager::Instance()->EventDice.ServerData->SeasonId += 1;
  Event().CheckAndResetEvent();
  Play("expect Items shop/event_limit 5 5");
}

TEST_F(DiceEventTest, ARollThatWasCutShortComesAgainAndLeavingTheBoardCompletesIt) {
  // A pending roll of 2 and 3 stands for one that was interrupted earlier. Leaving 1.2 seconds
  // after the tap must still move the piece by 5, clear the stored numbers and charge a single
  // die.
  Event().SetPendingRoll(2, 3);
  Open();
  Play("tap Actions/Dice \n wait 1.2 \n back \n wait 2");
  EXPECT_EQ(Record().currentBox, 5);
  EXPECT_EQ(Record().randomNumber1, 0);
  EXPECT_EQ(Held(ItemType::EventDiceCurrency1), 99);
  Open();
  Event().IsAutoDice = true;
  Play("go-home");
  EXPECT_FALSE(Event().IsAutoDice) << "left before the wheel came";
}

TEST_F(DiceEventTest, ARollThatIsLeftForTheShopIsOverOnTheWayBack) {
  Open();
  Play("tap Actions/Dice \n wait 0.3 \n tap Plus \n wait-for ScreenShop \n wait 1 \n back \n wait-gone ScreenShop");
  Play("expect Wallet/Dice 99");
}

// The price is checked again on confirmation: the first dialog opens with 650 held, but only 100
// are left when Yes is tapped, so nothing is bought. The second attempt pays 600 and leaves 50.
TEST_F(DiceEventTest, AnExchangeIsMadeOnceItIsConfirmedWhileItCanStillBePaid) {
  SetHeld(ItemType::Redletter, 650);
  const auto offer = Event().ExchangeItems().at(0);
  offer->Buy();
  Play("wait-for Yes \n wait 1");
  SetHeld(ItemType::Redletter, 100);
  Play("tap Yes \n wait 1");
  EXPECT_EQ(offer->UserData->value, 0);
  SetHeld(ItemType::Redletter, 650);
  offer->Buy();
  Play("wait-for Yes \n wait 1 \n tap Yes \n wait 1");
  EXPECT_EQ(offer->UserData->value, 1);
  EXPECT_EQ(Held(ItemType::Redletter), 50);
  Play("back \n wait-gone PopupRewardItem");

  Open();
  SetHeld(ItemType::Redletter, 60);
  Play("tap ExchangeShop \n wait-for PopupEventDiceExchangeShop \n wait 1");
  Event().ExchangeItems().at(4)->Buy();  // Energy, whose arrival changes no other currency.
  Play("wait-for Yes \n wait 1 \n tap Yes \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem");
  Play("expect Items shop/event_limit 4 5");
}

TEST_F(DiceEventTest, AFreePackIsBackOnTheNextDay) {
  const auto pack = Global<AppScope>().scope->Resolve<IAPController>()->GetBundleRuntime<EventDiceBundleItemController>(
      Global<AppScope>().scope->Resolve<IAPController>()->Config->eventDice.at(0).productId);
  // The second free purchase on the same day, further down, has to leave the dice balance
  // unchanged.
  pack->BuyFree();
  EXPECT_FALSE(pack->CanBuy());
  const int64_t dice = Held(ItemType::EventDiceCurrency1);
  pack->BuyFree();
  EXPECT_EQ(Held(ItemType::EventDiceCurrency1), dice);
  Play("skip-time 86400 \n wait 1");
  EXPECT_TRUE(pack->CanBuy());
}

using NewDiceEventTest = AppTest;

// Starts without opening the features by hand, so the event is unlocked by reaching level 8 and
// has to count that day towards its quests at once.
TEST_F(NewDiceEventTest, ItsQuestsCountFromTheLevelThatOpensIt) {
  BootToMenu();
  Player().AccountRoamingData->SetLevel(8);
  Play("wait 3 \n go-home");
  EXPECT_TRUE(Root().questManager->EventDice.CanClaim()) << "the first day";
}

}  // namespace
