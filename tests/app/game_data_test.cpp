/*
 * Boots the game to its menu, moves its clock by skips, restarts and changes of the network, and
 * then reads the player's records to see what a new day did to logins, quest points, gifts,
 * energy, the login calendar and ad passes. A test first writes the records it cares about, then
 * moves the time, then plays a short wait so that the running game can notice the change before
 * anything is checked.
 */
#include "config/core/config_utils.h"
#include "config/rewards/daily_login_table.h"
#include "domain/messages/app_messages.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/time/time_manager.h"
#include "meta/daily_login/daily_login_runtime.h"
#include "platform/core/clock.h"
#include "platform/services/remote_config_client.h"
#include "support/app_test.h"

namespace {

constexpr int kDay = TimeManager::TIME_SECONDS_OF_DAY;

class GameDataTest : public AppTest {
 protected:
  static DailyLoginRoammingData& Logins() { return *Player().DailyLoginRoammingData; }
  static CurrencyRoammingData& Wallet() { return *Player().CurrencyRoammingData; }
};

TEST_F(GameDataTest, MidnightTurnsTheDayOnceEvenInAPauseAndAfterReloads) {
  BootToMenu();
  EXPECT_EQ(Logins().TotalDayLogin, 1);
  int newDays = 0;
  Bus::Subscribe<NewDay>([&] { ++newDays; });
  // Sent after the subscription, so a NewDay that either of them set off would show in newDays,
  // which must still be 0 before midnight.
  Bus::Publish(ReloadData{});
  Bus::Publish(NextTime{});
  SetHeld(ItemType::DailyQuestPoint, 40);
  SetHeld(ItemType::WeeklyQuestPoint, 60);
  Player().PremiumCardsRoamingData->IsClaimedGemFree = true;
  // Stays at zero to the end of the test, so the turn of the day must not hang on scaled game
  // time.
  Clock::SetTimeScale(0);

  // Three seconds short of midnight: the first wait of 1 stays in the old day, the next 5 cross
  // into the new one.
  playtest->SkipTime(TimeManager::Instance().TimeRemainOfDaySeconds() - 3);
  Play("wait 1");
  EXPECT_EQ(newDays, 0);
  Play("wait 5");
  EXPECT_EQ(newDays, 1);
  EXPECT_EQ(Logins().TotalDayLogin, 2);
  EXPECT_EQ(Held(ItemType::DailyQuestPoint), 0);
  EXPECT_EQ(Held(ItemType::WeeklyQuestPoint), 60);
  EXPECT_FALSE(Player().PremiumCardsRoamingData->IsClaimedGemFree);

  // The second day has already begun, so six more days reach the eighth, a full week after the
  // start. Only then may the weekly points go.
  playtest->SkipTime(6 * kDay + 5);
  Play("wait 1");
  EXPECT_EQ(Held(ItemType::WeeklyQuestPoint), 0);
}

TEST_F(GameDataTest, AStartWithTheClockAheadStopsNeitherEnergyNorLoginsNorQuests) {
  constexpr const char* kToMenu = "wait-for MainMenu \n wait-gone TapToPlay";
  BootToMenu();
  playtest->Restart(365 * kDay);
  Play(kToMenu);
  const int logins = Logins().TotalDayLogin;
  Wallet().SetEnergy(0);
  SetHeld(ItemType::DailyQuestPoint, 40);

  // Now lies a year before the times that the records last saw. A plain test for "later than last
  // time" would hold back energy, logins and quest resets for that whole year.
  playtest->Restart(-365 * kDay);
  Play(kToMenu);
  EXPECT_EQ(Logins().TotalDayLogin, logins) << "Today had begun before";
  EXPECT_EQ(Held(ItemType::DailyQuestPoint), 0) << "What was done waits for its own day";
  SetHeld(ItemType::DailyQuestPoint, 20);
  playtest->SkipTime(3600);
  Play("wait 2");
  EXPECT_GT(Wallet().Energy(), 0);
  playtest->SkipTime(kDay);
  Play("wait 2");
  EXPECT_EQ(Logins().TotalDayLogin, logins + 1);
  EXPECT_EQ(Held(ItemType::DailyQuestPoint), 0);
}

TEST_F(GameDataTest, ADayAheadWithoutALineBringsTodaysGiftsNoSecondTime) {
  BootToMenu();
  // The exchange returns the old flag and sets it, so each call both tells whether the gift was
  // already taken and takes it.
  const auto claim = [] { return std::exchange(Player().PremiumCardsRoamingData->IsClaimedGemFree, true); };
  EXPECT_FALSE(claim());
  const auto startAgain = [&](int days, const char* line) {
    playtest->Restart(days * kDay);
    // Played straight after the restart and before the wait for the menu, so the network state
    // already holds while the game starts up.
    Play(line);
    Play("wait-for MainMenu 60 \n wait-gone TapToPlay \n wait 2");
  };
  // Forty days ahead without server time, the gift still counts as taken. Back on the real day it
  // does too, and only the synced day after it, offset 1, frees the gift again.
  startAgain(40, "offline on");
  ASSERT_FALSE(TimeManager::Instance().IsSyncedTimeWithServer);
  EXPECT_TRUE(claim());
  startAgain(-40, "offline off");
  EXPECT_TRUE(claim());
  startAgain(1, "offline off");
  EXPECT_FALSE(claim());
}

TEST_F(GameDataTest, NoDayIsCountedOrResetByTheDevicesOwnClock) {
  BootToMenu([] {
    Network::SetOffline(true);
    SetHeld(ItemType::DailyQuestPoint, 40);
    // The week began 3 days and 5 hours ago. Without server time the total reads 3 and the 40
    // points are left alone.
    Player().SevenDayRoammingData->timeStart = TimeManager::Instance().NowInSeconds() - 3 * kDay - 5 * 3600;
  });
  EXPECT_EQ(Logins().TotalDayLogin, 3);
  EXPECT_EQ(Held(ItemType::DailyQuestPoint), 40);
}

TEST_F(GameDataTest, AClockThatIsSyncedBehindTheMenuTurnsTheDayThen) {
  BootToMenu([] {
    // The slow answer lets the menu open before the server's time is there. The points must
    // outlast that stretch and be cleared only once the sync arrives.
    Network::Conditions().latency = 8;
    SetHeld(ItemType::DailyQuestPoint, 40);
  });
  EXPECT_EQ(Held(ItemType::DailyQuestPoint), 40);
  const int logins = Logins().TotalDayLogin;
  ASSERT_TRUE(playtest->RunUntil([] { return TimeManager::Instance().IsSyncedTimeWithServer; }));
  EXPECT_EQ(Held(ItemType::DailyQuestPoint), 0);
  EXPECT_EQ(Logins().TotalDayLogin, logins + 1);
}

TEST_F(GameDataTest, AFinishedWeekStartsTheLoopingCalendar) {
  BootToMenu([] { Global<LocalRemoteConfigClient>().served["newbie_reward"] = "1"; });
  playtest->SkipTime(2 * kDay);  // until a level opens it
  Play("wait 1");
  const auto table = ConfigUtils::GetDatabase<DailyLoginScriptableObject>();
  Root().InitDailyLoginWeekly();
  Root().InitDailyLoginMonthhly();
  // Compares addresses, so the entry must point at the table's own row and not at an equal one in
  // another list.
  EXPECT_EQ(Root().WeeklyDatas.at(0).Config, &table->weeklyB.at(0));
  EXPECT_TRUE(Root().WeeklyDatas.at(0).CanClaim());
  EXPECT_FALSE(Root().WeeklyDatas.at(1).CanClaim());
  EXPECT_TRUE(Root().MonthlyDatas.empty());

  // The claims go straight into the user records, so the monthly list, empty until now, has to be
  // built again to take notice of them.
  for (const DailyLoginRuntime& day : Root().WeeklyDatas) day.UserData->Claim();
  Root().InitDailyLoginMonthhly();
  EXPECT_EQ(Root().MonthlyDatas.size(), table->monthly.size());

  playtest->SkipTime(kDay);
  Play("wait 1");
  EXPECT_EQ(Logins().CurrentLoop, 0) << "A clock that was ahead has brought its last days early";
  // Three days had been skipped so far and left the loop at 0; with these six it is nine, and the
  // next loop begins.
  playtest->SkipTime(6 * kDay);
  Play("wait 1");
  EXPECT_EQ(Logins().CurrentLoop, 1);
  EXPECT_EQ(Root().WeeklyDatas.at(0).Config, &table->weeklyLoop.at(0));
  EXPECT_TRUE(Root().CanClaimDailyLoginWeekly());
  EXPECT_EQ(Logins().weekly.timeStart, TimeManager::Instance().StartTimeOfDaySeconds());
}

TEST_F(GameDataTest, ATimedAdPassRunsOutAndALastingOneDoesNot) {
  BootToMenu();
  ValueUserData& timed = Wallet().GetCurrency(ItemType::SkipAds, 1);
  // Assigned through the reference, so the wallet's own entry becomes a pass that ends in two
  // seconds.
  timed = ValueUserData(1, 1, TimeManager::Instance().NowInSeconds() + 2);
  EXPECT_TRUE(Root().HasSkipedAds());
  Play("wait 3");
  EXPECT_FALSE(Root().HasSkipedAds());
  // About three seconds have passed, so going back five puts now before the pass's end again. An
  // expired pass must therefore stay in the wallet and be judged by the present time.
  TimeManager::Instance().AddTimeServer(-5);
  EXPECT_TRUE(Root().HasSkipedAds()) << "The clock was ahead";
  TimeManager::Instance().AddTimeServer(5);
  // The timed pass, id 1, has run out again by now, so only this one, id 0 and without an end, can
  // make the check true.
  SetHeld(ItemType::SkipAds, 1, 0);
  EXPECT_TRUE(Root().HasSkipedAds());
}

}  // namespace
