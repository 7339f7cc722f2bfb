/*
 * Checks that a clock that runs ahead or behind neither costs the player progress nor gives more
 * than was earned. The cases share a pattern: change the record, move to a wrong day, perhaps act
 * there, move back and compare. A move changes the server time and then initializes the game
 * again, so controllers are fetched through small functions after each step instead of being kept.
 * The steps are days and add up: -28 and 28 are back at the start, while what remains of a sum is
 * time that truly passed.
 */
#include <gmock/gmock.h>

#include <ranges>

#include "arena/season/arena_mode_controller.h"
#include "combat/heroes/mastery_bonus.h"
#include "config/shop/iap_product_ids.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/season_event_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/idle_chest/idle_chest.h"
#include "meta/live_events/event_bundles.h"
#include "meta/menu_feature.h"
#include "meta/passes/game_pass.h"
#include "meta/passes/normal_pass.h"
#include "meta/seven_days/seven_day_controller.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "meta/star_event/event_star_controller.h"
#include "platform/core/scope.h"
#include "services/ads/mega_ads.h"
#include "support/app_test.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/utils/service_utils.h"

namespace {

constexpr int64_t kDay = 86400;

class WrongClockTest : public AppTest {
 protected:
  WrongClockTest() {
    BootToMenu();
    OpenEveryFeature();
    Play("wait 2");
    Move(0);
  }

