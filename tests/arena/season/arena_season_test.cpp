/*
 * Plays days and seasons of the arena through its controller and checks what is paid, charged and
 * put on record. Visit loads the schedule, the board and the player's record and then asks for due
 * rewards; Battle builds a report from that board, and Fight starts a battle, lets it last and
 * reports it, so Visit has to come first. Time moves by a restart after so many seconds, by
 * skipping within the running game, or by shifting a clock directly. Payment is judged by
 * comparing the gems or coins held before and after a visit. Several tests put their own answer in
 * place of one route of the back end to see what the game does with it.
 */
#include <gmock/gmock.h>

#include "ai/engine/black_board.h"
#include "arena/duel/arena_battle_configuration.h"
#include "arena/season/arena_mode_controller.h"
#include "combat/actors/hero.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "domain/records/analytics_record.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/helpers/generic_utils.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/net/http.h"
#include "platform/net/network.h"
#include "platform/services/analytics_client.h"
#include "platform/storage/preferences.h"
#include "server/cloud/cloud_settings.h"
#include "support/app_test.h"

namespace {

using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;
using testing::SizeIs;

constexpr int kDay = 86400;

/// Plays the arena's days against the back end inside the game. The clock starts on Monday 5 January 2026 at noon.
class ArenaSeasonTest : public AppTest {
 protected:
  static ArenaModeController& Arena() { return *Root().ArenaMode; }
  static int64_t Tickets() { return Held(ItemType::Ticket, static_cast<int>(TicketType::Arena)); }
  // Reads the controller's cached board, not the server's, so a test that wants the server's view
  // calls RequestRank first. A UID that is not on the board gives -1, which no expected score here
  // equals.
  static int64_t ScoreOf(int uid) {
    for (const auto& member : Arena().LeaderboardCache->Leaderboard->Members) {
      if (member.UID() == uid) return member.Score();
    }
    return -1;
  }

  /// What the arena's page does as it opens.
  void Visit() {
    // The order matters: the reward check at the end relies on the record and the time fetched
    // before it. It is not awaited, so the short Run lets what it started finish.
    ASSERT_TRUE(Await(Arena().TryInitialize({})));
    ASSERT_TRUE(Await(Arena().FetchDataFromServer()));
    Await(Arena().FetchTime());
    Arena().CheckRewardToday();
    Run(0.1);
  }

  /// The first bot on the board, as the battle reports it.
  std::shared_ptr<ArenaBattleConfiguration> Battle(bool won) const {
    const auto battle = std::make_shared<ArenaBattleConfiguration>();
    battle->Player = Root().Users->UserModels;
    for (const UserModels& user : Arena().LeaderboardCache->Users) {
      // The opponent is a copy, so a test may change it, as the one that clears IsBot does,
      // without touching the cached board.
      if (user.IsBot) battle->OpponentData.Models = std::make_shared<UserModels>(user);
    }
    const ArenaSlotConfig& slot = Arena().ArenaConfig->GetArenaSlotData(0);
    battle->IsPlayerWinner = won;
    // Points come from the first slot of the table and are taken from both sides of the same
    // result: a won attack pairs with a lost defence.
    battle->AttackerPoint = won ? slot.offenseWinPoint : slot.offenseLosePoint;
    battle->DefenderPoint = won ? slot.defenseLosePoint : slot.defenseWinPoint;
    return battle;
  }

