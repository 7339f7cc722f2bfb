/*
 * Checks when the shop's offers open, close, come back and pay, with an IAPController that runs on
 * its own, without an app or a screen around it. The tests raise the account level or ask for a
 * condition check, move the server clock, and then read the outcome from the runtimes that the
 * controller hands out. Moving the clock goes together with an update of the controller, and some
 * offers also need an explicit reset call before they open again. The last test leaves the offers
 * aside and builds single conditions from text values, to compare them with records it has filled
 * in.
 */
#include "config/core/config_utils.h"
#include "config/shop/continuous_bundle_table.h"
#include "config/shop/iap_product_ids.h"
#include "config/shop/shop_table.h"
#include "domain/items/item_state.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"
#include "meta/shop/bundle_conditions.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/bundle_runtime_decorator.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/premium_card_runtimes.h"
#include "meta/shop/shop_offer_runtime.h"
#include "meta/shop/starter_pack_bundle_runtime.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "platform/core/scope.h"
#include "support/contents.h"
#include "support/player_test.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr int64_t kDay = 86400;

/// The offer controller on its own, with a clock that the test moves.
class OffersTest : public PlayerTest {
 protected:
  // The order counts: the clock is set up before the controller initializes, and the game data is
  // registered before the controller is injected from the scope.
  OffersTest() {
    TimeManager::Instance().Setup(TimeManager::NowLocal(), true);
    scope.RegisterInstance<IGameData>(gameData);
    offers.Inject(scope);
    offers.Initialize();
  }

  // The update belongs to the step: the tests read the offers right after this call, with no frame
  // loop running that could update the controller for them.
  void Pass(int64_t seconds) {
    TimeManager::Instance().AddTimeServer(seconds);
    offers.Update();
  }
  // Levels are stored from zero but shown from one, so ReachLevel(4) stores 3. The field is
  // written directly, which is why both checks are asked for by hand: the one for the level
  // trigger and the one without a trigger.
  void ReachLevel(int shown) {
    Player().AccountRoamingData->level = shown - 1;
    offers.CheckConditionBundle(TriggerBundleType::AccountLevel);
    offers.CheckConditionBundle();
  }
  std::shared_ptr<BundleRuntime> Offer(const char* product) { return offers.GetBundleRuntime<BundleRuntime>(product); }

  struct Game : Object, IGameData {
    HeroPower GetHeroPower() override { return {}; }
  } gameData;
  Scope scope;
  IAPController offers;
};

// The offer opens at level 4, stays for three days and returns fourteen days after it opened. A
// purchase ends this cycle for good, as the last part shows by letting another whole season go by.
TEST_F(OffersTest, AnOfferComesBackWithEachSeasonUntilItIsBought) {
  const auto offer = Offer("bundle_adventurer");
  ReachLevel(3);
  EXPECT_FALSE(offer->CanShowBundle());
  ReachLevel(4);
  EXPECT_TRUE(offer->CanShowNotiInShop());
  offer->TurnOffNotiInShop();
  // One second short of the three days, so exactly one second must remain; the next Pass(1) closes
  // the offer.
  Pass(3 * kDay - 1);
  EXPECT_TRUE(offer->CanShowBundle());
  EXPECT_EQ(offer->GetTimeRemain(), 1);
  Pass(1);
  EXPECT_FALSE(offer->CanShowBundle());
  EXPECT_FALSE(offer->CanBuy());  // from a window that still shows it
  EXPECT_LE(offer->GetTimeRemain(), 0);
  // 3 + 11 days make the 14 of a season. The shop notice that was turned off above must be on
  // again as well, so that state is also kept per season.
  Pass(11 * kDay);
  EXPECT_TRUE(offer->CanBuy());
  EXPECT_TRUE(offer->CanShowNotiInShop());

  offers.BuyBundle("bundle_adventurer");
  EXPECT_FALSE(offer->CanShowBundle());
  Pass(14 * kDay);
  EXPECT_FALSE(offer->CanShowBundle());
  // Once the offer is bought, the remaining time is reported as -1, not as a countdown to a next
  // season.
  EXPECT_EQ(offer->GetTimeRemain(), -1);
}

