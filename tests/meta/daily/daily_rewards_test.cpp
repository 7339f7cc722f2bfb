/*
 * Daily gifts, quests and the newcomers' event are played through the real screens, with the clock
 * moved by skip-time and restart. The fixture unlocks the features and sets up the game anew; each
 * test then shapes the login week or triggers quests, taps through the pages and compares the
 * records with what was shown. Days and chests count from 0 in the records but from 1 in the
 * scripts, so Day4 is GetWeeklyDay(3).
 */
#include <algorithm>
#include <ranges>

#include "config/core/config_utils.h"
#include "config/quests/quest_table.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/time/time_manager.h"
#include "meta/quests/quest_manager.h"
#include "meta/seven_days/seven_day_controller.h"
#include "platform/playtest/showing.h"
#include "support/app_test.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

class DailyRewardsTest : public AppTest {
 protected:
  DailyRewardsTest() {
    BootToMenu();
    for (const EFeature feature :
         {EFeature::Gift, EFeature::Daily_Login, EFeature::DailyQuest, EFeature::WeeklyQuest}) {
      Player().FeatureUnlockRoamingData->UnlockFeature(feature);
    }
    // Has to follow the unlocking, so that the set-up finds these features open.
    Root().Initialize(true);
  }

  void Open() {
    // The menu may have opened it by itself, as it does once a day.
    Play("wait 3");
    // There may be no screen at all yet, so the pointer is checked before its key is read. A
    // calendar that is already on top is used as it is.
    const Ref<Window> top = ScreenNavigator::Instance()->GetScreenLast();
    if (!top || top->Key() != "ScreenDailyLogin") ScreenNavigator::Instance()->Open("ScreenDailyLogin", {}).Forget();
    Play("wait-for ScreenDailyLogin \n wait 1");
  }
  // The first wait gives the reward popup time to appear; a back pressed too early would go to the
  // page beneath it.
  void CloseRewards() { Play("wait 2 \n back \n wait 1"); }
  static DailyLoginUserData& Week() { return Player().DailyLoginRoammingData->weekly; }
};

TEST_F(DailyRewardsTest, MissedDaysAreCaughtUpInOrderOneFreeAndTheRestByAd) {
  // A week that began three days ago makes today the fourth day, index 3. Index 0 is marked as
  // taken, so indexes 1 and 2 are the missed ones. Day4 must refuse the tap until they are caught
  // up, Day2 is free, and Day3 asks for an ad.
  Week().timeStart = TimeManager::Instance().StartTimeOfDaySeconds() - 3 * TimeManager::TIME_SECONDS_OF_DAY;
  Week().GetWeeklyDay(0).value = 1;
  Open();
  Play("tap Day4 \n wait 1");
  EXPECT_TRUE(Week().GetWeeklyDay(3).CanClaim());
  Play("tap Day2");
  CloseRewards();
  EXPECT_FALSE(Week().GetWeeklyDay(1).CanClaim());
  Play(
      "expect ScreenDailyLogin event_game/login_missed_days \n tap Day3 \n wait-for PopupWatchAds \n tap Yes \n "
      "wait-for "
      "AdCard/Claim \n tap Claim \n wait-gone AdCard");
  EXPECT_FALSE(Week().GetWeeklyDay(2).CanClaim());
}

TEST_F(DailyRewardsTest, LeavingTheCalendarTakesTheFreeClaim) {
  Week().timeStart = TimeManager::Instance().StartTimeOfDaySeconds();
  Open();
  const int64_t gems = Held(ItemType::Gem);
  Play("tap \"Button (Back)\" \n wait 2");
  EXPECT_FALSE(Week().GetWeeklyDay(0).CanClaim());
  EXPECT_GT(Held(ItemType::Gem), gems);
}

TEST_F(DailyRewardsTest, TheCalendarOpensByItselfUntilThePlayerHasSeenIt) {
  // The calendar is due as long as the noted time lies before now.
  const auto isDue = [] {
    return Player().DailyLoginRoammingData->timeShowPopupInMainMenu < TimeManager::Instance().NowInSeconds();
  };
  Open();
  // The first back takes the day's gift and the second puts away what it showed. The short
  // wait-gone then checks that the calendar has not come back.
  Play("back \n wait 2 \n back \n wait 3 \n wait-gone ScreenDailyLogin 0.1");
  // The popup covers the menu, so the calendar cannot open when the day turns and has to remain
  // due.
  OpenPopup("PopupCommunity");
  Play("skip-time 86400 \n wait 2");
  EXPECT_TRUE(isDue()) << "also for whoever leaves the game now";
  Play("back \n wait-for ScreenDailyLogin \n wait 1");
  EXPECT_TRUE(isDue()) << "also for whoever leaves the gift there";
  Play("back \n wait 2 \n back \n wait 3 \n wait-gone ScreenDailyLogin 0.1");
  EXPECT_FALSE(isDue());
  Open();  // With the day's gift taken, it shows the quests.
  Play("wait-for UIDailyQuest.prefab \n skip-time 86400 \n wait 2 \n back \n wait-for UIDailyLogin.prefab");
}

TEST_F(DailyRewardsTest, MidnightTakesTheFreeClaimOfAnOpenCalendarAndLeavesTheNextDays) {
  Week().timeStart = TimeManager::Instance().StartTimeOfDaySeconds();
  Open();
  Play("skip-time 43200 \n wait 2");
  // The free gift of day 0 is taken for the player as the day turns. Day 1 must stay open and
  // claimedToDay must be false, or the new day would have lost its own free claim.
  EXPECT_FALSE(Week().GetWeeklyDay(0).CanClaim());
  EXPECT_TRUE(Week().GetWeeklyDay(1).CanClaim());
  EXPECT_FALSE(Week().claimedToDay);
}

