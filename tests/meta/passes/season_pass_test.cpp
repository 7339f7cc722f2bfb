/*
 * Checks the season pass: how experience becomes levels, what can be claimed or bought, and what a
 * change of season or clock does to it. The fixture prepares an account that uses this pass and
 * not the journey pass, then refreshes the controller so that it works from those records. Tests
 * set the record, the held items or the server's time, run Init or CheckAndRefreshBattlePass, and
 * read the record again. Some go through the screen instead, to cover its buttons and popups.
 */
#include "meta/passes/season_pass.h"
#include "config/quests/quest_config.h"
#include "config/shop/iap_product_ids.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/quest_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/passes/normal_pass.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/scope.h"
#include "support/app_test.h"

namespace {

/// An account from before the journey pass, at level 10.
class SeasonPassTest : public AppTest {
 protected:
  SeasonPassTest() {
    BootToMenu();
    Player().AnalyticsRoamingData->createdDate = "2025-06-01T00:00:00Z";
    Player().GamePassRoamingData->timeStartBattlePassNormal = 0;
    Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Battle_Pass);
    Player().AccountRoamingData->level = 9;
    // The refresh comes last, after the creation date, the unlocked feature and the level are set,
    // so that the pass is set up from the changed records.
    Pass().CheckAndRefreshBattlePass();
  }

  static BattlePassController& Pass() { return *Root().BattlePass; }
  static BattlePassRoammingData& Record() { return *Player().BattlePassRoammingData; }
  void Open() {
    Play("wait 2");
    OpenScreen("ScreenBattlePass");
  }
};

TEST_F(SeasonPassTest, GemsBuyTheMissingExperienceAndTheLevelThenPays) {
  Root().BattlePassNormal->CheckAndRefresh(false);
  // The journey pass must not begin for this account, or the rest would not be about the season
  // pass.
  ASSERT_EQ(Player().GamePassRoamingData->timeStartBattlePassNormal, 0);
  SetHeld(ItemType::BattlePassExp, 30);
  SetHeld(ItemType::Gem, 500);
  Open();
  Play("tap BuyExp \n wait-for PopupNotEnoughCurrency \n wait 1 \n tap PopupNotEnoughCurrency/Buy \n wait 2");
  // Each missing point costs two gems. If the first level took 100 points, 30 held would leave 70
  // to buy for 140 gems. Exactly the gap is bought, so the level-up leaves no experience.
  EXPECT_EQ(Held(ItemType::Gem), 500 - 2 * (Pass().GetBattlePassConfig().at(0).exp - 30));
  EXPECT_EQ(Held(ItemType::BattlePassExp), 0);
  EXPECT_EQ(Record().Level, 1);
  EXPECT_TRUE(Pass().ShowNotiCanClaimReward());
  Play("back \n wait 1 \n tap Claim \n wait 1");
  EXPECT_FALSE(Record().CanClaimFree(1));
  // The paid lane is closed, so its reward cannot be claimed now. It is not marked as claimed
  // either, and stays there for a later purchase.
  EXPECT_TRUE(Record().CanClaimPremium(1, Pass().Season()) == false && Record().GetPremiumClaimed(1).CanClaim());
  EXPECT_FALSE(Pass().ShowNotiCanClaimReward());
}

TEST_F(SeasonPassTest, ThePageNoLongerSellsThePassOnceItIsPaid) {
  Open();
  Play("tap Unlock \n wait-for ScreenBuyBattlePass \n wait 1 \n tap Super/Buy \n wait-for StoreCard \n wait 1");
  Play("tap StoreCard/Buy \n wait 3 \n expect Lanes \n wait-gone Unlock 1");
}

TEST_F(SeasonPassTest, ARewardThatIsNotDueTellsWhatItIsAndWhatItTakes) {
  Open();
  Play("tap UIBattlePassItem/Free \n expect UIToolTip \n expect Toasts common/claim_next_level");
}

TEST_F(SeasonPassTest, BeyondTheLastLevelOnlyTheBonusPaysAsOftenAsItIsEarned) {
  Record().Level = 29;
  const auto& levels = Pass().GetBattlePassConfig();
  const int bonus = levels.back().exp;
  // The row at index n holds the cost of leaving level n. From level 29 the first two amounts lead
  // to 31, and 2 * bonus + 125 stays held.
  SetHeld(ItemType::BattlePassExp, levels.at(29).exp + levels.at(30).exp + 2 * bonus + 125);
  Pass().Init();
  EXPECT_EQ(Record().Level, 31);
  EXPECT_EQ(Held(ItemType::BattlePassExp), 2 * bonus + 125);
  // The ordinary free rewards are marked as claimed, so that the gems counted below come from the
  // bonus alone.
  for (int level = 1; level <= 30; ++level) Record().GetFreeClaimed(level).Claim();
  SetHeld(ItemType::Gem, 0);
  // The held experience covers the bonus twice. The 125 left over is short of a third and is kept.
  Pass().ClaimAll(Pass().Season());
  EXPECT_EQ(Held(ItemType::Gem), 2 * levels.back().rewards.front().quantity);
  EXPECT_EQ(Held(ItemType::BattlePassExp), 125);
  EXPECT_FALSE(Pass().ShowNotiCanClaimReward());
}