// This offer does not open by a condition check alone; CheckAndResetSaveData arms it. It then runs
// for 14400 seconds, which is 4 hours, and can be armed again only when more than 273600 seconds,
// or 76 hours, have passed since the first arming.
TEST_F(OffersTest, TheEnergyOfferIsArmedAnewAfterItsPause) {
  const auto offer = Offer("bundle_stamina");
  offers.CheckConditionBundle();
  EXPECT_FALSE(offer->CanShowBundle());
  offer->CheckAndResetSaveData();
  EXPECT_TRUE(offer->CanShowBundleInMainMenu());
  Pass(14400);
  EXPECT_FALSE(offer->CanShowBundle());
  // Brings the total to exactly 273600 seconds. The reset must still do nothing here, and succeed
  // one second later, which pins the limit as exclusive.
  Pass(273600 - 14400);
  offer->CheckAndResetSaveData();
  EXPECT_FALSE(offer->CanShowBundle());
  Pass(1);
  offer->CheckAndResetSaveData();
  EXPECT_TRUE(offer->CanShowBundle());
}

TEST_F(OffersTest, EverythingInTheStoreHasARuntime) {
  // The passes that go by experience and the events bring their own.
  for (const IapBaseItem* product : offers.Config->StoreProducts()) {
    const std::string& id = product->productId;
    const bool isLater = id.starts_with("event_") || id.starts_with("lottery_") || id.starts_with("gold_mine_") ||
                         id.starts_with("journey_");
    // Two flags are compared, so the check works both ways: a product with one of the prefixes
    // must have no runtime yet, and one without them must have it. The id is printed because the
    // loop goes on after a failure.
    EXPECT_NE(offers.GetBundleRuntime(id) != nullptr, isLater) << id;
  }
}

// The wrapper counts the call and then passes it on to the wrapped runtime. Without the forwarding
// the count would rise, but the rewards would not change.
TEST_F(OffersTest, AWrapperAddsToAPurchase) {
  struct Counted : BundleRuntimeDecorator {
    explicit Counted(std::shared_ptr<IBundleRuntime> source) : BundleRuntimeDecorator(std::move(source)) {}
    void BuyBundle() override {
      ++bought;
      BundleRuntimeDecorator::BuyBundle();
    }
    int bought = 0;
  } pack(offers.GetBundleRuntime("gems_80"));
  // The condition keeps the question, not its answer: the same object says false before the
  // purchase and true after it. It refers to the local pack, so it must not outlive it.
  const BoughtTriggerBundle isBought([&] { return pack.bought > 0; });
  EXPECT_FALSE(isBought.Validate());
  const size_t first = pack.Rewards().size();
  pack.BuyBundle();
  EXPECT_LT(pack.Rewards().size(), first);  // The first purchase's extra has gone.
  EXPECT_TRUE(isBought.Validate());
  // With nothing to ask, the condition counts as not met.
  EXPECT_FALSE(BoughtTriggerBundle({}).Validate());
}

// BundleIdUnlock is the index of the step that is next. Step 0 is free, step 1 is for an ad and
// step 2 is bought, so the test follows the index through 0, 1, 2 and 3 and back to 0.
TEST_F(OffersTest, ATrailIsTakenInOrderAndStartsAgainWithItsSeason) {
  ReachLevel(6);
  ASSERT_EQ(offers.GetContinuousBundlesCanShowInMenu().size(), 1);
  const auto trail = offers.GetContinuousBundlesCanShowInMenu()[0];
  const int64_t coins = Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Coin);
  trail->GetLevelController(0)->ClaimFree();
  EXPECT_EQ(Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Coin),
            coins + AmountIn(trail->GetLevelController(0)->Config().rewards, ItemType::Coin));
  // A purchase that completes out of turn must not skip the ad's reward.
  offers.BuyBundle("trail_0_2");
  EXPECT_EQ(trail->UserData().BundleIdUnlock, 1);
  trail->GetLevelController(1)->ClaimAds();
  // The first call takes the step that is now due and moves the index from 2 to 3. The repeated
  // one must leave it at 3.
  offers.BuyBundle("trail_0_2");
  offers.BuyBundle("trail_0_2");
  EXPECT_EQ(trail->UserData().BundleIdUnlock, 3);

  Pass(3 * kDay);
  EXPECT_FALSE(trail->CanShowBundle());
  Pass(11 * kDay);
  EXPECT_TRUE(trail->CanShowBundle());
  // The trail shows again after 3 + 11 days, and this call puts its progress back to the first
  // step for the new season.
  trail->CheckAndResetReward();
  EXPECT_EQ(trail->UserData().BundleIdUnlock, 0);
}