  // The clock goes first, so that Initialize and the menu refresh work by the new day. Days may be
  // negative; 0 only starts the game again at the present time.
  static void Move(int64_t days) {
    TimeManager::Instance().AddTimeServer(days * kDay);
    Root().Initialize(true);
    for (const auto& feature : Root().Features) feature->OnMenuRefresh();
  }
  static Ref<IAPController> Shop() { return Global<AppScope>().scope->Resolve<IAPController>(); }
};

TEST_F(WrongClockTest, NoWrongClockCostsASeasonItsProgress) {
  const auto pass = [] {
    return Root().GamePass->GetGamePassCategoryController(GamePassCategoryType::EventGoldMineX2);
  };
  const auto stars = [] { return Root().EventStar->IsInEvent(); };
  Move(56);  // The back end lists no season that is over.
  ASSERT_TRUE(stars());
  pass()->AddExp(3);
  pass()->GetGroupController(0)->UserData->IsActivePremium = true;
  stars()->UserData().UnlockExchangeTier(1);
  SetHeld(ItemType::EventStarToken, 25, stars()->ID());
  Player().EventDiceRoammingData->chestPoint = 30;
  Player().EventLotteryRoammingData->continuePoint = 4;
  Player().EventSummerRoammingData->totalWeightFish = 12;
  const auto pulls = []() -> int& {
    EquipmentBannerSetEntity& banner = *Root().EquipmentBanner->EventSets.at(0);
    // The result is dropped: the call is made for its effect on the banner, before SeasonId
    // selects the pity counter to read.
    banner.GetServerConfig();
    return Player()
        .GachaRoammingData->GetPitySeason(banner.SeasonId(), GachaBoxType::EquipmentEventBanner, 0)
        .QuantityPity;
  };
  pulls() = 40;
  const auto stepOfTrail = []() -> int& {
    const auto trail = Shop()->GetContinuousBundleController(0);
    trail->CheckAndResetReward();
    return trail->UserData().BundleIdUnlock;
  };
  Shop()->GetContinuousBundleController(0)->UserData().timeTrigger = TimeManager::Instance().NowInSeconds();
  stepOfTrail() = 2;

  // Lists nine kinds of progress in a fixed order, flags as 0 or 1, so that two moments can be
  // compared as whole vectors.
  const auto reached = [&] {
    return std::vector<int64_t>{pass()->Exp(),
                                pass()->GetGroupController(0)->UserData->IsActivePremium,
                                stars()->UserData().GetExchangeUserData(1).IsUnlock,
                                Held(ItemType::EventStarToken, stars()->ID()),
                                Player().EventDiceRoammingData->chestPoint,
                                Player().EventLotteryRoammingData->continuePoint,
                                pulls(),
                                stepOfTrail(),
                                static_cast<int64_t>(Player().EventSummerRoammingData->totalWeightFish)};
  };
  const std::vector<int64_t> before = reached();
  Move(28);
  EXPECT_THAT(reached(), testing::Each(0));
  // On to day 56 and then back to day 0: the progress of the first season has to survive two later
  // ones.
  Move(28);
  Move(-56);
  EXPECT_EQ(reached(), before);
  // The looks back reach 56 days, just as far as the first move went ahead, so the seasons they
  // land in are still listed.
  for (const int64_t days : {-28, -56}) {
    Move(days);
    Move(-days);
    EXPECT_EQ(reached(), before) << days;
  }
}

TEST_F(WrongClockTest, APassThatWasPaidForByAWrongClockIsOpenOnceThatIsRightAndPaysForEachLevelOnce) {
  const auto group = [] {
    return Root()
        .GamePass->GetGamePassCategoryController(GamePassCategoryType::BattlePassNormal)
        ->GetGroupController(0);
  };
  // Counts the premium rewards that are due up to a level. The free ones are marked as claimed
  // first so that they do not count, then exactly the missing exp is added: a level at 500 with
  // 200 in hand adds 300.
  const auto takeUpTo = [&](int level) {
    for (int i = 0; i < group()->Count(); ++i) group()->GetLevelIndexController(i).UserData->IsClaimedFree = true;
    group()->CategoryController->AddExp(group()->GetLevelIndexController(level).Config->exp - group()->Exp());
    int lastIndex = -1;
    return static_cast<int>(group()->GetRewardOnClaim(lastIndex).size());
  };
  // From the day on which the clock is right to where the pass is bought, and on until it is right again.
  for (const std::vector<int>& ways : {std::vector{-28, 28}, {84, -112, 28}, {-28, 56, -28}}) {
    SCOPED_TRACE("bought at " + std::to_string(ways.front()));
    // Each way adds up to 0, such as 84 - 112 + 28, so its last step ends on the right day. Only
    // the first step is taken before the purchase.
    Move(ways.front());
    Shop()->GetBundleRuntime(group()->ProductId())->BuyBundle();
    // Level 0 is paid here, under the wrong clock, which is why only Count() - 1 rewards are left
    // below.
    EXPECT_EQ(takeUpTo(0), 1);
    for (const int days : ways | std::views::drop(1)) Move(days);
    EXPECT_TRUE(group()->UserData->IsActivePremium);
    EXPECT_EQ(takeUpTo(group()->Count() - 1), group()->Count() - 1);
    Move(29);
    EXPECT_FALSE(group()->UserData->IsActivePremium) << "The next season is for sale";
    Move(280);
  }
  // A computer with two systems, one of which is hours behind.
  Move(BattlePassNormalController::GetTimeRemain() / kDay + 1);
  // The move above goes just past the end of the season: with 27 and a half days left it takes 28,
  // half a day into the next.
  Shop()->GetBundleRuntime(group()->ProductId())->BuyBundle();
  Move(-1);
  EXPECT_FALSE(group()->UserData->IsActivePremium) << "Its season is about to begin";
  Move(-19);
  Move(20);
  EXPECT_EQ(takeUpTo(group()->Count() - 1), group()->Count()) << "A look at the season before uses nothing up";
  // What a clock that was ahead has paid for is used up before its season comes, whatever has been paid for since.
  for (int season = 0; season < 3; ++season) Move(29);
  Shop()->GetBundleRuntime(group()->ProductId())->BuyBundle();
  Move(-58);
  EXPECT_EQ(takeUpTo(group()->Count() - 1), group()->Count());
  Move(29);
  EXPECT_FALSE(group()->UserData->IsActivePremium);
  Shop()->GetBundleRuntime(group()->ProductId())->BuyBundle();
  EXPECT_EQ(takeUpTo(group()->Count() - 1), group()->Count());
  // 29 and 29 make up for the 58, so this is the season in which the pass was bought ahead. It was
  // spent two seasons earlier and must not open this one as well.
  Move(29);
  EXPECT_FALSE(group()->UserData->IsActivePremium);
}

TEST_F(WrongClockTest, APaymentThatComesOnceTheClockIsRightOpensTheSeasonThatRuns) {
  const auto group = [] {
    return Root().GamePass->GetGamePassCategoryController(GamePassCategoryType::EventLottery)->GetGroupController(0);
  };
  Move(-28);
  // Only brings up the store card. The payment follows at the tap, after the clock is right, and
  // has to go to the season that runs then.
  Utils::PurchaseWithId(group()->ProductId());
  Play("wait-for StoreCard \n wait 1");
  Move(28);
  Play("tap StoreCard/Buy \n wait 2");
  EXPECT_TRUE(group()->UserData->IsActivePremium);
}

TEST_F(WrongClockTest, ACalendarThatAClockAheadHasBegunBeginsOnce) {
  DailyLoginUserData& week = Player().DailyLoginRoammingData->weekly;
  Move(3);
  // Begins the week by a clock three days ahead. Back on the right day, the start must have moved
  // to today instead of lying in the future.
  week.timeStart = TimeManager::Instance().StartTimeOfDaySeconds();
  Move(-3);
  const int64_t start = TimeManager::Instance().StartTimeOfDaySeconds();
  for (int day = 0; day < 4; ++day) {
    EXPECT_EQ(week.timeStart, start) << day;
    week.GetWeeklyDay(day).Claim();
    week.claimedToDay = true;
    // Steps of -1, 1 and 1 look at the day before and then go on by one day, so the loop covers
    // four days without the week starting again.
    for (const int look : {-1, 1, 1}) Move(look);
  }
}

TEST_F(WrongClockTest, ACardPaysOnAsManyDaysAsWereBoughtHoweverTheClockTurns) {
  const auto card = [] { return Shop()->GetBundleRuntime<SubscriptionBundleRuntime>(IAPProductIds::MonthlyPack); };
  const auto& sweeps = Player().PremiumCardsRoamingData->GoldMinePremiumCards;
  // By how much the clock is wrong on the day of the purchase, and on the six days after.
  for (const auto& [bought, later] : {std::pair{0, 0}, {400, 0}, {-40, -40}, {0, 400}, {0, -400}, {-9000, 0}}) {
    SCOPED_TRACE(fmt::format("wrong by {} days, then by {}", bought, later));
    int paid = 0, swept = 0;
    // Counts the day before claiming, because a claimed card no longer counts as due. The sweep
    // card has nothing to claim and counts by being active on that day.
    const auto spendDay = [&] {
      Shop()->Update();
      paid += card()->IsActive() && !card()->IsClaimedDaily();
      card()->ClaimDailyReward(false);
      swept += sweeps.IsActive;
      Move(1);
    };
    Move(bought);
    Player().PeriodsRoamingData->Clock = {};  // It may be the first that the player has.
    card()->BuyBundle();
    Shop()->GetBundleRuntime(IAPProductIds::GoldMineSweepCard)->BuyBundle();
    Shop()->Update();
    Move(-bought);
    Move(later);
    for (int day = 0; day < 6; ++day) spendDay();
    Move(-later);
    EXPECT_LE(card()->RemainTime(), 30 * kDay);
    // With the six days above these make 56, well beyond 30, so both cards run out within the
    // count.
    for (int day = 0; day < 50; ++day) spendDay();
    EXPECT_NEAR(paid, 30, 1) << "A card that is bought at noon ends at noon";
    EXPECT_NEAR(swept, 30, 1);
    Move(1000);
    Shop()->Update();
  }
  card()->BuyBundle();
  for (const int days : {40, -1}) {
    Move(days);
    Shop()->Update();
    EXPECT_FALSE(card()->IsActive()) << "It is over by either clock, whoever has not played";
  }
  // Now 19 days after the first purchase (40 - 1 - 20), whose card ends at day 30. The card bought
  // here is looked at on day 39 and must have nearly 30 days left; counted from the old end it
  // would have 21.
  Move(-20);
  card()->BuyBundle();
  Move(20);
  EXPECT_GE(card()->RemainTime(), 29 * kDay) << "The next one isn't counted from the old one's end";
}

TEST_F(WrongClockTest, ACardBoughtAgainByAClockAheadKeepsTheDaysThatItHad) {
  const auto card = [] { return Shop()->GetBundleRuntime<SubscriptionBundleRuntime>(IAPProductIds::MonthlyPack); };
  for (const int ahead : {20, 40}) {  // By the latter the first one has ended.
    card()->BuyBundle();
    Shop()->Update();
    Move(ahead);
    Shop()->Update();
    card()->BuyBundle();
    Move(-ahead);
    Shop()->Update();
    // Two cards of 30 days make 60, less the moments that passed. The days bought ahead are added
    // to the first card's, even if that had ended by the wrong clock.
    EXPECT_GE(card()->RemainTime(), 59 * kDay) << ahead;
    Move(1000);
    Shop()->Update();
  }
}

TEST_F(WrongClockTest, ALookIntoTomorrowLeavesEachDayItsOwn) {
  const auto held = [] {
    std::vector<int64_t> counts{Held(ItemType::DailyQuestPoint)};
    for (const TicketType type : {TicketType::Tower, TicketType::GoldMine, TicketType::Survival}) {
      counts.push_back(Held(ItemType::Ticket, static_cast<int>(type)));
    }
    return counts;
  };
  const auto pack = [] {
    return Shop()->GetBundleRuntime<EventDiceBundleItemController>(Shop()->Config->eventDice.at(0).productId);
  };
  const std::vector<int64_t> fresh = held();
  EXPECT_THAT(fresh, testing::ElementsAre(0, 3, 1, 2));
  for (int type = 0; type < 5; ++type) SetHeld(ItemType::Ticket, 6, type);
  const std::vector<int64_t> bought = held();
  Move(1);
  Move(-1);
  EXPECT_EQ(held(), bought);
  for (int type = 0; type < 5; ++type) SetHeld(ItemType::Ticket, 0, type);
  SetHeld(ItemType::DailyQuestPoint, 60);
  pack()->BuyFree();

  const std::vector<int64_t> spent = held();
  const int64_t calendar = Player().DailyLoginRoammingData->weekly.timeStart;
  // There and back each time. The arena's refresh is set on the wrong day on purpose and must
  // still lie less than a day ahead once the clock is right.
  for (const int day : {1, -3, 40, -9500}) {
    Move(day);
    Root().ArenaMode->SetTimeRefreshLeaderboard();
    Move(-day);
    EXPECT_EQ(Player().DailyLoginRoammingData->weekly.timeStart, calendar) << day;
    EXPECT_LT(Root().ArenaMode->GetTimeRefreshLeaderboard(), kDay) << day;
    EXPECT_EQ(held(), spent) << day;
    EXPECT_FALSE(pack()->CanBuy()) << day;
  }
  Move(1);
  EXPECT_EQ(held(), fresh);
  EXPECT_TRUE(pack()->CanBuy());

  Move(60);
  Shop()->GetBundleRuntime(IAPProductIds::GoldMineSweepCard)->BuyBundle();
  Shop()->Update();
  Move(1);
  const std::vector<int64_t> withCard = held();
  // Changes the time without Initialize, unlike Move, so that the Update below sees the card ended
  // before Move(0) begins the new day.
  TimeManager::Instance().AddTimeServer(40 * kDay);
  Shop()->Update();  // The card has run out before the day begins.
  Move(0);
  Move(-40);
  EXPECT_EQ(held(), withCard);
}

TEST_F(WrongClockTest, WhatWasDoneByAClockThatWasAheadHoldsNothingUp) {
  const DateTime now = TimeManager::Instance().Now();
  IdleChestRoamingData& chest = *Player().IdleChestRoamingData;
  Move(300);
  const DateTime then = TimeManager::Instance().Now();
  chest.lastTimeClaimed = chest.lastTimeHunted = then;
  chest.quickHuntCount = chest.adWatchCount = 0;
  chest.lastTimeQuickHunted = chest.lastTimeClaimedDailyReward = then;
  Player().DailyLoginRoammingData->weekly.timeStart = TimeManager::Instance().StartTimeOfDaySeconds();
  Player().CurrencyRoammingData->TimeCooldowEnergy = TimeManager::Instance().NowInSeconds();
  MegaAds::Count(AdsType::MegaAds);
  Player().PremiumCardsRoamingData->BossRaidPremiumCards.EndTime = TimeManager::Instance().NowInSeconds();
  Player().MasteryRoamingData->timeBoots = TimeManager::Instance().NowInSeconds() + 3600;
  Move(-300);
  // The boost was to last 3600 seconds from day 300. After the return it must still run, but not
  // for 300 days: one day later it is over.
  EXPECT_TRUE(MasteryBonus::IsBoostRunning());
  EXPECT_LT(chest.lastTimeClaimed, now.AddDays(2)) << "A full chest was taken";
  EXPECT_GT(chest.lastTimeClaimed, now);
  EXPECT_GT(chest.quickHuntCount, 0);
  EXPECT_FALSE(IdleChestExtensions::IsDailyRewardTaken());
  EXPECT_EQ(MegaAds::StepsToday(), 0);
  EXPECT_EQ(Player().DailyLoginRoammingData->weekly.timeStart, TimeManager::Instance().StartTimeOfDaySeconds());
  Play("skip-time 1 \n wait 1");
  EXPECT_LE(Player().CurrencyRoammingData->TimeCooldowEnergy, TimeManager::Instance().NowInSeconds());
  EXPECT_GT(Player().PremiumCardsRoamingData->BossRaidPremiumCards.EndTime, now.ToUnixSeconds())
      << "A card keeps its end";
  Move(1);
  EXPECT_FALSE(MasteryBonus::IsBoostRunning());
  // 1 and 299 add up to 300, the day on which the hunts, the reward and the ad were used, and that
  // day must still remember it.
  Move(299);
  EXPECT_EQ(chest.quickHuntCount, 0);
  EXPECT_TRUE(IdleChestExtensions::IsDailyRewardTaken());
  EXPECT_EQ(MegaAds::StepsToday(), 1);
}

TEST_F(WrongClockTest, NoWrongClockBringsAFreeChestSooner) {
  const auto isFree = [] { return Root().GetAdsRuntime(AdsType::GachaEquipmentNormal)->CanShowAds(); };
  ASSERT_TRUE(isFree());
  Root().GetAdsRuntime(AdsType::GachaEquipmentNormal)->CooldownAds();
  // The steps lead to days -1, 0, -30, 0, 28 and 0, seen from the right one. Only on day 28 is the
  // wait over, and that look must not leave the chest free once back on day 0.
  for (const int day : {-1, 1, -30, 30, 28, -28}) {
    Move(day);
    EXPECT_EQ(isFree(), day == 28) << day;
  }
  Move(2);
  EXPECT_TRUE(isFree());
}

TEST_F(WrongClockTest, WhatRunsFromItsBeginningOnHasAllItsTimeAndNoMore) {
  const auto offer = [] { return Shop()->GetBundleRuntime<BundleRuntime>("bundle_adventurer"); };
  const auto trail = [] { return Shop()->GetContinuousBundleController(0); };
  Player().SevenDayRoammingData->timeStart = TimeManager::Instance().StartTimeOfDaySeconds();
  Move(60);
  offer()->UserData() = {.productId = offer()->ProductId(), .timeTrigger = TimeManager::Instance().NowInSeconds()};
  trail()->UserData().timeTrigger = TimeManager::Instance().NowInSeconds();
  Move(-60);
  const auto left = [&] {
    return std::vector<int64_t>{offer()->GetTimeRemain(), trail()->GetTimeRemain(), SevenDayController::GetTimeRemain(),
                                BattlePassNormalController::GetTimeRemain()};
  };
  const std::vector<int64_t> before = left();
  // Offer and trail were started by a clock 60 days ahead, yet they have their full 3 days and not
  // 63.
  EXPECT_THAT(before, testing::ElementsAre(3 * kDay, 3 * kDay, testing::Gt(13 * kDay), testing::Gt(27 * kDay)));
  Move(-30);
  Move(30);
  EXPECT_EQ(left(), before);
  for (const int days : {-20, 5, 9, 6}) Move(days);
  EXPECT_EQ(left(), before) << "after several wrong clocks in a row";
}

TEST_F(WrongClockTest, TrialsThatBeganWhileTheClockWasBehindBeginWhenItIsPutRight) {
  const auto daysLeft = [] { return SevenDayController::GetTimeRemain() / kDay; };
  Move(-400);
  MasteryBonus::Boost(3600);
  // Cleared so that the call below begins the trials by the clock that is 400 days behind.
  Player().SevenDayRoammingData->timeStart = 0;
  Root().CheckAndInitSevenDay();
  const int64_t before = daysLeft();
  // Two days pass before the clock is put right. They are not charged, as the trials must still
  // have all the days they began with.
  Move(2);
  Move(400);
  EXPECT_EQ(daysLeft(), before);
  EXPECT_TRUE(MasteryBonus::IsBoostRunning());
  Move(-410);
  Move(410);
  EXPECT_EQ(daysLeft(), before) << "nor do they gain one";
}

TEST_F(WrongClockTest, TrialsThatBeganByAClockThatWasAheadComeNoSecondTime) {
  Move(60);
  Player().SevenDayRoammingData->timeStart = TimeManager::Instance().StartTimeOfDaySeconds();
  Move(-60);
  EXPECT_GT(SevenDayController::GetTimeRemain(), 13 * kDay);
  // 63 days in all, which goes beyond day 60, the wrong day on which the trials were begun. They
  // must have ended before it and not start over there.
  for (int week = 0; week < 9; ++week) Move(7);
  EXPECT_LT(SevenDayController::GetTimeRemain(), 0);
}

}  // namespace
