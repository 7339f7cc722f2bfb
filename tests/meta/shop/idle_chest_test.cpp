/*
 * Checks what the idle chest earns over time, across worlds and through quick hunts. Most tests
 * write times into the chest's record, open the popup or call the generator, and then read the
 * unclaimed coins or the balance. The unit throughout is an interval of 20 minutes: three make an
 * hour and 72 fill the chest in a day. Expected coins are multiples of the configured pay for an
 * interval, so a change of that pay does not break them.
 */
#include "meta/idle_chest/idle_chest.h"

#include "config/core/config_utils.h"
#include "config/rewards/idle_chest_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/bus.h"
#include "platform/playtest/showing.h"
#include "platform/ui/inspect.h"
#include "support/app_test.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

constexpr int kMinute = 60;
constexpr int kHour = 3600;

class IdleChestTest : public AppTest {
 protected:
  IdleChestTest() {
    BootToMenu();
    Play("wait 3");
    Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::QuickHuntButton);
    Bus::Publish(OnRefreshMainMenu{});
    TimeManager::Instance().IsSyncedTimeWithServer = true;
    // The chest is emptied after the menu has run for a while, so nothing generated during the
    // boot is left in the record.
    Chest() = {};
    Player().CurrencyRoammingData->SetEnergy(20);
  }

  static IdleChestRoamingData& Chest() { return *Player().IdleChestRoamingData; }
  static DateTime Now() { return TimeManager::Instance().Now(); }
  // Reads the first coin entry alone, or 0 if there is none. Totals such as 63 intervals therefore
  // also require that coins are merged into one entry.
  static int64_t Unclaimed() {
    const auto coins = std::ranges::find(Chest().unclaimedRewards, ItemType::Coin, &BaseItem::ItemType);
    return coins == Chest().unclaimedRewards.end() ? 0 : (*coins)->Quantity;
  }
  // The window is looked up by name and dereferenced at once, so it has to be open.
  static std::string Reads(const std::string& window) {
    return UiInspect::TextOf(ScreenNavigator::Instance()->GetTransform().FindDescendant(window)->Owner());
  }
  /// The coins of an interval.
  static int Pay(int world = 0) {
    return static_cast<int>(ConfigUtils::GetDatabase<IdleChestConfig>()->GetDropGold(world));
  }
  void Close(const std::string& popup) { Play("back \n wait-gone " + popup); }
  void Claim() { Play("tap PopupIdleChest/Claim \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem"); }
};

TEST_F(IdleChestTest, TheFirstIntervalIsThereAtOnceAndAClaimKeepsThePartOfTheNext) {
  Play("tap IdleChestButton \n wait-for PopupIdleChest");
  EXPECT_EQ(Unclaimed(), Pay());
  Close("PopupIdleChest");

  // 50 minutes are two whole intervals and 10 minutes over. The claim pays the two and the 10
  // minutes stay on the clock.
  Chest().lastTimeHunted = Now().AddMinutes(-50);
  Chest().lastTimeGenerated = {};
  Chest().unclaimedRewards.clear();
  OpenPopup("PopupIdleChest");
  const int64_t before = Held(ItemType::Coin);
  Claim();
  EXPECT_EQ(Held(ItemType::Coin), before + 2 * Pay());
  EXPECT_NEAR(static_cast<double>(IdleChestExtensions::HuntSeconds()), 10 * kMinute, 10);
  playtest->Expect("PopupIdleChest", "event_game/claimable_in");
  // Claiming again too early gives a toast. The 10 minutes kept and the 605 seconds waited come to
  // just over 20 minutes, enough for one more interval.
  Play("tap PopupIdleChest/Claim \n wait 1 \n expect toast_message \n wait 605");
  EXPECT_EQ(Unclaimed(), Pay());
  playtest->Expect("PopupIdleChest", "common/claim");
}

TEST_F(IdleChestTest, TheMenuCountsDownUntilItIsFullEachTime) {
  for (int day = 0; day < 2; ++day) {
    Chest().lastTimeHunted = Now();
    Bus::Publish(IdleChestChangeMessage{});
    // 1 + 86390 + 15 seconds pass the 86400 of a full day by 6. The second round starts from a
    // full chest, so it also shows that the countdown comes back.
    Play("wait 1 \n expect IdleChestButton/Time \n skip-time 86390 \n wait 15");
    EXPECT_TRUE(Showing::Find("IdleChestButton/Time").empty()) << "on day " << day;
  }
}

TEST_F(IdleChestTest, TheDotsOfQuickHuntsFollowAGainOfFiveAndEverySpend) {
  Chest().lastTimeHunted = Chest().lastTimeQuickHunted = Now();
  Chest().quickHuntCount = 3;
  // Hunts by ad are counted down, so 0 means that none is left and energy alone decides about the
  // dot.
  Chest().adWatchCount = 0;
  const auto expectDot = [](const char* dot) {
    // From 4 to 5 is a gain of one and lights nothing; from 5 to 10 is a gain of five and does;
    // the drop to 4 puts the dot out. No time passes between setting the energy and looking, so
    // the dot has to follow at once.
    for (const auto& [energy, isLit] : {std::pair(4, false), {5, false}, {10, true}, {4, false}}) {
      Player().CurrencyRoammingData->SetEnergy(energy);
      EXPECT_EQ(!Showing::Find(dot).empty(), isLit) << dot << " at " << energy;
    }
  };
  Play("wait 1");
  expectDot("IdleChestButton/Badge");
  Play("tap IdleChestButton \n wait-for PopupIdleChest");
  expectDot("PopupIdleChest/QuickHunt/Badge");
  Play("tap PopupIdleChest/QuickHunt \n wait-for PopupQuickHunt");
  expectDot("PopupQuickHunt/Hunt/Badge");
}