// Two monthly packs and one gem card are bought at the same moment. The packs add up to a stack of
// 2, while the free rerolls stay at 1.
TEST_F(OffersTest, SubscriptionsAddUpPayOnceADayAndEnd) {
  const auto pack = offers.MonthlyPacks[0];
  const auto card = offers.GetBundleRuntime<NewMonthlyPackBundleRuntime>(IAPProductIds::GemCard);
  for (const char* product : {IAPProductIds::MonthlyPack, IAPProductIds::MonthlyPack, IAPProductIds::GemCard}) {
    offers.BuyBundle(product);
  }
  EXPECT_EQ(pack->GetStack(), 2);
  EXPECT_TRUE(offers.IsFreeMonthlyRewardDaily());
  EXPECT_EQ(offers.FreeRerolls(), 1);
  EXPECT_TRUE(card->IsClaimedDaily());  // The purchase has paid this day.
  pack->ClaimDailyReward(false);
  EXPECT_FALSE(offers.IsFreeMonthlyRewardDaily());
  Pass(kDay);
  EXPECT_FALSE(card->IsClaimedDaily());
  EXPECT_TRUE(offers.IsFreeMonthlyRewardDaily());
  // 1 + 29 days make 30. That uses up the single card and one of the two packs, so the stack falls
  // from 2 to 1 instead of ending.
  Pass(29 * kDay);
  EXPECT_FALSE(card->IsActive());
  EXPECT_EQ(pack->GetStack(), 1);
  // The advertised total is what comes at once plus thirty daily rewards.
  EXPECT_EQ(pack->GetRewardTotals().at(0)->Quantity,
            pack->GetInstantReward().at(0)->Quantity + 30 * pack->GetDailyReward().at(0)->Quantity);
}

// Days are counted by midnights, not by 24 hours from the purchase. Bought 60 seconds before
// midnight, the pack is on day 0 after 1 second and on day 1 after 62.
TEST_F(OffersTest, AStarterPackOpensADayAtEachMidnight) {
  Pass(TimeManager::Instance().TimeRemainOfDaySeconds() - 60);
  offers.BuyBundle("starter_pack_3");
  const auto pack = offers.GetBundleRuntime<StarterPackBundleRuntime>("starter_pack_3");
  Pass(1);
  EXPECT_EQ(pack->CurrentDay(), 0);
  Pass(61);
  EXPECT_EQ(pack->CurrentDay(), 1);
  // However long the player stays away, the day stops at 2, the last of the three. Days that were
  // missed can still be claimed, and the pack expires once they are.
  Pass(10 * kDay);
  EXPECT_EQ(pack->CurrentDay(), 2);
  for (int day = 0; day < 3; ++day) pack->Claim(day);
  EXPECT_TRUE(pack->IsExpired());
}

// The second purchase comes on day 20 and starts a new span of 30 days; the 10 days left of the
// first are not added. One second before that span ends a ticket is still granted, and at its end
// none is.
TEST_F(OffersTest, ASweepCardStartsAnewAndItsTicketComesOnlyFromTheRaid) {
  const auto tickets = [] {
    return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::Ticket,
                                                                           static_cast<int>(TicketType::BossRaid));
  };
  const auto card = offers.GetBundleRuntime<BossRaidSweepCardBundleRuntime>(IAPProductIds::BossRaidSweepCard);
  const int64_t before = tickets();
  offers.BuyBundle(IAPProductIds::BossRaidSweepCard);
  Pass(20 * kDay);
  offers.BuyBundle(IAPProductIds::BossRaidSweepCard);
  // A new day alone must not pay a ticket; only GrantDailyTicket does.
  offers.NewDay();
  EXPECT_EQ(tickets(), before);
  card->GrantDailyTicket();
  EXPECT_EQ(tickets(), before + 1);
  Pass(30 * kDay - 1);
  card->GrantDailyTicket();
  EXPECT_EQ(tickets(), before + 2);
  Pass(1);
  card->GrantDailyTicket();
  EXPECT_EQ(tickets(), before + 2);
}