  // Goes straight to the service and past the controller. The back end charges its ticket, but the
  // count in the local save stays as it was and no battle screen opens.
  bool AskForBattle() {
    const UserModels& me = *Root().Users->UserModels;
    return Await(Global<AppScope>().scope->Resolve<IArenaServices>()->StartBattle({me.UID, me.UserId}))->IsSuccess;
  }
  bool Fight(bool won) {
    EXPECT_TRUE(AskForBattle());
    // The back end refuses the end of a battle that has only just begun, so some time must pass
    // between the two calls.
    Play("wait 20");
    return Await(Arena().EndBattle(*Battle(won)));
  }
};

TEST_F(ArenaSeasonTest, ADaysBattlesPayOnceOnTheNextAndASeasonPaysOnceWhenItIsOver) {
  BootToMenu();
  Visit();
  EXPECT_EQ(Tickets(), 5);
  const int me = Root().Users->UID();
  const int rival = Battle(true)->OpponentData.Models->UID;
  const int64_t rivalScore = ScoreOf(rival);
  ASSERT_TRUE(Fight(true));
  ASSERT_TRUE(Fight(false));
  // 1000 and 30 for the victory, less 6 for the defeat, makes 1024. The rival loses 9 over the
  // same two battles.
  EXPECT_EQ(ScoreOf(me), 1024);
  EXPECT_EQ(ScoreOf(rival), rivalScore - 9);
  // Replaces the cached board by the server's. Until here the scores were those the controller had
  // worked out or received with its reports.
  ASSERT_TRUE(Await(Arena().RequestRank(5)));
  EXPECT_EQ(ScoreOf(me), 1024) << "The server's board agrees";
  EXPECT_EQ(ScoreOf(rival), rivalScore - 9);

  const auto rows = Await(Arena().GetRecordData());
  ASSERT_EQ(rows.size(), 2u);
  // The newest battle comes first: row 0 is the defeat with its 6 points, row 1 the victory with
  // its 30. Elo is a plain amount, and the side that lost is told separately.
  EXPECT_EQ(std::pair(rows[0].Elo, rows[0].IsOpponentLose), std::pair(6, false));
  EXPECT_EQ(std::pair(rows[1].Elo, rows[1].IsOpponentLose), std::pair(30, true));

  int64_t gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Held(ItemType::Gem), gems) << "The day is not over";
  Play("restart 86400 \n wait-for MainMenu");
  // Read again after the restart, so that nothing the start itself may grant is mistaken for the
  // arena's reward.
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Tickets(), 5);
  const int64_t coins = Held(ItemType::ExchangeShop);
  EXPECT_GT(Held(ItemType::Gem), gems);
  EXPECT_GT(coins, 0);
  EXPECT_EQ(Arena().UserServerData()->ExchangeShop.ExchangeShopCurrency, coins) << "The server has them too";
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Held(ItemType::Gem), gems);

  // One day has passed already, and six more reach the following Monday, when the season is over.
  Play(fmt::format("restart {} \n wait-for MainMenu", 6 * kDay));
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_GT(Held(ItemType::Gem), gems);
  EXPECT_GT(Held(ItemType::ExchangeShop), coins);
  EXPECT_EQ(Arena().UserServerData()->ExchangeShop.ExchangeShopCurrency, Held(ItemType::ExchangeShop));
  EXPECT_EQ(Arena().UserServerData()->CurrentElo, 1000);
  // A restart without a number moves no time. It shows that the payment was saved and not merely
  // remembered by the running game.
  Play("restart \n wait-for MainMenu");
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Held(ItemType::Gem), gems);
}

TEST_F(ArenaSeasonTest, ABattleCountsForTheDayOnWhichItEndsAndForNoOther) {
  BootToMenu();
  Visit();
  Play(fmt::format("skip-time {}", kDay));
  const int64_t gems = Held(ItemType::Gem);
  ASSERT_TRUE(Fight(true));
  Arena().CheckRewardToday();
  EXPECT_EQ(Held(ItemType::Gem), gems) << "Nobody fought yesterday, and today is not over";
  Play(fmt::format("skip-time {}", kDay));
  const auto isPaidAfter = [](int days) {
    // Moves the game's idea of server time and asks for the reward alone. Without a Visit nothing
    // is fetched that could change the answer.
    TimeManager::Instance().AddTimeServer(days * kDay);
    const int64_t before = Held(ItemType::Gem);
    Arena().CheckRewardToday();
    return Held(ItemType::Gem) > before;
  };
  EXPECT_TRUE(isPaidAfter(0));
  ASSERT_TRUE(Fight(true));
  EXPECT_TRUE(isPaidAfter(1));
  // Counting the first day as 0, the clock now stands on day 3 and returns to day 1, whose battle
  // has been paid for. The next fight falls on day 1 and the check after it on day 2, so it must
  // bring nothing.
  EXPECT_FALSE(isPaidAfter(-2));
  ASSERT_TRUE(Fight(true));
  EXPECT_FALSE(isPaidAfter(1)) << "A clock that is put back comes to a day that has been paid for";
}

