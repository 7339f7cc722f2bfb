/*
 * Exercises the events screen, whose tabs are the dungeons (0), the gold mine (1) and survival
 * (2), together with the controllers behind them. Tests set up records or server data, act through
 * a play script or a controller, and then compare balances, counters and what is on screen. Many
 * of them move the clock or restart the app, because dungeons, tickets, passes and modifiers
 * depend on the day or the season. Records changed directly do not redraw an open page, so some
 * tests switch to another tab and back. After a restart the features are opened again and
 * controllers are fetched anew through Root().
 */
#include "config/core/config_utils.h"
#include "config/modes/dungeon_table.h"
#include "config/modes/gold_mine_table.h"
#include "config/modes/survival_tables.h"
#include "config/modes/weekly_event_table.h"
#include "config/tables/game_config_table.h"
#include "domain/records/event_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/records/premium_cards_record.h"
#include "domain/time/time_manager.h"
#include "meta/dungeons/dungeon_box_drops.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "meta/gold_mine/gold_mine_controller.h"
#include "meta/passes/game_pass.h"
#include "meta/survival/survival_mode_controller.h"
#include "platform/playtest/showing.h"
#include "platform/services/analytics_client.h"
#include "server/title/server_manager.h"
#include "support/app_test.h"
#include "support/contents.h"
#include "ui/framework/features/go_to.h"

namespace {

/// The clock starts on a Monday at noon.
class EventsHubTest : public AppTest {
 protected:
  EventsHubTest() {
    BootToMenu();
    Play("open-features");
  }

  void Open(int tab) {
    PopupUtility::GoTo(GotoType::Event, tab).Forget();
    Play("wait-for ScreenEvent \n wait 2");
  }
  // Looks the record up on each call, so it can be used on both sides of a restart.
  static WeeklyEventUserData& Dungeon(int id) { return Player().EventRoammingData->GetWeeklyEvent(id); }
};

TEST_F(EventsHubTest, ALockedPageIsRefusedAndAnUnknownOneIsTheFirst) {
  Player().FeatureUnlockRoamingData->Features = {EFeature::Event, EFeature::WeeklyEvent};
  // Tab 7 does not exist, so the first page opens. The mine's feature is not in the list above,
  // which is why its tab shows a lock and tapping it leaves the dungeons in place.
  Open(7);
  Play("expect WeeklyEvents/TimeRemain \n expect Mine/Lock \n tap Mine \n wait 1 \n expect WeeklyEvents/TimeRemain");
  EXPECT_TRUE(Showing::Find("TextWorld").empty());
}

TEST_F(EventsHubTest, TheHeroWhoWillFightIsInViewAndRedrawnCardsTellWhoCanGrow) {
  Play("riches \n choose 8 0");
  Open(1);
  // Coming back to a tab redraws its cards. The chosen mark has to survive that, and the badge for
  // a hero who can be improved has to appear.
  Play("expect UIHeroCard/Chosen \n tap Dungeons \n wait 1 \n expect UIHeroCard/Chosen \n tap Mine \n wait 1");
  EXPECT_FALSE(Showing::Find("UIHeroCard/Badge").empty());
}

TEST_F(EventsHubTest, ADungeonIsPlayedForEnergyAndItsCountsEndWithTheSeason) {
  Open(0);
  Play(
      "expect WeeklyEvents/Hero event_game/weekly_event_name_1 \n expect WeeklyEvents/Equipment "
      "event_game/weekly_event_name_4 \n expect ProgressionLimit 3/3");
  // Taken just before the tap, so that the difference is the entry price of the dungeon mode and
  // nothing else.
  const int64_t energy = Held(ItemType::Energy);
  Play("tap Hero/ButtonPlay \n wait-for Pause");
  EXPECT_EQ(
      Held(ItemType::Energy),
      energy - ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::Dungeon, 1)->Quantity);
  EXPECT_EQ(Dungeon(1).CountPlay, 1);
  EXPECT_FALSE(Dungeon(1).IsNew);