TEST_F(SeasonPassTest, ANewSeasonPaysTheOldOneAndStartsAnew) {
  Play("wait 1 \n go-home");  // past what the menu has to announce
  // A season id other than the current one makes the refresh close the old season. Level 2 with
  // the paid lane and nothing claimed leaves rewards to hand over.
  Record().SeasonId = 1;
  Record().Level = 2;
  Record().IsPremium = true;
  Record().newQuest.clear();
  SetHeld(ItemType::BattlePassExp, 50);
  Pass().CheckAndRefreshBattlePass();
  EXPECT_EQ(Record().SeasonId, Pass().Season());
  EXPECT_EQ(Record().Level, 0);
  EXPECT_FALSE(Record().IsPremium);
  EXPECT_EQ(Held(ItemType::BattlePassExp), 0);
  EXPECT_EQ(Record().dailyQuests.size(), 2u);
  EXPECT_GE(Record().seasonQuestAll.size(), 4u);
  // The unpaid rewards wait in the record and not in the popup, which appears with the next menu
  // refresh.
  EXPECT_FALSE(Player().GamePassRoamingData->rewardsLeft.empty()) << "whoever leaves now is still to be told";
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait-for PopupRewardItem");
}

TEST_F(SeasonPassTest, ALaneThatIsPaidAfterTheSeasonsEndIsTheNextOnes) {
  Record().SeasonId = Pass().Season() - 1;
  Record().timeEnd = TimeManager::Instance().NowInSeconds();
  Record().Level = 1;
  // With the free reward of level 1 claimed, the old season owes nothing unless the purchase
  // counts for it.
  Record().GetFreeClaimed(1).Claim();
  Global<AppScope>().scope->Resolve<IAPController>()->BuyBundle(IAPProductIds::BattlePassPremiumPlus);
  Pass().CheckAndRefreshBattlePass();
  EXPECT_TRUE(Record().IsPremium && Record().IsPremiumPlus);
  // Had the lane gone to the old season, its paid reward for level 1 would now be shown. No popup
  // means that the purchase belongs to the new one.
  Play("wait 5 \n wait-gone PopupRewardItem 0.1");
}

TEST_F(SeasonPassTest, NoWrongClockCostsASeasonItsProgress) {
  // Shifts the server's time by whole days, runs the same steps as the game does, and returns
  // level, paid lane and experience for comparison.
  const auto move = [](int64_t days) {
    TimeManager::Instance().AddTimeServer(days * 86400);
    Pass().Init();
    Pass().CheckAndRefreshBattlePass();
    return std::tuple(Record().Level, Record().IsPremium, Held(ItemType::BattlePassExp));
  };
  move(80);  // The back end lists no season that is over.
  Record().Level = 7;
  Record().IsPremium = true;
  SetHeld(ItemType::BattlePassExp, 40);
  // Counted from the start, the clock goes to 80, 120, 80, 40 and 80 days. Level 7 belongs to day
  // 80: it is gone at 120 and 40, and back at each return.
  EXPECT_EQ(move(40), std::tuple(0, false, 0));
  Global<AppScope>().scope->Resolve<IAPController>()->BuyBundle(IAPProductIds::BattlePassPremiumPlus);
  EXPECT_EQ(move(-40), std::tuple(7, true, 40));
  EXPECT_TRUE(Record().IsPremiumPlus) << "What is paid for by a clock that is ahead counts at once";
  EXPECT_EQ(move(-40), std::tuple(0, true, 0));
  EXPECT_EQ(move(40), std::tuple(7, true, 40));
  // The clock goes far back, to where the journey pass is checked, and then returns by the same
  // distance. The season's progress must still be there.
  move(-9600);
  Root().BattlePassNormal->CheckAndRefresh(false);
  EXPECT_EQ(move(9600), std::tuple(7, true, 40)) << "The journey pass does not take its place for good";
}

TEST_F(SeasonPassTest, AClaimedDailyQuestIsReplacedUntilFourWereDealt) {
  Open();
  Play("tap Rail/Quests \n wait 1");
  CategoryQuestRuntime& daily = Root().questManager->BattlePassDaily;
  // Two quests are dealt at first. The first two claims each bring a new one into the front place,
  // which makes four, so the third claim leaves its quest there.
  for (int claims = 1; claims <= 3; ++claims) {
    const QuestPtr quest = daily.GetQuest(Record().dailyQuests.front());
    // A quest that is already received cannot be claimed again, so the loop stops and the later
    // checks report the failure.
    if (quest->Received()) break;
    quest->SetCount(quest->Config->count);
    Play("wait 0.5 \n tap Daily/Quest/Action \n wait 1 \n back \n wait 1");
    EXPECT_TRUE(quest->Received());
    EXPECT_EQ(Record().dailyQuests.front() == quest->QuestId(), claims == 3);
  }
  // The two replaced quests are listed here, while the third claimed one is still among the daily
  // quests.
  EXPECT_EQ(Record().dailyQuestsClaimed.size(), 2u);
  Play("wait-gone Daily/Bar#2 1");

  // One that is done but not claimed outlives the night, and a row that is gone from the table does not.
  const QuestPtr done = daily.GetQuest(Record().dailyQuests.back());
  done->SetCount(done->Config->count);
  Record().dailyQuests.front() = 999;
  Record().seasonQuestAll.push_back(999);
  // The page is built again while the record holds the unknown id 999, so it has to cope with ids
  // that have no row.
  Play("tap Rail/Rewards \n wait 1 \n tap Rail/Quests \n wait 1");
  // A refresh time of 0 makes the daily change due at once.
  Record().timeRefreshDaily = 0;
  Pass().CheckAndRefreshBattlePass();
  EXPECT_NE(Record().dailyQuests.front(), 999);
  EXPECT_EQ(Record().dailyQuests.back(), done->QuestId());
  EXPECT_TRUE(done->CanReceive());
}

}  // namespace