// The offer opens at level 5 and stays open even when the level falls again, so having opened is
// remembered rather than worked out anew from the level.
TEST_F(OffersTest, AShopOfferIsCountedByItsPeriod) {
  ReachLevel(4);
  const auto offer = offers.GetShopOffetRuntime(EOffer::Normal, EOfferCategory::Daily).at(1);
  EXPECT_FALSE(offer->CanShow());
  ReachLevel(5);
  EXPECT_TRUE(offer->CanShow());
  ReachLevel(1);
  EXPECT_TRUE(offer->CanShow());
  while (offer->CanBuy()) offer->BuyBundle();
  // The loop above ends only because each purchase is counted, so the count must have stopped
  // exactly at the limit. A day later the offer can be bought again.
  EXPECT_EQ(offer->UserData().Bougth, offer->Config().limit);
  Pass(kDay);
  EXPECT_TRUE(offer->CanBuy());
}

TEST_F(OffersTest, ConditionsReadTheRecords) {
  // Both values are passed as text and go through the same factory for each type, so the parsing
  // is tested along with the comparison.
  const auto passes = [&](TriggerBundleType type, const char* value1, const char* value2 = "") {
    BundleCondition condition;
    condition.conditionType = type;
    condition.conditionValue1 = value1;
    condition.conditionValue2 = value2;
    return BundleExtensions::CreateConditionBundle(condition, scope)->Validate();
  };
  using enum TriggerBundleType;
  auto& inventory = Player().InventoryRoammingData;
  // Sets up what the table below relies on: an epic item 40001, a weapon slot at 7, and 3 + 2
  // opened chests.
  inventory->AddItem(40001)->rarity = ItemRarity::Epic;
  inventory->GetSlotUserData(EquipmentType::Weapon).value = 7;
  Player().AnalyticsRoamingData->openChestHero = 3;
  Player().AnalyticsRoamingData->openChestGold = 2;
  Player().ShopRoammingData->BuyBundle("gems_80");
  // Levels are compared strictly: a slot at 7 passes against 6 but not against 7. An item that is
  // not owned fails even against 0, and -1 accepts any item. OpenChest adds both kinds of chest, 3
  // + 2 = 5, while OpenChestHero sees only its own 3 and fails at 4.
  const struct {
    TriggerBundleType type;
    const char* value1;
    const char* value2;
    bool passes;
  } cases[] = {
      {None, "", "", true},
      {TriggerBundleType{7}, "", "", true},
      {LevelAnyHero, "-1", "1000", false},
      {EquipmentLevel, "40001", "6", true},
      {EquipmentLevel, "40001", "7", false},
      {EquipmentLevel, "40003", "0", false},
      {EquipmentLevel, "-1", "6", true},
      {HasEquipment, "40001", "3;0", true},
      {HasEquipment, "40001", "", false},
      {HasEquipmentRarity, "Weapon;Epic", "-1", true},
      {HasEquipmentRarity, "Armor", "Epic;-1", false},
      {OpenChest, "5", "", true},
      {OpenChestHero, "4", "", false},
      {BuyBundle, "gems_80", "", true},
      {BuyBundle, "gems_500", "", false},
      {NonIAPPurchase, "", "", true},
      {TotalIAPPurchase, "0", "", false},
      {NotEnoughStamina, "", "", false},
      {PlayTimeSession, "100000", "", false},
  };
  for (const auto& [type, value1, value2, expected] : cases) {
    EXPECT_EQ(passes(type, value1, value2), expected) << fmt::format("{} {} {}", type, value1, value2);
  }
  // A mistake in a table must not keep the rest of the shop closed.
  ExpectError("AccountLevel");
  // The text is no number, so the condition reports the error announced above and counts as not
  // met, instead of throwing.
  EXPECT_FALSE(passes(AccountLevel, "four"));
}

}  // namespace