  // Written out before the restart so that the play just counted is in the stored data. Two days
  // later, on Wednesday, the second hero dungeon and the fifth overall are on, and their counts
  // start from zero.
  Player().EventRoammingData.Save();
  Play("restart 172800 \n wait-for MainMenu \n wait-gone TapToPlay \n open-features");
  Open(0);
  Play(
      "expect WeeklyEvents/Hero event_game/weekly_event_name_2 \n expect WeeklyEvents/Equipment "
      "event_game/weekly_event_name_5");
  EXPECT_EQ(Dungeon(2).CountPlay, 0);
}

TEST_F(EventsHubTest, TheCardsPlayGoesWithItWhileThePageIsOpen) {
  // Dates the card's activation so far back that 60 seconds of it remain. While it runs it adds
  // one play to the limit, 4 instead of 3, and the open page has to drop back by itself after 62
  // seconds.
  Player().EventRoammingData->dungeonSweepCard.lastTimeEnabled =
      TimeManager::Instance().Now().AddSeconds(60 - DungeonSweepCard::kDuration);
  Open(0);
  Play("expect Hero/ProgressionLimit 4/4 \n wait 62 \n expect Hero/ProgressionLimit 3/3");
}

// From Monday noon, 129600 seconds are 36 hours and reach the start of Wednesday, when the second
// dungeon takes over while the app keeps running. The play made then has to be counted under the
// same season after a restart, leaving 2 of 3.
TEST_F(EventsHubTest, TheDungeonsOfTheNextDaysFollowWithoutARestartWhichThenKeepsTheirCounts) {
  Open(0);
  Play(
      "expect WeeklyEvents/Hero event_game/weekly_event_name_1 \n skip-time 129600 \n wait 1 \n expect "
      "WeeklyEvents/Hero event_game/weekly_event_name_2");
  Play("tap Hero/ButtonPlay \n wait-for Pause \n wait-gone ScreenLoading");
  Player().EventRoammingData.Save();
  Play("restart \n wait-for MainMenu \n wait-gone TapToPlay \n open-features");
  Open(0);
  Play("expect WeeklyEvents/Hero event_game/weekly_event_name_2 \n expect Hero/ProgressionLimit 2/3");
}

TEST_F(EventsHubTest, TheCalendarFollowsTheDayAndSoDoesThePageBehindIt) {
  Open(0);
  Play("tap ButtonCalendar \n wait-for ScreenWeeklyCalendar \n expect HeroCalendars/2/Black");
  // The shade moves from one entry to the other while the calendar is open, and the page
  // underneath has changed too by the time the calendar closes.
  Play("skip-time 129600 \n wait 1 \n expect HeroCalendars/1/Black \n wait-gone HeroCalendars/2/Black 0.1");
  Play("back \n wait-gone ScreenWeeklyCalendar \n expect WeeklyEvents/Hero event_game/weekly_event_name_2");
}

TEST_F(EventsHubTest, AMilestoneOfADungeonPaysOnce) {
  Open(0);
  Dungeon(1).GetRoomId(0).value = 5;  // of 10
  // Leaving the tab and returning redraws the page, which then offers the milestone that the value
  // set above has reached.
  Play("tap Mine \n wait 1 \n tap Dungeons \n wait 1");
  const int64_t shards = Held(ItemType::HeroShard, -2);
  Play("tap Half/ButtonClaim \n wait-for PopupRewardItem");
  EXPECT_EQ(Held(ItemType::HeroShard, -2), shards + 1);
  EXPECT_TRUE(Showing::Find("Half/ButtonClaim").empty());
  // The claim is noted per difficulty, and this mark is what keeps the button away.
  EXPECT_EQ(Dungeon(1).GetDifficulty(WorldDifficultyType::Easy).GetCanClaimed(0).value, 1);
}