TEST_F(ArenaSeasonTest, EachDayOfBattlesIsPaidOnceWhicheverOthersAWrongClockShows) {
  int today = 0;
  const auto isPaidOn = [&](int day) {
    // std::exchange stores the new day and returns the old one, so the restart moves by the
    // difference: from day 9 to day 6 it is minus three days.
    playtest->Restart((day - std::exchange(today, day)) * kDay);
    Play("wait-for MainMenu");
    const int64_t before = Held(ItemType::Gem);
    Visit();
    return Held(ItemType::Gem) > before;
  };
  BootToMenu();
  Visit();
  ASSERT_TRUE(Fight(true));
  EXPECT_TRUE(isPaidOn(9)) << "with its season, which goes on";
  // Day 6 is the last of the first season. The battle of day 0 and the season itself were paid on
  // day 9, so the clock's return finds nothing due.
  EXPECT_FALSE(isPaidOn(6));
  ASSERT_TRUE(Fight(true));
  EXPECT_FALSE(isPaidOn(3));
  EXPECT_TRUE(isPaidOn(8)) << "for the season's last day alone";
  ASSERT_TRUE(Fight(true));
  EXPECT_FALSE(isPaidOn(5));
  // Pays for the battle of day 8. A second battle on day 8 then adds nothing on day 10, since that
  // day is settled.
  EXPECT_TRUE(isPaidOn(10));
  EXPECT_FALSE(isPaidOn(8));
  ASSERT_TRUE(Fight(true));
  EXPECT_FALSE(isPaidOn(10));
  // By day 22 the season in which the battles of day 8 were fought is over, and its own reward
  // falls due.
  EXPECT_TRUE(isPaidOn(22));

  // The flag is set by hand to stand for such a save. The first visit pays and clears it, which
  // the second visit on the same day confirms.
  Player().ArenaRoammingData->UserData.OwesLastDay = true;
  EXPECT_TRUE(isPaidOn(22)) << "an older save is still owed one";
  EXPECT_FALSE(isPaidOn(22));
}

TEST_F(ArenaSeasonTest, ADateThatChangesWhileTheGameRunsEndsNoSeason) {
  BootToMenu();
  Visit();
  // The date jumps two weeks under the running game, with no restart. The points must still go to
  // the season that was open, rather than to a fresh record of 1000.
  Clock::ShiftDate(14 * kDay);
  ASSERT_TRUE(Fight(true));
  EXPECT_GT(Arena().UserServerData()->CurrentElo, 1000);
}

TEST_F(ArenaSeasonTest, ASeasonsRewardWaitsUntilTheServerHasTakenTheClaim) {
  BootToMenu();
  Visit();
  ASSERT_TRUE(Fight(true));
  // On the last evening, a quarter of an hour before the season's end.
  Play(fmt::format("restart {} \n wait-for MainMenu", 7 * kDay - 12 * 3600 - 900));
  // The clock began at noon on Monday, so seven days less twelve hours and 900 seconds is Sunday
  // at 23:45. That is after the last fights and before the season's end.
  Visit();
  EXPECT_FALSE(Arena().CanShowNoti());
  EXPECT_FALSE(AskForBattle()) << "The arena is closed";
  Play("restart 900 \n wait-for MainMenu");
  const std::string claims = AzureFunctionSettings::Instance().URL + "arena/update-user-data";
  // A status of 503 means that the server has not taken the claim. Paying now would risk paying
  // twice, so the gems have to stay unchanged.
  Http::Serve(claims, [](const HttpRequest&) { return HttpResponse{503}; });
  const int64_t gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Held(ItemType::Gem), gems);
  // Takes the substitute answer away again. The claim must still be open and go through on the
  // next visit.
  Http::Route(claims, nullptr);
  Visit();
  EXPECT_GT(Held(ItemType::Gem), gems);
}