TEST_F(DailyRewardsTest, TheNewcomersEventOpensADayAtEachMidnightAndLetsThePlayerChooseItsLastPrize) {
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Seven_Day);
  Root().CheckAndInitSevenDay();
  const SevenDayController& event = *Root().SevenDay;
  ASSERT_TRUE(event.Available());
  EXPECT_TRUE(event.IsUnlockDay(0));
  EXPECT_FALSE(event.IsUnlockDay(1));
  // With the noted time at the end of today the calendar is not due, so it stays out of the way of
  // the event's popup.
  Player().DailyLoginRoammingData->timeShowPopupInMainMenu = TimeManager::Instance().EndTimeOfDaySeconds();
  OpenPopup("PopupSevenDay");
  Play("tap Chest/Item \n expect UIToolTip item/gem \n back");  // What is still to be earned tells about itself.
  SetHeld(ItemType::SevenDayPoint, 350);
  Play("wait 3");
  OpenPopup("PopupSevenDay");
  Play("expect PopupSevenDay quest/killanyenemy_desc 150 \n tap PopupSevenDay/Claim");
  CloseRewards();
  Play("expect PopupSevenDay quest/killanyenemy_desc 150");  // The claimed quest has not taken the place of another.
  Play("tap Day#2 \n wait 1 \n tap Chest/Click");
  CloseRewards();
  EXPECT_TRUE(Player().SevenDayRoammingData->IsClaimedChest(0));
  // The eighth chest, index 7, offers a choice, so a prize has to be picked before Claim gives it
  // out.
  Play("tap Chest/Item#8 \n wait-for PopupItemSelect \n tap Choice2/Pick \n tap PopupItemSelect/Claim \n wait 1");
  EXPECT_TRUE(Player().SevenDayRoammingData->IsClaimedChest(7));
}

TEST_F(DailyRewardsTest, ALaterTrialCountsWhatThePlayerWearsAlready) {
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Seven_Day);
  Root().CheckAndInitSevenDay();
  // The weapon is put on first and six days pass afterwards (518400 seconds). The trial must count
  // it as 1 without its being put on again.
  Play("wear Epic 40001 \n skip-time 518400 \n wait 2");
  CategoryQuestRuntime& trials = *Root().questManager->GetCategoryQuestRuntime(QuestCategoryType::SevenDay);
  EXPECT_EQ(trials.GetSortQuest(QuestType::EquipEquipmentRarityPlus).quests.front()->Count(), 1);
}

TEST_F(DailyRewardsTest, AQuestPaysOnceAndItsPointsOpenChestsUntilTheDayTurns) {
  Week().claimedToDay = true;
  Root().questManager->Trigger(QuestType::PlayCampaign, 2);
  Root().questManager->Trigger(QuestType::KillAnyEnemy, 1000);
  Root().questManager->Trigger(QuestType::UseEnergy, 1000);
  Open();
  Play("tap Daily \n wait 1");
  // The buttons are counted before the boss quest is fulfilled. One more has to appear while the
  // page stays open.
  const size_t claims = Showing::Find("ScreenDailyLogin/Claim").size();
  Root().questManager->Trigger(QuestType::KillEnemyBoss, 2);
  EXPECT_EQ(Showing::Find("ScreenDailyLogin/Claim").size(), claims + 1) << "the page follows what happens above it";
  Play("tap Claim");
  CloseRewards();
  const ChestMilestoneConfig& chest =
      ConfigUtils::GetDatabase<QuestScriptableObject>()->dailyQuestMilestoneNormal.at(0);
  EXPECT_GT(Held(ItemType::DailyQuestPoint), 0);
  Play("tap Claim");
  CloseRewards();
  // The chest can only be opened with enough points, so the test stops here if the two claims did
  // not bring them.
  ASSERT_GE(Held(ItemType::DailyQuestPoint), chest.point);
  const int64_t gems = Held(ItemType::Gem);
  Play("tap Milestones/Chest/Click");
  CloseRewards();
  EXPECT_EQ(Held(ItemType::Gem), gems + chest.reward.quantity);
  EXPECT_TRUE(Player().DailyQuestRoammingData->IsClaimedChest(0));

  // Compares the lowest Claim with the highest GoNow: claims at heights 300 and 200 above a GoNow
  // at 100 give 200 > 100, which is true. Both kinds of button must be on the page, as min and max
  // need at least one element.
  const auto areClaimsFirst = [] {
    const auto height = [](const Ref<SceneObject>& button) { return button->GetTransform().Position().y; };
    return std::ranges::min(Showing::Find("ScreenDailyLogin/Claim") | std::views::transform(height)) >
           std::ranges::max(Showing::Find("ScreenDailyLogin/GoNow") | std::views::transform(height));
  };
  OpenPopup("PopupCommunity");
  QuestRuntime& last = *Root().questManager->DailyQuest.GetQuests().back();
  // The last quest is fulfilled while a popup covers the page, so its button is out of order until
  // the popup closes.
  last.SetCount(last.Config->count);
  EXPECT_FALSE(areClaimsFirst());
  Play("back \n wait 1");
  EXPECT_TRUE(areClaimsFirst()) << "what was done in a popup";

  Play("restart 86400 \n wait-for MainMenu \n wait-gone TapToPlay");
  EXPECT_EQ(Held(ItemType::DailyQuestPoint), 0);
  EXPECT_FALSE(Player().DailyQuestRoammingData->IsClaimedChest(0));
}

}  // namespace