// Goes through the conditions in turn. Without a card the tap leads to the card popup, and with a
// card but no win it pays nothing. Only with both does it pay, and the final count of 1 shows that
// the refused attempts were not counted as plays.
TEST_F(EventsHubTest, ASweepNeedsACardAndAWinAndCountsAsAPlay) {
  Open(0);
  Play(
      "tap Hero/ButtonSweep \n wait-for PopupCards \n tap PopupCards/DungeonForever/Buy \n wait-for StoreCard \n tap "
      "\"StoreCard/Button (Close)\" \n wait 1 \n back \n wait-gone PopupCards");
  EventRoammingData& events = *Player().EventRoammingData;
  events.dungeonSweepCard.lastTimeEnabled = TimeManager::Instance().Now();
  const int64_t coins = Held(ItemType::Coin);
  Play("tap Hero/ButtonSweep \n wait 1");
  EXPECT_EQ(Held(ItemType::Coin), coins) << "not won yet";
  // Enters a win on the easy difficulty, the second of the two conditions.
  events.GetSweepEventUserData(1).Difficulties = {WorldDifficultyType::Easy};
  Play("tap Hero/ButtonSweep \n wait-for PopupRewardItem");
  EXPECT_GT(Held(ItemType::Coin), coins);
  EXPECT_EQ(Dungeon(1).CountPlay, 1);
}

// Opens 400 forced boxes to show that a chosen piece keeps dropping until it has really been paid
// out, and then stops. Runs alternate between two difficulties, so the single paid piece holds for
// both together.
TEST_F(EventsHubTest, AnArmoryDungeonDropsOnceWhatThePlayerHasChosen) {
  Open(0);
  Play(
      "tap ButtonSelectRewardPopup \n wait-for PopupWeeklyEventItemSelect \n tap Armor \n wait 1 \n tap "
      "Scroll/UIBaseItem#2 \n wait 1");
  const int chosen = Dungeon(4).GetItemSelectId(WorldDifficultyType::Easy).IdItem;
  EXPECT_EQ(chosen, 41010);

  // As in a run that goes on after a restart.
  Dungeon(4).EquipmentReward = nullptr;
  const auto world = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetWeeklyEvent(4)->worldId;
  const auto dungeons = ConfigUtils::GetDatabase<DungeonScriptableObject>();
  int pieces = 0, lost = 0;
  for (int run = 0; run < 80; ++run) {
    // Runs 0 to 39 find pieces the player does not get, and runs 40 to 79 hand them over.
    const bool isPaid = run >= 40;
    ItemList rewards = {MakeItem(ItemType::Coin, 10)};
    DungeonBoxDrops boxes(4, run % 2 ? WorldDifficultyType::Easy : WorldDifficultyType::Medium);
    boxes.Init(*dungeons->GetGachaWorldConfig(world, WorldDifficultyType::Easy),
               dungeons->GetCampaignData(world)->Rooms());
    for (int box = 0; box < 5; ++box) {
      const ItemPtr item = boxes.Open(0, nullptr, /*isForced=*/true);
      if (!item || item->ItemType != ItemType::Equipment) continue;
      ++(isPaid ? pieces : lost);
      // Only a piece in this list counts as received, so in runs 20 to 39 OnPaid is called with
      // coins alone and the piece must stay available.
      if (isPaid) rewards.push_back(item);
    }
    if (run >= 20) boxes.OnPaid(rewards);  // at first the player leaves, and then the hero falls beside his find
  }
  // More than one lost find shows that dropping a piece does not use it up.
  EXPECT_GT(lost, 1);
  // Of the 40 paid runs, one yields the piece and the later ones must not repeat it.
  EXPECT_EQ(pieces, 1);
  const char* taken = "Equipment/Slots/Slot/Claimed";
  EXPECT_TRUE(Showing::Find(taken).empty());
  // The claimed mark appears once the page is redrawn, hence the absence checked before it.
  Play("tap Mine \n wait 1 \n tap Dungeons \n wait 1");
  EXPECT_FALSE(Showing::Find(taken).empty()) << "of what may drop, this has";
}