TEST_F(ArenaSeasonTest, ASeasonPaysOnceHoweverOftenItIsAskedForOnASlowLine) {
  BootToMenu();
  Visit();
  ASSERT_TRUE(Fight(true));
  Play(fmt::format("restart {} \n wait-for MainMenu", 7 * kDay));
  // Initializes without the rest of a Visit, because that would already pay the reward which the
  // two calls below are to race for.
  ASSERT_TRUE(Await(Arena().TryInitialize({})));
  RankServerUserTopNData place = Arena().UserServerData()->UserRank->OldRank.value();
  // Works out the gems from the reward table for the place reached, so that the final check can
  // demand an exact sum and not merely more than before.
  int64_t owed = 0;
  for (const ItemPtr& item : Arena().GetRewardModelsRank(place)) {
    if (item->ItemType == ItemType::Gem) owed += item->Quantity;
  }
  ASSERT_GT(owed, 0);
  Arena().CheckRewardToday();  // That of the first day is due as well.
  const int64_t gems = Held(ItemType::Gem);
  // Four seconds of delay keep the first request unanswered while the second call is made.
  Network::Conditions().latency = 4;
  const Task<> asked[] = {Arena().CalculateLastSeasonReward(), Arena().CalculateLastSeasonReward()};
  Run(40);
  EXPECT_TRUE(asked[0].IsDone() && asked[1].IsDone());
  EXPECT_EQ(Held(ItemType::Gem), gems + owed);
}

TEST_F(ArenaSeasonTest, AFightThatEndsWithoutALineCountsOnceThereIsOneButOnlyInItsSeason) {
  BootToMenu();
  Visit();
  ASSERT_TRUE(AskForBattle());
  Play("wait 20 \n offline on");
  EXPECT_TRUE(Await(Arena().EndBattle(*Battle(true))));
  const auto& reports = Global<LocalAnalyticsClient>().log.recent;
  // Json("level_end") is compared with the event field of each report. The end is logged when it
  // happens, not again when the stored report is sent.
  EXPECT_EQ(std::ranges::count(reports, Json("level_end"), [](Json report) { return report["event"]; }), 1);
  Play("offline off \n wait 20");
  // The 20 seconds with a line are for the stored report. The record must be there again, and with
  // the points of the battle.
  ASSERT_TRUE(Arena().UserServerData());
  EXPECT_GT(Arena().UserServerData()->CurrentElo, 1000);

  ASSERT_TRUE(AskForBattle());
  Play("wait 20 \n offline on");
  EXPECT_TRUE(Await(Arena().EndBattle(*Battle(true))));
  // Here the season changes before the report can be delivered. It may not add its points to the
  // new season's record.
  Play(fmt::format("offline off \n skip-time {} \n wait 20", 7 * kDay));
  ASSERT_TRUE(Arena().UserServerData());
  EXPECT_EQ(Arena().UserServerData()->CurrentElo, 1000) << "The next season begins afresh";
}

TEST_F(ArenaSeasonTest, AReportThatIsAnsweredLateTakesNothingThatWasEarnedSince) {
  BootToMenu();
  Visit();
  ASSERT_TRUE(AskForBattle());
  Play("wait 20 \n line lost");
  EXPECT_TRUE(Await(Arena().EndBattle(*Battle(true))));
  Play("line good");
  // These coins are earned while the report is on its way. The answer carries a record from before
  // them, and taking it over whole would wipe them out.
  Utils::AddRewards(MakeItem(ItemType::ExchangeShop, 7), "quest");
  Play("wait 40");
  EXPECT_EQ(Arena().UserServerData()->CurrentElo, 1030);
  EXPECT_EQ(Arena().UserServerData()->ExchangeShop.ExchangeShopCurrency, 7);
  EXPECT_EQ(Held(ItemType::ExchangeShop), 7);
  EXPECT_EQ(Tickets(), 4);
}

