/*
 * The journey pass is tested through a whole season: experience raises its level, a free and a
 * bought lane pay rewards, and CheckAndRefresh compares the season's start with the clock to end
 * it or bring it back. What was reached but not claimed goes into battlePassRewardsPreSeason, and
 * opening the screen pays it out. Tests move either the recorded start or the clock, and must call
 * CheckAndRefresh or Initialize before the season follows.
 */
#include "config/core/config_utils.h"
#include "config/passes/game_pass_table.h"
#include "config/quests/quest_table.h"
#include "domain/records/analytics_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/passes/game_pass.h"
#include "meta/passes/normal_pass.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/scope.h"
#include "support/app_test.h"
#include "ui/framework/utils/service_utils.h"

namespace {

/// A new account is on the journey pass from its first day on.
class JourneyPassTest : public AppTest {
 protected:
  JourneyPassTest() { BootToMenu(); }

  static GamePassRoamingData& Record() { return *Player().GamePassRoamingData; }
  // Looked up at each call, so a test does not hold on to a track from before a refresh or a new
  // set-up.
  static GamePassGroupController& Track() {
    return *Root()
                .GamePass->GetGamePassCategoryController(GamePassCategoryType::BattlePassNormal)
                ->GetGroupController(0);
  }
  void Open() {
    Play("wait 2");
    OpenScreen("ScreenBattlePassNormal");
  }
};

TEST_F(JourneyPassTest, QuestsRaiseItAndABoughtLanePaysAllItsLevelsInOneClaim) {
  ASSERT_GE(Record().timeStartBattlePassNormal, 1);
  // 830 points give level 4. Levels count from 0, so five of them, 0 to 4, can be claimed. The
  // popup is suppressed to keep it from covering the pass.
  Utils::AddRewards(MakeItem(ItemType::BattlePassExp, 830), "test", {.showPopup = false});
  EXPECT_EQ(Track().Level(), 4);
  Open();
  // A reward in a lane that is not bought only tells what it is.
  Play("tap UIBattlePassNormalLevel/Premium \n wait 1");
  EXPECT_FALSE(Track().GetLevelController(0)->UserData->IsClaimedFree);
  // One tap on a single free reward claims all five reached levels.
  Play("tap UIBattlePassNormalLevel/Free \n wait 2 \n back \n wait 1");
  for (int level = 0; level < 5; ++level) EXPECT_TRUE(Track().GetLevelController(level)->UserData->IsClaimedFree);

  Play(
      "tap Unlock \n wait-for ScreenBuyBattlePassNormal \n wait 1 \n tap Normal/Buy \n wait-for StoreCard \n tap "
      "StoreCard/Buy \n wait 3");
  ASSERT_TRUE(Track().UserData->IsActivePremium);
  // Noted after the purchase, so the gain comes from the claim alone.
  const int64_t before = Held(ItemType::Gem);
  Track().OnClaim();
  EXPECT_GT(Held(ItemType::Gem), before);
  EXPECT_FALSE(Track().CanShowNoti());
}

TEST_F(JourneyPassTest, TheBonusChestTakesAllThatTheQuestsOfASeasonPay) {
  // Adds up the experience that all the daily quests pay on one day, leaving out their other
  // rewards.
  int64_t daily = 0;
  for (const auto& quest : ConfigUtils::GetDatabase<QuestScriptableObject>()->dailyQuestNormalNew) {
    for (const BaseItemConfig& reward : quest.rewards) {
      if (reward.itemType == ItemType::BattlePassExp) daily += reward.quantity;
    }
  }
  constexpr int kDates = 29;  // that a season may touch
  Track().CategoryController->AddExp(static_cast<int>(kDates * daily));
  const int each = ConfigUtils::GetDatabase<GamePassScriptableObject>()->expRequiredBattlePassNormal;
  const BattlePassNormalController& pass = *Root().BattlePassNormal;
  EXPECT_GT(pass.LoopsDue(), 0);
  // No limit may cut the loops short, and a remainder does not count: with 200 for each loop, 450
  // extra points would make 2 loops.
  EXPECT_EQ(pass.LoopsDue(), pass.ExtraExp() / each);
}

TEST_F(JourneyPassTest, ASeasonThatEndsBanksWhatWasLeftAndStartsAnew) {
  Track().CategoryController->AddExp(2900 + 7 * 200);
  Track().UserData->LimitLoop = 8;
  Track().UserData->IsActivePremium = true;
  // Moved back by exactly one season the pass is still the old one; a single second more ends it.
  // The two checks pin down that border.
  Record().timeStartBattlePassNormal -= BattlePassNormalController::kSeasonSeconds;
  Root().BattlePassNormal->CheckAndRefresh(false);
  EXPECT_EQ(Record().battlePassNormalseasonId, 0);
  Record().timeStartBattlePassNormal -= 1;
  Root().BattlePassNormal->CheckAndRefresh(false);
  EXPECT_EQ(Record().battlePassNormalseasonId, 1);
  EXPECT_EQ(Track().Exp(), 0);
  EXPECT_FALSE(Track().UserData->IsActivePremium);
  // A copy of the list, since the next refresh works on the record itself.
  const ItemList banked = Record().battlePassRewardsPreSeason;
  ASSERT_FALSE(banked.empty());
  Record().timeStartBattlePassNormal -= BattlePassNormalController::kSeasonSeconds + 1;
  Root().BattlePassNormal->CheckAndRefresh(false);
  EXPECT_EQ(Record().battlePassRewardsPreSeason.size(), banked.size()) << "One more season away takes nothing";

  const int64_t before = Held(ItemType::Gem);
  Open();
  Play("wait-for PopupRewardItem");
  EXPECT_GT(Held(ItemType::Gem), before);
  EXPECT_TRUE(Record().battlePassRewardsPreSeason.empty());
}

TEST_F(JourneyPassTest, ALaneThatIsPaidAfterTheSeasonsEndIsTheNextOnes) {
  Track().CategoryController->AddExp(830);
  // With the free lane claimed in full there is nothing left to bank. Anything in the bank at the
  // end could only come from the lane bought late.
  for (int level = 0; level < 5; ++level) Track().GetLevelController(level)->UserData->IsClaimedFree = true;
  // The season is over by the clock, but no refresh has run yet, so the purchase still meets the
  // old season's data. The refresh after it must carry the paid lane over into season 1.
  Record().timeStartBattlePassNormal -= BattlePassNormalController::kSeasonSeconds + 1;
  Track().CategoryController->UserData->timeEnd = TimeManager::Instance().NowInSeconds() - 1;
  Global<AppScope>().scope->Resolve<IAPController>()->BuyBundle(Track().ProductId());
  Root().BattlePassNormal->CheckAndRefresh(false);
  EXPECT_EQ(Record().battlePassNormalseasonId, 1);
  EXPECT_TRUE(Track().UserData->IsActivePremium);
  EXPECT_TRUE(Record().battlePassRewardsPreSeason.empty());
}

TEST_F(JourneyPassTest, APaymentThatCrossesTheSeasonsEndAlsoBringsWhatWasReached) {
  Track().CategoryController->AddExp(830);
  Root().BattlePassNormal->CheckAndRefresh(false);
  int lastIndex = 0;
  // Called for its effect, as the returned rewards are not used: after it the free lane has
  // nothing left to bank, which the empty bank below confirms.
  Track().GetRewardOnClaim(lastIndex);
  Utils::PurchaseWithId(Track().ProductId());
  Play("wait-for StoreCard \n wait 1");
  // The store card is already open when the season ends, so the payment was begun in one season
  // and is completed in the next.
  TimeManager::Instance().AddTimeServer(BattlePassNormalController::kSeasonSeconds + 1);
  Root().BattlePassNormal->CheckAndRefresh(false);
  ASSERT_EQ(Record().battlePassNormalseasonId, 1);
  EXPECT_TRUE(Record().battlePassRewardsPreSeason.empty());
  Play("tap StoreCard/Buy \n wait-for PopupRewardItem");
  EXPECT_FALSE(Track().UserData->IsActivePremium) << "That lane is still for sale";
  // One second less than was added, so the clock ends up one second after where it began, well
  // within the old season. The lane paid for then has to be active there.
  TimeManager::Instance().AddTimeServer(-BattlePassNormalController::kSeasonSeconds);
  Root().BattlePassNormal->CheckAndRefresh(false);
  EXPECT_TRUE(Track().UserData->IsActivePremium) << "In case only the clock had ended the season";
}

TEST_F(JourneyPassTest, ASeasonKeepsItsPlaceWhenItsLevelsCostMore) {
  constexpr int kBefore = 2900;  // also where a save does not say
  for (const auto& [exp, level, extra] : {std::tuple{1050, 10, 0}, {kBefore + 450, 29, 450}}) {
    // The save holds only the points and says nothing of what a level cost, so Resume has to read
    // them by the earlier costs. 1050 saved points mean level 10, while 830 points earned today
    // reach only level 4.
    const Json saved = Json::Object({{"CategoryType", 2}, {"Exp", exp}});
    Track().CategoryController->UserData->Resume(FromJson<GamePassCategoryUserData>(saved));
    // The level is not worked out until the change of experience is announced.
    Track().CategoryController->OnChangeExp();
    EXPECT_EQ(Track().Level(), level);
    // 3350 points are 2900 for the levels and 450 beyond them, and that surplus must come through
    // unchanged.
    EXPECT_EQ(Root().BattlePassNormal->ExtraExp(), extra);
  }
}

TEST_F(JourneyPassTest, ASeasonThatAnEarlierVersionHasPutAsideGoesOn) {
  const int64_t start = Record().timeStartBattlePassNormal;
  const Json progress = Json::Object({{"CategoryType", 2}, {"Exp", 1050}, {"Group", Json::Array()}});
  const Json season = Json::Object({{"of", "BattlePassNormal"}, {"season", start}, {"progress", progress}});
  Player().PeriodsRoamingData.Restore(Json::Object({{"Seasons", Json::Array({season})}}));
  Record().battlePassNormalseasonId = 1;
  // The current season now starts 40 days ahead, so it cannot have begun. Setting up the game must
  // go back to the season put aside, with its number, start and progress.
  Record().timeStartBattlePassNormal += 40 * TimeManager::TIME_SECONDS_OF_DAY;
  Root().Initialize(true);
  EXPECT_EQ(Record().battlePassNormalseasonId, 0);
  EXPECT_EQ(Record().timeStartBattlePassNormal, start);
  EXPECT_EQ(Track().Level(), 10);
}

TEST_F(JourneyPassTest, ASeasonThatWrongClocksHaveEndedGoesOnWithoutPayingTwice) {
  const int64_t start = Record().timeStartBattlePassNormal;
  Track().CategoryController->AddExp(830);
  Track().UserData->IsActivePremium = true;
  // Shifts the clock by whole days, forwards or back, and lets the pass react at once. The shifts
  // add up, so their sum tells where the clock stands.
  const auto move = [](int64_t days) {
    TimeManager::Instance().AddTimeServer(days * 86400);
    Root().BattlePassNormal->CheckAndRefresh(false);
  };
  move(40);
  ASSERT_FALSE(Track().UserData->IsActivePremium);
  const size_t banked = Record().battlePassRewardsPreSeason.size();
  EXPECT_GT(banked, 0u);

  const int64_t next = Record().timeStartBattlePassNormal;
  // From day 40 the clock goes back to day 34 and then to day 5, returning to day 40 each time.
  // The start of the next season must not move.
  for (const int64_t days : {-6, -35}) {
    move(days);
    move(-days);
    EXPECT_EQ(Record().timeStartBattlePassNormal, next) << "nor does the next one lose a day";
  }
  // Two steps back and one forward: days 34, 24 and 40. Going back in stages must leave the start
  // alone as well.
  move(-6);
  move(-10);
  move(16);
  EXPECT_EQ(Record().timeStartBattlePassNormal, next);

  // The clock runs through days 70, 0 and -40 and ends on day 0, where the first season is still
  // going. It comes back with its bought lane, its level and its start.
  move(30);
  move(-70);
  move(-40);
  move(40);
  EXPECT_TRUE(Track().UserData->IsActivePremium);
  EXPECT_EQ(Track().Level(), 4);
  EXPECT_EQ(Record().timeStartBattlePassNormal, start);
  EXPECT_EQ(Record().battlePassNormalseasonId, 0);
  EXPECT_FALSE(Track().CanShowNoti()) << "What was reached is in the bank";
  // The rewards banked when the season first seemed over stay there once. An unchanged size shows
  // that the detour added no second set.
  EXPECT_EQ(Record().battlePassRewardsPreSeason.size(), banked);
}

}  // namespace