// Follows one ticket through the mine: kept while there is nothing to sweep, kept while offline,
// and spent on the sweep that succeeds. Winning a world moves on to the next, and winning an
// earlier one again does not raise the number of cleared worlds.
TEST_F(EventsHubTest, TheGoldMineOpensWorldByWorldAndSweepsTheLastCleared) {
  GoldMineController& mine = *Root().GoldMine;
  SetHeld(ItemType::Ticket, 1, 2);
  mine.Sweep();
  EXPECT_EQ(mine.Tickets(), 1) << "nothing to sweep yet";
  mine.OnVictory();
  EXPECT_EQ(mine.WorldId, 1);
  mine.Prev();
  mine.OnVictory();
  EXPECT_EQ(mine.ClearedWorlds(), 1) << "a replay";

  // The coin and pass checks below rely on the gold rush being on, so the test stops here if it is
  // not.
  ASSERT_TRUE(Root().EventGoldMineX2->CanShowButtonInMainMenu());
  const int64_t coins = Held(ItemType::Coin);
  Open(1);
  Play("offline on \n tap ButtonSweep \n wait 1 \n offline off");
  EXPECT_EQ(mine.Tickets(), 1);
  Play("tap ButtonSweep \n wait-for PopupRewardItem");
  EXPECT_EQ(mine.Tickets(), 0);
  EXPECT_EQ(Root().EventGoldMineX2->GoldMinePass()->Exp(), 1);
  int64_t least = 0;
  for (int room = 1; room <= 5; ++room) {
    least += ConfigUtils::GetDatabase<GoldMineScriptableObject>()->GetTowerConfigRoom(0, room).coinMin;
  }
  // The lowest rolls of the five rooms are added up and doubled for the gold rush. Actual rolls
  // vary, so this is a lower bound and not an exact sum.
  EXPECT_GE(Held(ItemType::Coin) - coins, 2 * least);

  for (const bool hasCard : {false, true}) {
    Player().PremiumCardsRoamingData->GoldMinePremiumCards.IsActive = hasCard;
    // Zero makes the daily refresh due. The first NewDay grants the tickets, and the second, on
    // the same day, must add none: 1 without the card and 3 with it.
    Player().GoldMineRoammingData->timeRefreshDay = 0;
    mine.NewDay();
    mine.NewDay();
    EXPECT_EQ(mine.Tickets(), hasCard ? 3 : 1);
  }
}

TEST_F(EventsHubTest, TheNextGoldRushFollowsWithoutARestart) {
  const EventGoldMineX2Controller& rush = *Root().EventGoldMineX2;
  // Ties the record to the running season first, so the point earned next belongs to it and the
  // reset a week later is a real change of season.
  Player().EventGoldMineX2RoammingData->seasonId = ServerManager::Instance()->goldMineX2.ServerData->IndexSeason();
  rush.PlayerModeGoldMine();
  EXPECT_EQ(rush.GoldMinePass()->Exp(), 1);
  Play("skip-time 604800 \n wait 1");
  EXPECT_TRUE(rush.CanShowButtonInMainMenu());
  EXPECT_EQ(rush.GoldMinePass()->Exp(), 0);
}

TEST_F(EventsHubTest, TheGoldRushIsAnnouncedOnceAndReportedLikeTheOtherEvents) {
  // Searches the recent log for an event of this name whose parameters contain the quoted id, so
  // that reports from other events do not count.
  const auto isReported = [](const Json& event) {
    return std::ranges::any_of(Global<LocalAnalyticsClient>().log.recent, [&](const Json& report) {
      return report["event"] == event && report["parameters"].Dump().find("\"gold_mine_x2\"") != std::string::npos;
    });
  };
  Player().EventGoldMineX2RoammingData->showedPopupMainMenu = false;
  Open(0);
  // The announcements queue up: the dice popup has to be closed before the gold rush one opens.
  Play("back \n wait-for PopupOpenEventDice \n wait 1 \n back \n wait-for PopupOpenEventGoldMineX2");
  EXPECT_TRUE(isReported("product_show"));
  EXPECT_FALSE(isReported("button_click"));
  // The popup stays closed for two seconds, so its next appearance comes from the button and is
  // reported as a click.
  Play("wait 1 \n back \n wait-gone PopupOpenEventGoldMineX2 \n wait 2 \n tap GoldRushButton");
  Play("wait-for PopupOpenEventGoldMineX2");
  EXPECT_TRUE(isReported("button_click"));
}