TEST_F(ArenaSeasonTest, EarnedCoinsAndTicketsOfGiftCodesAreOfferedToTheServerUntilItTakesThem) {
  BootToMenu();
  Visit();
  const std::string server = AzureFunctionSettings::Instance().URL;
  const auto record = [](const HttpRequest&) {
    ArenaUserServerData latest = *Arena().UserServerData();
    // The server claims 70 coins, a number that the player can't have reached here. Seeing 70 at
    // the end proves that the server's record was taken over.
    latest.ExchangeShop.ExchangeShopCurrency = 70;
    return HttpResponse{200, ToJson(latest).Dump()};
  };
  Http::Serve(server + "arena/get-user-data", record);
  std::vector<std::string> asked;
  for (const char* route : {"arena/add-exchange-shop-coin", "arena/add-ticket"}) {
    Http::Serve(server + route, [&](const HttpRequest& request) {
      asked.push_back(request.body.value());
      // Both routes share the list. Requests 1 to 3 get a 503 and the fourth succeeds, so the
      // coins are done after the fourth and the tickets after the fifth.
      return asked.size() < 4 ? HttpResponse{503} : record(request);
    });
  }
  const ItemPtr ticket = MakeItem(ItemType::Ticket, 2, static_cast<int>(TicketType::Arena));
  // The same two tickets are given twice, but the bodies say 2 and not 4: those of the quest are
  // not reported, those of the gift code are.
  Utils::AddRewards(ticket, "quest");
  Utils::AddRewards(ticket, "gift_code");
  Utils::AddRewards(MakeItem(ItemType::ExchangeShop, 7), "quest");
  Run(60);
  const auto ticketsSent = HasSubstr("\"Ticket\":2"), coinsSent = HasSubstr("\"ExchangeShopCoin\":7");
  EXPECT_THAT(asked, ElementsAre(ticketsSent, coinsSent, ticketsSent, coinsSent, ticketsSent));
  EXPECT_EQ(Held(ItemType::ExchangeShop), 70);
}

TEST_F(ArenaSeasonTest, ANewDayFetchesTheTicketsThatTheServerGives) {
  BootToMenu();
  Visit();
  Http::Serve(AzureFunctionSettings::Instance().URL + "arena/get-user-data", [&](const HttpRequest&) {
    ArenaUserServerData record = *Arena().UserServerData();
    record.Ticket.Ticket = 8;
    return HttpResponse{200, ToJson(record).Dump()};
  });
  Await(Arena().FetchTime());
  EXPECT_EQ(Tickets(), 5) << "It is still the same day";
  // Puts the remembered day back by one instead of moving the clock, so that this alone tells
  // FetchTime that a new day has come.
  Player().ArenaRoammingData->refreshNewDay -= kDay;
  Await(Arena().FetchTime());
  EXPECT_EQ(Tickets(), 8);
}

TEST_F(ArenaSeasonTest, TicketsUsedOnAnotherDeviceAreMissingHereToo) {
  BootToMenu();
  Visit();
  // Uses up the server's tickets behind the controller's back, as another device would. The local
  // five are then out of date, and the refused start below must correct them to 0.
  while (AskForBattle()) {
  }
  EXPECT_EQ(Tickets(), 5);
  Arena().StartBattle(*Battle(true)->OpponentData.Models, 0);
  Play("wait 1 \n expect Toasts common/not_enough_content");
  EXPECT_EQ(Tickets(), 0);
}