TEST_F(IdleChestTest, ADayAwayFillsItAndNoMore) {
  // From 30 to 27 hours ago are 3 hours, or the 9 intervals already counted. The cap of 72 leaves
  // 72 - 9 = 63 to pay, and a second visit must add nothing.
  Chest().lastTimeHunted = Now().AddHours(-30);
  Chest().lastTimeGenerated = Now().AddHours(-27);
  Chest().lastGeneratedCount = 9;
  for (int visit = 0; visit < 2; ++visit) {
    OpenPopup("PopupIdleChest");
    EXPECT_EQ(Unclaimed(), 63 * Pay());
    EXPECT_EQ(Chest().lastGeneratedCount, 72);
    EXPECT_THAT(Reads("PopupIdleChest"), testing::HasSubstr("24:00:00"));
    Close("PopupIdleChest");
  }
  OpenPopup("PopupIdleChest");
  Claim();
  // The 6 hours beyond the full day are dropped by the claim instead of being carried into the
  // next hunt.
  EXPECT_LT(IdleChestExtensions::HuntSeconds(), kHour);
}

TEST_F(IdleChestTest, EachWorldPaysForTheTimeBeforeItWasWon) {
  struct Case {
    const char* name;
    int generated;  // minutes ago, or 0 for never
    // Minutes since each world was won, with the world as the index.
    std::vector<int> won;
    int asked, coins, counted;
  };
  const int first = Pay(0), second = Pay(1);
  // In the first case 70 - 25 = 45 minutes lie before the win: two whole intervals for the first
  // world, while the 5 minutes over go to the next. In the last, 60 minutes before the win give 3
  // intervals, and the cap of 72 leaves 69 for the second world.
  for (const Case& test : std::initializer_list<Case>{
           {"the part of an interval before the win counts for the next world", 70, {25}, 3, 2 * first + second, 3},
           {"a world won before the last generation pays nothing", 65, {100}, 3, 3 * second, 3},
           {"a world won before the first pays it all", 0, {100}, 3, 3 * first, 3},
           {"no more than asked for is paid", 60 * 60, {60}, 72, 72 * first, 72},
           {"a long last stretch pays", 60 * 60, {59 * 60}, 72, 3 * first + 69 * second, 72}}) {
    SCOPED_TRACE(test.name);
    Chest() = {};
    Player().CampaignRoammingData->WorldUnlock = static_cast<int>(test.won.size());
    if (test.generated) Chest().lastTimeGenerated = Now().AddMinutes(-test.generated);
    for (int world = 0; world < std::ssize(test.won); ++world) {
      Chest().AddIdleChestByWorld(world, Now().AddMinutes(-test.won[world]));
    }
    IdleChestExtensions::GenerateRewards(test.asked);
    EXPECT_EQ(Unclaimed(), test.coins);
    EXPECT_EQ(Chest().lastGeneratedCount, test.counted);
    // Generating uses up the recorded wins, so that they are not applied again.
    EXPECT_TRUE(Chest().idleChestByWorld.empty());
  }
}

TEST_F(IdleChestTest, QuickHuntsCostEnergyOrAnAdAndRunOutForTheDay) {
  Play("tap IdleChestButton \n tap PopupIdleChest/QuickHunt \n wait-for PopupQuickHunt");
  // Returns the coins gained by one hunt, started by the given commands.
  const auto hunt = [this](const char* how) {
    const int64_t before = Held(ItemType::Coin);
    Play(fmt::format("{}\n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem \n wait 1", how));
    return Held(ItemType::Coin) - before;
  };
  const char* paid = "tap PopupQuickHunt/Hunt";
  const char* watched = "tap PopupQuickHunt/Watch \n wait-for AdCard/Claim \n tap AdCard/Claim";
  // A hunt pays 18 intervals, which is six hours' worth. Three paid ones take the energy from 20
  // to 5, and the ads leave it alone.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(hunt(paid), 18 * Pay());
  for (int i = 0; i < 2; ++i) EXPECT_EQ(hunt(watched), 18 * Pay());
  EXPECT_EQ(Player().CurrencyRoammingData->Energy(), 5);
  // The 5 energy left would cover another hunt, so it is the day's count that refuses this one.
  Play("tap PopupQuickHunt/Hunt \n wait 1 \n expect toast_message");
  EXPECT_EQ(Player().CurrencyRoammingData->Energy(), 5);

  // The card allows a further paid hunt and raises its pay by a fifth.
  Chest().quickHuntCardEnabled = true;
  Chest().lastTimeQuickHuntCardEnabled = Now();
  EXPECT_EQ(hunt(paid), std::llround(18 * Pay() * 1.2));
  EXPECT_EQ(Chest().quickHuntCount, 3);
  EXPECT_EQ(Chest().adWatchCount, 0);
  Play("expect PopupQuickHunt/AdCount 0 \n skip-time 86400 \n wait 1 \n expect PopupQuickHunt/AdCount 2");

  // Two a unit, and one more with the card.
  Player().CampaignRoammingData->WorldUnlock = 1;
  Close("PopupQuickHunt");
  Close("PopupIdleChest");
  OpenPopup("PopupIdleChest");
  // Three an interval, at three intervals an hour, make 9. The popup is reopened to read the new
  // world.
  EXPECT_THAT(Reads("PopupIdleChest"), testing::HasSubstr("9/h"));
}

}  // namespace