TEST_F(EventsHubTest, AMineThatHasNotOpenedYetCostsNoTicketAndMovesNoPass) {
  // Reads both values through Root() each time, because the app restarts between the two checks.
  const auto reached = [] {
    return std::pair(Root().GoldMine->Tickets(), Root().EventGoldMineX2->GoldMinePass()->Exp());
  };
  Open(1);
  // Restarts right after the tap, before the mine has loaded. Ticket and pass progress must move
  // only once the run has actually opened, as in the second half.
  Play("tap ButtonPlay \n restart \n wait-for MainMenu \n wait-gone TapToPlay \n open-features");
  EXPECT_EQ(reached(), std::pair(int64_t{1}, 0));
  Open(1);
  Play("tap ButtonPlay \n wait-for Pause \n wait-gone ScreenLoading");
  EXPECT_EQ(reached(), std::pair(int64_t{0}, 1));
}

TEST_F(EventsHubTest, APaidSurvivalRunTakesATicketAndPracticeDoesNot) {
  Open(2);
  Play(
      "expect LimitImage 2/2 \n tap PracticeButton \n wait-for PopupYesNo \n wait 1 \n tap PopupYesNo/Yes \n wait-for "
      "Pause");
  // Practice asks for confirmation and leaves the day's play count alone, so the paid run
  // afterwards still starts from 2 tickets.
  EXPECT_EQ(Root().SurvivalMode->CountPlay(), 0);
  Play("restart \n wait-for MainMenu \n wait-gone TapToPlay \n open-features");
  Open(2);
  Play("tap PlayButton \n wait-for Pause");
  EXPECT_EQ(Root().SurvivalMode->CountPlay(), 1);
  EXPECT_EQ(Root().SurvivalMode->GetTicket(), 1);
}

TEST_F(EventsHubTest, ASurvivalSeasonBeginsWithoutRecordsAndDrawsItsModifiersWithTheDay) {
  SurvivalModeController& mode = *Root().SurvivalMode;
  mode.AddRecord({TimeManager::Instance().Now(), 95, 1000});
  // These are 20.5 days, which lead from Monday noon to the start of the Monday three weeks later.
  Play("skip-time 1771200 \n wait 1");  // to the next season
  EXPECT_FALSE(mode.GetBestTimeInSeason());
  const std::vector<std::string> buffs = mode.GetBuffPlayer();
  EXPECT_EQ(buffs.size(), 2);
  mode.AddRecord({TimeManager::Instance().Now(), 95, 1000});
  Play("restart \n wait-for MainMenu");
  // The modifiers must be the ones drawn before the restart, not a new draw. The controller is
  // fetched again instead of using the earlier reference.
  EXPECT_EQ(Root().SurvivalMode->GetBuffPlayer(), buffs);
  EXPECT_TRUE(Root().SurvivalMode->GetBestTimeInDay());

  ServerManager::Instance()->eventSurvival.GetData()->DurationSeason = 0;  // Operators name the season.
  ServerManager::Instance()->eventSurvival.GetData()->SeasonId = 1;
  // Init reads the server data again; with a season named by number and no duration, no modifiers
  // are drawn.
  Root().SurvivalMode->Init();
  EXPECT_TRUE(Root().SurvivalMode->GetBuffPlayer().empty());
}

TEST_F(EventsHubTest, TheBestRunEarnsItsTreasureOnce) {
  // The 95 is the value the treasure is looked up by below. Opening the survival tab pays it, and
  // returning to the tab must not pay it again.
  Root().SurvivalMode->AddRecord({TimeManager::Instance().Now(), 95, 1000});
  const int64_t gems = Held(ItemType::Gem);
  Open(2);
  Play("wait-for PopupRewardItem");
  const auto* treasure = ConfigUtils::GetDatabase<SurvivalScriptableObject>()->GetHighscoreTreasure(95);
  const int64_t due = AmountIn(treasure->rewards, ItemType::Gem);
  EXPECT_EQ(Held(ItemType::Gem), gems + due);
  Open(0);
  Open(2);
  EXPECT_EQ(Held(ItemType::Gem), gems + due);
}

}  // namespace