TEST_F(ArenaSeasonTest, TheShopSellsWhatItsLimitAllows) {
  BootToMenu();
  Visit();
  ASSERT_TRUE(Fight(true));
  Play(fmt::format("restart {} \n wait-for MainMenu", 7 * kDay));
  Visit();
  std::vector<ArenaExchangeShopItem>& offers = Arena().ArenaConfig->exchangeShopItems;
  ArenaExchangeShopItem& offer = *std::ranges::find(offers, 0, &ArenaExchangeShopItem::exchangeId);  // coins
  // The offer is a reference into the loaded table, so the new limit holds for the shop as well.
  offer.buyLimit = 2;
  const int64_t laurels = Held(ItemType::ExchangeShop);
  const int64_t coins = Held(ItemType::Coin);
  // The third purchase is over the limit. It leaves the count at 2, and the sums below confirm
  // that it neither took nor gave anything.
  for (const int bought : {1, 2, 2}) {
    Await(Arena().ExchangeShopController->BuyExchangeShop(offer.exchangeId));
    EXPECT_EQ(Arena().ExchangeShopController->GetExchangeShopUserData(offer.exchangeId).value, bought);
  }
  EXPECT_EQ(Held(ItemType::ExchangeShop), laurels - 2 * offer.coinCost);
  EXPECT_EQ(Held(ItemType::Coin), coins + 2 * offer.item.quantity);
}

TEST_F(ArenaSeasonTest, AScheduleThatCannotBeReadIsFetchedAnew) {
  BootToMenu();
  Preferences::SetString("Arena", "{");
  Visit();
  // From Monday noon to the last fights on Sunday at 23:30 it is 6 days and 11.5 hours, and the
  // integer division keeps the 6.
  EXPECT_EQ(Arena().ConfigData()->GetTimeRemainCanPlay() / kDay, 6);
}

TEST_F(ArenaSeasonTest, TheToolsReadTheTablesRewardsAndBots) {
  BootToMenu();
  Visit();
  // Gives Gold a reward of one item for the first three places. The request fails until
  // RewardOption points to that tier and to the season's rewards.
  Arena().ArenaConfig->seasonTopRewards[RankTier::Gold] = {{.rankTop = 3, .rewards = {BaseItemConfig()}}};
  EXPECT_EQ(Arena().TryGetRewards(1).first, "Failed to get rewards for the specified rank.");
  Arena().RewardOption = {ERewardType::Season, RankTier::Gold};
  EXPECT_THAT(Arena().TryGetRewards(1), FieldsAre("", SizeIs(1)));
  EXPECT_FALSE(Arena().GetBot(RankTier::Silver, 9999));
}

TEST_F(ArenaSeasonTest, BotsShowThePowerOfTheirBuilds) {
  BootToMenu();
  Visit();
  const auto powerOf = [](RankTier tier) {
    return Arena().GetBot(tier, Arena().ArenaConfig->GetBotsConfig(tier).Bots.front().Id)->Power;
  };
  UserPowerModels last;
  // The tiers are listed from the lowest upwards, and the first bot of each must beat that of the
  // tier before in both values.
  for (const RankTier tier : {RankTier::Silver, RankTier::Gold, RankTier::Diamond, RankTier::Challenger}) {
    const UserPowerModels power = powerOf(tier);
    EXPECT_GT(power.Attack, last.Attack) << EnumName(tier);
    EXPECT_GT(power.Health, last.Health) << EnumName(tier);
    last = power;
  }
}

TEST_F(ArenaSeasonTest, ABannedPlayerGetsTheNoticeAndNoBattle) {
  BootToMenu();
  Visit();
  // The notice comes as a successful answer whose body is the word Ban, so the status alone can't
  // tell it from a started battle.
  Http::Serve(AzureFunctionSettings::Instance().URL + "arena/start-battle",
              [](const HttpRequest&) { return HttpResponse{200, "Ban"}; });
  Arena().StartBattle(*Battle(true)->OpponentData.Models, 0);
  Play("wait-for PopupNoticeBanUser \n wait 1 \n wait-gone ScreenArenaBattle");
  EXPECT_EQ(Tickets(), 5);
}

TEST_F(ArenaSeasonTest, ABattleCostsOneTicketHoweverOftenItIsAskedForAndIsReportedOnce) {
  BootToMenu();
  Visit();
  Arena().ArenaConfig->arenaModeConfigs.totalRound = 2;
  const std::shared_ptr<UserModels> rival = Battle(true)->OpponentData.Models;
  rival->IsBot = false;  // Its full profile is not to be had, so the board's must do.
  // Two calls in a row, the second while the first is still under way. One battle opens and one
  // ticket goes.
  Arena().StartBattle(*rival, 0);
  Arena().StartBattle(*rival, 0);
  Play("wait-for ScreenArenaBattle \n wait-gone ScreenLoading");
  EXPECT_EQ(Tickets(), 4);
  const auto battle = [] { return Utils::InjectObject<ArenaBattleConfiguration>(); };
  ASSERT_TRUE(RunUntil([&] {
    // The configuration belongs to the battle's scope, so it may be asked for only while that
    // scope exists.
    const Ref<Hero> hero = Global<BattleScope>().scope ? battle()->OpponentActor : nullptr;
    return hero && hero->GetComponent<BlackBoard>()->GetBool(GameWorldIds::BattleStarted);
  }));
  const Ref<Hero> loser = battle()->OpponentActor;
  // His gear may save him once.
  ASSERT_TRUE(RunUntil([&] {
    // The condition runs again until it holds, so the blow is repeated for an opponent who
    // survives the first.
    loser->vitals->TakeDamage(
        Damage(1e8f, DamageType::Kinetic, battle()->PlayerActor, loser, SourceDamageType::Weapon));
    return loser->vitals->IsDead;
  }));
  Play("wait-for ArenaPopupVictory \n expect ArenaPopupVictory/Points 30 \n tap Continue \n wait-for ScreenEvent");
  EXPECT_EQ(Arena().UserServerData()->CurrentElo, 1030);
  EXPECT_EQ(Arena().UserServerData()->Ticket.Ticket, 4);
  EXPECT_EQ(Player().AnalyticsRoamingData->GetGameModeStatics(GameMode::ArenaPvP, 0).RunOrder, 1);
  // The battle was reported when the popup came up. A second report is refused, and the controller
  // then drops its connection so that the next opening loads the record again.
  EXPECT_FALSE(Await(Arena().EndBattle(*Battle(true)))) << "That battle is over";
  EXPECT_FALSE(Arena().IsConnected()) << "The record is fetched anew";
}

TEST_F(ArenaSeasonTest, ABattleThatNeverBeganKeepsItsTicketForTheNext) {
  BootToMenu();
  Visit();
  const UserModels rival = *Battle(true)->OpponentData.Models;
  // Seven seconds is long enough for the loading screen to offer Close before the answer arrives.
  // The battle then starts on the server with nobody there to play it.
  Network::Conditions().latency = 7;
  Arena().StartBattle(rival, 0);
  Play("wait-for ScreenMiniLoading/Close 10 \n tap ScreenMiniLoading/Close \n wait 20 \n wait-gone ScreenArenaBattle");
  EXPECT_EQ(Tickets(), 5);
  Network::Conditions().latency = 0;
  // The first round restarts after that abandoned start, the second closes the game while the
  // battle is still loading. Both times the visit must show five tickets, and the last start is
  // the one that costs a ticket.
  for (const char* thenCloses : {"restart", "wait-for ScreenLoading \n wait 0.1 \n restart"}) {
    Play(fmt::format("{} \n wait-for MainMenu", thenCloses));
    Visit();
    EXPECT_EQ(Tickets(), 5);
    Arena().StartBattle(rival, 0);
  }
  Play("wait-for ScreenArenaBattle \n wait-gone ScreenLoading");
  EXPECT_EQ(Tickets(), 4);
  EXPECT_EQ(Arena().UserServerData()->Ticket.Ticket, 4);
}

}  // namespace
