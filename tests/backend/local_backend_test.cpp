/*
 * Tests the back end in three ways: through the game's own client and services, by handing
 * requests straight to backend.Handle, and over loopback connections to a BackendServer. Become
 * decides in whose name the calls after it are made, so its place in a test matters. daysLater and
 * secondsLater move the back end's clock while DateTime::UtcNow stays where it is, which lets a
 * test act late or with a date from the past. Roles are gained by redeeming a code from
 * CodeThatGrants, like a gift code. The list named sent keeps earlier requests, which several
 * tests copy, alter and send again.
 */
#include "backend/backend_server.h"

#include <arpa/inet.h>
#include <sys/socket.h>

#include <deque>
#include <fstream>
#include <random>
#include <regex>

#include "backend/database.h"
#include "config/passes/game_pass_table.h"
#include "platform/net/curl_transport.h"
#include "platform/storage/files.h"
#include "platform/text/format.h"
#include "server/cloud/claim_scope.h"
#include "server/cloud/cloud_call.h"
#include "server/gift_codes/gift_code_api.h"
#include "server/live_ops/live_ops_service.h"
#include "support/server_test.h"

using ResponseExtensions::GetData;

namespace {

class BackendTest : public ServerTest {
 protected:
  /// Signs in as the player with that secret, and gives their profile.
  UserModels Become(std::string secret) {
    // The request is written out by hand and allows a new account, so a secret that is not known
    // yet becomes a player. The client's own login follows and gives the client its session.
    const Json request = Json::Object({{"ServerAuthCode", secret},
                                       {"TitleId", Client().titleId},
                                       {"CreateAccount", true},
                                       {"InfoRequestParameters", Json::Object()}});
    Await(Http::Send({"POST", Client().baseUrl + "game/LoginWithGamesServices", {}, request.Dump()}), kPatience);
    bool done = false;
    Client().LoginWithGamesServices(secret, {}, [&](const LoginResult&) { done = true; }, {});
    EXPECT_TRUE(RunUntil([&] { return done; }, kPatience));
    // The secret serves as username too, which is what the boards are compared by. For a player
    // who exists already this gives the profile they have, so the UID stays the same.
    const auto created = Users().userServices->CreateUser({.UserId = Client().PlayerId(), .Username = secret});
    // Without this, data of the player before would stay in the cache and pass for that of the new
    // one.
    Users().Clear();
    Users().UpdateModels(GetData<UserModels>(Await(created, kPatience)));
    return *Users().UserModels;
  }

  ResponseCode CodeOf(Task<std::string> reply) {
    return FromJson<RedeemGiftCodeResponse>(Json::Parse(Await(reply))).ResponseCode();
  }
  // Acts for whoever is signed in. Codes that grant a role take the same way as ordinary ones.
  ResponseCode Redeem(std::string code) { return CodeOf(GiftCodeAPI::RedeemGiftCode(code, Client().PlayerId(), true)); }

  // Virtual time races ahead of a real connection.
  static constexpr double kPatience = 1e6;
};

TEST_F(BackendTest, OneOrTwoLiveEventsRunOnAnyDay) {
  const BackendRules rules = BackendRules::Load();
  for (int day = 700; day < 800; ++day) {
    // Half a day is added so that the moment lies well inside a day, away from midnight where one
    // event ends and the next begins.
    const DateTime noon = rules.calendarStart.AddDays(day + 0.5);
    const auto isOpen = [noon](const BaseServerData& event) { return event.StartDate <= noon && noon < event.EndDate; };
    int open = 0;
    for (const RecurringPeriod& event : {rules.dice, rules.lottery, rules.summer, rules.star}) {
      // Around may give several periods of one event, but any_of counts the event once.
      open += std::ranges::any_of(event.Around(rules.calendarStart, noon), isOpen);
    }
    EXPECT_TRUE(open == 1 || open == 2) << open << " on day " << day;
  }
}

TEST_F(BackendTest, ASeasonIsLongEnoughForItsPass) {
  const BackendRules rules = BackendRules::Load();
  const auto passes =
      Assets::Load<GamePassScriptableObject>("Data-GamePassScriptableObject-GamePass-EventLottery.asset");
  const auto lastLevel = [](const GamePassCategoryConfig& pass) { return pass.group.back().levels.back().exp; };
  // The last level asks for as many points as the lottery has days, so one point a day just
  // completes the pass. The gold mine's pass allows two a day.
  EXPECT_EQ(lastLevel(*passes->eventLottery), rules.lottery.days);
  constexpr int kTripsADay = 2;  // for a ticket and for an ad
  EXPECT_EQ(lastLevel(*passes->eventGoldMineX2), kTripsADay * rules.goldMine.days);
}

TEST_F(BackendTest, TwoPlayersShareABoardOverLoopbackAndAreRewardedNextSeason) {
  // Port 0 lets the system choose a free one, which Url then tells.
  const BackendServer server(backend, "127.0.0.1", 0);
  // The client and the cloud services keep separate addresses. Both must point to the server, and
  // the route below must lead there through real connections.
  Client().baseUrl = AzureFunctionSettings::Instance().URL = server.Url();
  Http::Route(server.Url(), std::make_shared<CurlTransport>());
  for (const auto& [name, damage] : {std::pair{"ash", 5'000'000}, {"birch", 8'000'000}}) {
    Become(name);
    Users().CreateBossRaidData();
    Users().BossRaidData->AddRecord({DateTime::UtcNow(), 60, damage});
    Await(Users().CheckAndResetRankBossRaidUserDataFromServer(true, true), kPatience);
  }
  const int season = Users().BossRaidData->SeasonId();
  // The page depends on who asks. Read as cedar it begins with cedar; read as ash, who signs in
  // last in the loop below, it begins with birch.
  const auto readPage = [&] {
    const auto boards = scope.Resolve<ILeaderboardServices<BossRaidLeaderboardScoreModel>>();
    return GetData<UserModelsServices::BossRaidBoard>(
        Await(boards->GetRanksAsync(100, 0, season, RankTier::Silver), kPatience));
  };
  const auto page = readPage();
  ASSERT_TRUE(page && page->Users.size() > 2) << "A new board has made-up rivals";
  EXPECT_EQ(page->Users[0].Username, "birch");
  // Members are sorted by score, so ash with 5 million stands at index 1 behind birch with 8
  // million.
  EXPECT_EQ(page->Leaderboard.Members[1].ScoreModel.Score, 5'000'000);
  Become("cedar");
  Users().CreateBossRaidData();
  Users().BossRaidData->AddRecord({DateTime::UtcNow(), 60, 9'000'000});
  Await(Users().CheckAndResetRankBossRaidUserDataFromServer(true, true), kPatience);
  EXPECT_EQ(readPage()->Users[0].Username, "cedar") << "A third player of one address has a place as well";
  const auto tower = scope.Resolve<ILeaderboardServices<TowerLeaderboardScoreModel>>();
  for (const char* name : {"cedar", "birch", "dogwood", "ash"}) {
    const int uid = Become(name).UID;
    Await(tower->InsertScoreAsync({{.UID = uid, .Score = 1000}}), kPatience);
  }
  EXPECT_EQ(readPage()->Users[0].Username, "birch") << "But he stands in nobody's way";
  const auto ladder = GetData<GetLeaderboardResponseModels<TowerLeaderboardScoreModel>>(
      Await(tower->GetRanksAsync(100, 0, 0, {}), kPatience));
  std::vector<std::string> climbers;
  for (const UserModels& user : ladder->Users) climbers.push_back(user.Username);
  EXPECT_THAT(climbers, testing::IsSupersetOf({"cedar", "birch", "ash"}));
  EXPECT_THAT(climbers, testing::Not(testing::Contains("dogwood"))) << "Nor does one on the tower's board";

  daysLater = 7;
  Become("ash");
  const auto record = Await(Users().FetchBossRaidUserDataFromServer(true), kPatience);
  ASSERT_TRUE(record);
  // Birch is first and ash second. Cedar's 9 million did not push ash down to third place.
  EXPECT_EQ(record->UserRankBossRaid->OldRank.value().TopN, 2);
  EXPECT_EQ(record->RankCurrent(), RankTier::Gold);
  // The new season starts from nothing, though its tier is the one that the old place earned.
  EXPECT_EQ(record->GetTotalDealDamage(), 0);
}

TEST_F(BackendTest, AFullBoardHasAPlaceLeftForAGuest) {
  Become("ash");
  Redeem(backend.CodeThatGrants(BackendRole::Tester));
  const int season = Await(Users().FetchBossRaidUserDataFromServer(true))->SeasonId();
  // A hundred bots are asked for to fill the board. Two places must stay free of them, so that a
  // player who comes later finds room.
  Await(Cloud::Command(CloudRoutes::Developer::kFillBossRaid,
                       CloudRequest::Of(FillBotBossRaidRequest{.Count = 100, .BossRaid = true})));
  const auto boards = scope.Resolve<ILeaderboardServices<BossRaidLeaderboardScoreModel>>();
  const auto page =
      GetData<UserModelsServices::BossRaidBoard>(Await(boards->GetRanksAsync(100, 0, season, RankTier::Silver)));
  EXPECT_EQ(std::ssize(page->Leaderboard.Members), page->Leaderboard.Max - 2) << "ash has not fought yet";
}

TEST_F(BackendTest, TheBestRaiderRisesToTheLastTierThatOperatorsSee) {
  Become("ash");
  using enum RankTier;
  // Challenger stands there twice because it is the last tier: a further victory keeps the player
  // where they are.
  for (const RankTier tier : {Silver, Gold, Diamond, Challenger, Challenger}) {
    Users().CreateBossRaidData();
    EXPECT_EQ(Users().BossRaidData->RankCurrent(), tier);
    Users().BossRaidData->AddRecord({DateTime::UtcNow(), 60, 1'000'000'000});
    // The score must reach the board before the clock moves on, and the new season must be fetched
    // afterwards, for it is then that the tier is raised.
    Await(Users().CheckAndResetRankBossRaidUserDataFromServer(true, true));
    daysLater += 7;
    ASSERT_TRUE(Await(Users().FetchBossRaidUserDataFromServer(true)));
  }
}

TEST_F(BackendTest, AnArenaBattleCostsATicketAndMovesBothPlayers) {
  const int defender = Become("ash").UID;
  // Creates the defender's arena record, without which there would be no score to take points
  // from. The player signs in as the attacker only after that.
  Await(Users().GetOrCreateArenaUserData(true));
  const UserModels attacker = Become("birch");
  const int season = Await(Users().GetOrCreateArenaUserData(true))->SeasonId();
  const auto arena = scope.Resolve<IArenaServices>();
  // Birch is signed in and asks for tickets for ash.
  EXPECT_FALSE(Await(arena->AddTicket({defender, 5}))->IsSuccess);
  // The changes are amounts without a sign. Whether the defender gains or loses his 12 follows
  // from BattleResult.
  const auto end = [&](int attackerChange) {
    return GetData<ArenaUserServerData>(Await(arena->ArenaEndBattleGame({.SeasonId = season,
                                                                         .AttackerEloChange = attackerChange,
                                                                         .DefenderEloChange = 12,
                                                                         .AttackerUID = attacker.UID,
                                                                         .DefenderUID = defender,
                                                                         .BattleResult = true})));
  };
  EXPECT_FALSE(end(30)) << "It has not begun";
  Await(arena->StartBattle({attacker.UID, attacker.UserId}));
  EXPECT_FALSE(end(30)) << "It can't be over yet";
  secondsLater = 60;
  // The refused report does not use up the battle, as the accepted one right after it shows.
  EXPECT_FALSE(end(99)) << "No opponent is worth that";
  const auto record = end(30);
  ASSERT_TRUE(record);
  EXPECT_EQ(record->Ticket.Ticket, 4);
  EXPECT_FALSE(end(30)) << "It is over";
  Become("ash");
  // The same battle seen from the other side: what was a victory in the attacker's report is a
  // defeat in the defender's record.
  const ArenaMatchMakingHistoryItem defence =
      Await(Users().GetOrCreateArenaUserData(true))->RequestAllRecord().records.at(0);
  EXPECT_EQ(std::pair(defence.EloChange, defence.BattleResult), std::pair(12, false));
  Become("birch");

  Redeem(backend.CodeThatGrants(BackendRole::Tester));
  Await(arena->RequestCreateBot({0, season, RankTier::Silver, {{7, 1000}}}));
  const auto page = GetData<GetLeaderboardResponseModels<ArenaLeaderboardScoreModel>>(
      Await(arena->RequestModifyBot({season, 0, RankTier::Silver, 900, 5, 5})));
  ASSERT_TRUE(page);
  std::vector<int64_t> scores;
  for (const auto& member : page->Leaderboard.Members) scores.push_back(member.Score());
  // Birch has 1000 and 30, the bot its 1000 and the 5 asked for, and ash 1000 less 12.
  EXPECT_EQ(scores, (std::vector<int64_t>{1030, 1005, 988}));
}

TEST_F(BackendTest, OfADayOnlyADefendersFirstBattlesCountForHim) {
  const int rival = Become("rival").UID;
  const int season = Await(Users().GetOrCreateArenaUserData(true))->SeasonId();
  // Signs in, starts, lets a minute pass and reports. The seconds add up over the calls, so that
  // each battle starts at a later moment than the one before.
  const auto fight = [&](const std::string& name, bool won, int defender) {
    const UserModels me = Become(name);
    Await(Users().GetOrCreateArenaUserData(true));
    const auto arena = scope.Resolve<IArenaServices>();
    ASSERT_TRUE(Await(arena->StartBattle({me.UID, me.UserId}))->IsSuccess);
    secondsLater += 60;
    ASSERT_TRUE(Await(arena->ArenaEndBattleGame({.SeasonId = season,
                                                 .AttackerEloChange = won ? 30 : 6,
                                                 .DefenderEloChange = won ? 12 : 3,
                                                 .AttackerUID = me.UID,
                                                 .DefenderUID = defender,
                                                 .BattleResult = won}))
                    ->IsSuccess);
  };
  // Changes who is signed in. That does no harm to the fights, since each of them signs in anew.
  const auto points = [&] {
    Become("rival");
    return Await(Users().GetOrCreateArenaUserData(true))->CurrentElo;
  };
  const int before = points();
  for (int account = 0; account < 8; ++account) fight(fmt::format("attacker {}", account), true, rival);
  // Eight accounts won, but five defeats of 12 points count, which makes 60.
  EXPECT_EQ(points(), before - 5 * 12) << "so that nobody ruins a rival";
  for (int account = 0; account < 8; ++account) fight(fmt::format("attacker {}", account), false, rival);
  // Won defences are counted apart from lost ones: five of the eight bring 3 points each although
  // the defeats of that day are used up.
  EXPECT_EQ(points(), before - 5 * 12 + 5 * 3) << "or lifts a friend";

  constexpr int kBot = 7;
  Redeem(backend.CodeThatGrants(BackendRole::Tester));
  // Made as rival, who was signed in by the last call of points and has just become a tester.
  Await(scope.Resolve<IArenaServices>()->RequestCreateBot({0, season, RankTier::Silver, {{kBot, 1000}}}));
  for (int account = 0; account < 8; ++account) fight(fmt::format("attacker {}", account), false, kBot);
  const auto page = GetData<GetLeaderboardResponseModels<ArenaLeaderboardScoreModel>>(
      Await(scope.Resolve<IArenaServices>()->Leaderboard->GetRanksAsync(100, 0, season, RankTier::Silver)));
  ASSERT_TRUE(page);
  EXPECT_EQ(page->Leaderboard.EntryOf(kBot).value().Score, 1000 + 5 * 3) << "or a bot above him";

  daysLater = 1;
  fight("attacker 0", true, rival);
  // A new day starts the count again, so the sixth defeat is taken in full.
  EXPECT_EQ(points(), before - 6 * 12 + 5 * 3);

  // Gives the same client address to whatever is sent from here on. The accounts still differ, but
  // the limit for one address now applies.
  Http::Serve(Client().baseUrl, [this](HttpRequest request) {
    request.headers.emplace_back(LocalBackend::kClientHeader, "10.0.0.1");
    return backend.Handle(request);
  });
  for (int account = 0; account < 3; ++account) fight(fmt::format("attacker {}", account), true, rival);
  // Three more victories from one address count as one, so the seventh defeat is the last: 84
  // points lost and 15 gained.
  EXPECT_EQ(points(), before - 7 * 12 + 5 * 3) << "One address takes no more than one defeat's";
}

TEST_F(BackendTest, ThePlayerIsCreditedOnlyWithWhatTheyWereGiven) {
  const std::string me = Become("ash").UserId;
  Redeem(backend.CodeThatGrants(BackendRole::Operator));
  // The code holds three tickets and fifty coins. What the server credits later is measured
  // against these amounts.
  const ItemReward tickets{.Id = static_cast<int>(TicketType::Arena), .Quantity = 3, .ItemType = ItemType::Ticket};
  const ItemReward coins{.Quantity = 50, .ItemType = ItemType::ExchangeShop};
  ASSERT_EQ(CodeOf(GiftCodeAPI::CreateGiftCode(me, {"LAURELS"}, DateTime(2030, 1, 1), 9, {tickets, coins}, "", 1)),
            ResponseCode::Success);
  const int uid = Become("birch").UID;
  const auto arena = scope.Resolve<IArenaServices>();
  // Before the code is redeemed, not even one ticket is owed to the player.
  EXPECT_FALSE(Await(arena->AddTicket({uid, 1}))->IsSuccess);
  Redeem("LAURELS");
  EXPECT_TRUE(Await(arena->AddTicket({uid, 2}))->IsSuccess);
  // Two of three tickets have been credited, and two more would make four.
  EXPECT_FALSE(Await(arena->AddTicket({uid, 2}))->IsSuccess);
  // One coin too many refuses the whole request, and the fifty that were given can still be
  // claimed afterwards.
  EXPECT_FALSE(Await(arena->AddExchangeShopCoin({uid, 51}))->IsSuccess);
  const auto record = GetData<ArenaUserServerData>(Await(arena->AddExchangeShopCoin({uid, 50})));
  ASSERT_TRUE(record);
  // The day's five tickets and the two credited make seven.
  EXPECT_EQ(std::pair(record->Ticket.Ticket, record->ExchangeShop.ExchangeShopCurrency), std::pair(7, 50));
}

TEST_F(BackendTest, OnlyAnOperatorScoresInTheRaidWithoutAFight) {
  BossRaidLeaderboardScoreModel score;
  score.UID = Become("ash").UID;
  score.Score = 77;
  const auto boards = scope.Resolve<ILeaderboardServices<BossRaidLeaderboardScoreModel>>();
  // Ash asks for her own place and is refused as well, since no fight stands behind the score.
  EXPECT_FALSE(Await(boards->InsertScoreAsync(score))->IsSuccess);
  Become("birch");
  EXPECT_FALSE(Await(boards->InsertScoreAsync(score))->IsSuccess);
  Redeem(backend.CodeThatGrants(BackendRole::Operator));
  const auto board = GetData<LeaderboardModels<BossRaidLeaderboardScoreModel>>(Await(boards->InsertScoreAsync(score)));
  ASSERT_TRUE(board);
  EXPECT_TRUE(std::ranges::any_of(board->Members, [&](const auto& member) {
    // The operator wrote the score, but the entry has to carry the UserId of the player whose UID
    // was given.
    return member.ScoreModel.UID == score.UID && member.ScoreModel.UserId != Client().PlayerId();
  }));
}

TEST_F(BackendTest, AStartWithTheClockAheadHoldsUpNeitherSeasonNorTickets) {
  daysLater = 365;
  Become("ash");
  const int ahead = Await(Users().GetOrCreateArenaUserData(true))->SeasonId();
  // The clock goes back from a year ahead. The season number must follow it, and the next tickets
  // must come at the next midnight rather than a year later.
  daysLater = 0;
  Become("ash");
  const auto record = Await(Users().GetOrCreateArenaUserData(true));
  EXPECT_LT(record->SeasonId(), ahead);
  EXPECT_EQ(record->Ticket.TimeRefill, DateTime::UtcNow().Date().AddDays(1).ToUnixSeconds());
}

TEST_F(BackendTest, AClockThatBeginsAnewEachTimeShowsTheNextDay) {
  Become("ash");
  const DateTime start = DateTime::UtcNow().Date();
  std::vector<int> told;
  // Days before and after the start, as a clock might show them. The first leap back to -4000 is
  // taken as the day after the last, so 1. From there -3998 is two days on, so 3. A clock that
  // shows 1 is believed. The next leap back gives 2, the same reading again 2, and -3999 one more.
  for (const int day : {0, -4000, -3998, 1, -4000, -4000, -3999}) {
    daysLater = day;
    const auto add = [&](const GetTimeResult& result) { told.push_back((result.Time - start).Days()); };
    Client().GetTime(add, [](const BackendError&) {});
    Run(1);
  }
  EXPECT_EQ(told, (std::vector{0, 1, 3, 1, 2, 2, 3}));
}

TEST_F(BackendTest, NoDayBringsItsTicketsTwiceHoweverTheClockTurns) {
  const auto ticketsAfterABattle = [&](int day) {
    daysLater = day;
    const UserModels me = Become("ash");
    // Starting a battle spends one ticket, so the number returned is what the day has left after
    // it.
    return GetData<ArenaUserServerData>(Await(scope.Resolve<IArenaServices>()->StartBattle({me.UID, me.UserId})))
        ->Ticket.Ticket;
  };
  std::vector<int> left;
  for (const int day : {0, 1, 0, 1, 21, 1, 21, 2}) left.push_back(ticketsAfterABattle(day));
  // Each day keeps its own count. Day 0 gives 4 and later 3; day 1 gives 4, 3 and 2; day 21 gives
  // 4 and 3; day 2 is new at the end and gives 4.
  EXPECT_EQ(left, (std::vector{4, 4, 3, 3, 4, 2, 3, 4}));
}

TEST_F(BackendTest, ASeasonThatOnlyAWrongClockHasEndedGoesOnAndPaysOnce) {
  const auto visit = [&](int day) {
    daysLater = day;
    Become("ash");
    return Await(Users().FetchBossRaidUserDataFromServer(true));
  };
  const auto fight = [&](int64_t damage) {
    Users().BossRaidData->AddRecord({DateTime::UtcNow(), 60, damage});
    EXPECT_TRUE(Await(Users().UpdateBossRaidUserData(true)));
  };
  visit(0);
  fight(5000);
  // A clock 40 days ahead opens a later season with no damage in it. The one from day 0 must not
  // be lost by that.
  const auto ahead = visit(40);
  EXPECT_EQ(ahead->GetTotalDealDamage(), 0);
  // The mark is set on the record that the next fight uploads, so the claim reaches the back end
  // together with the 700 damage.
  ahead->UserRankBossRaid->OldRank.value().IsClaimed = true;
  fight(700);

  EXPECT_EQ(visit(0)->GetTotalDealDamage(), 5000);
  // Day 7 is the regular end of the first season. Its reward was claimed while the clock was wrong
  // and may not be offered again.
  EXPECT_TRUE(visit(7)->UserRankBossRaid->OldRank.value().IsClaimed) << "It has been rewarded already";
  EXPECT_EQ(visit(40)->GetTotalDealDamage(), 700);

  visit(0);
  fight(9'000'000);
  const RankServerUserTopNData place = visit(7)->UserRankBossRaid->OldRank.value();
  EXPECT_FALSE(place.IsClaimed) << "It owes what the better place brings";
  // A smaller TopN is a better place. Paid remembers the worse place that was rewarded, so that
  // the difference can be told from the full reward.
  EXPECT_GT(place.Paid.value().TopN, place.TopN);
}

TEST_F(BackendTest, ASeasonIsRewardedWhicheverOthersAWrongClockHasShownSince) {
  const auto visit = [&](int day) {
    daysLater = day;
    Become("ash");
    return Await(Users().FetchBossRaidUserDataFromServer(true));
  };
  visit(7);
  // Changes the record that the fetch has just brought, which UpdateBossRaidUserData then sends.
  visit(0)->AddRecord({DateTime::UtcNow(), 60, 9'000'000});
  EXPECT_TRUE(Await(Users().UpdateBossRaidUserData(true)));
  // An earlier season still is shown before the return to day 7. The victory of day 0 must be
  // found all the same.
  visit(-7);
  const auto after = visit(7);
  EXPECT_EQ(after->UserRankBossRaid->OldRank.value().TopN, 1);
  EXPECT_EQ(after->RankCurrent(), RankTier::Gold);

  visit(-9500)->AddRecord({DateTime::UtcNow(), 60, 700});  // The clock's battery is empty.
  EXPECT_TRUE(Await(Users().UpdateBossRaidUserData(true)));
  // Two ended seasons are owed a reward. Claiming one and sending the record brings up the other
  // on the next visit, and after the second round there is none left.
  for (int season = 0; season < 2; ++season) {
    visit(7)->UserRankBossRaid->OldRank.value().IsClaimed = true;
    EXPECT_TRUE(Await(Users().UpdateBossRaidUserData(true)));
  }
  EXPECT_TRUE(visit(7)->UserRankBossRaid->OldRank.value().IsClaimed) << "Each has been rewarded once";
}

TEST_F(BackendTest, WhatWasDoneInTimeCountsAfterTheSeasonsEndAndNothingElseDoes) {
  Become("ash");
  const BossRaidUserServerData before = *Await(Users().FetchBossRaidUserDataFromServer(true));
  const auto raid = scope.Resolve<IBossRaidServices>();
  const auto claim = [&](std::string id, int days, const std::function<void(BossRaidUserServerData&)>& change) {
    // While this object lives, requests carry its id and the time at which the thing is said to
    // have happened.
    const ClaimScope own(id, DateTime::UtcNow().AddDays(days).ToUnixSeconds());
    // Works on a copy of the record from before, so one attempt does not build on what another has
    // changed.
    BossRaidUserServerData record = before;
    change(record);
    return Await(raid->UpdateUserData({record, true}))->IsSuccess;
  };
  const auto openChest = [](BossRaidUserServerData& record) { record.ClaimBossRaidTreasure(1); };
  daysLater = 7;
  // Nothing was done in the old season so far, hence there is no place in it to reward. The late
  // fight below creates one.
  EXPECT_FALSE(Await(Users().FetchBossRaidUserDataFromServer(true))->UserRankBossRaid->OldRank);
  EXPECT_TRUE(claim("chest", 0, openChest));
  // The id is a new one, so this is not taken for a repetition of the first request. It fails
  // because the chest is open.
  EXPECT_FALSE(claim("again", 0, openChest));
  // The stated time lies seven days on, when the season of that record was over.
  EXPECT_FALSE(claim("too late", 7, openChest));
  EXPECT_TRUE(claim("fight", 0, [](auto& record) { record.AddRecord({DateTime::UtcNow(), 60, 9'000'000}); }));
  const auto after = Await(Users().FetchBossRaidUserDataFromServer(true));
  EXPECT_EQ(after->SeasonId(), before.SeasonId() + 1);
  EXPECT_EQ(after->UserRankBossRaid->OldRank.value().TopN, 1);
  // The late chest belongs to the old season, so the new one still has its own to open.
  EXPECT_FALSE(after->IsClaimedBossRaidTreasure(1));
}

TEST_F(BackendTest, ALateReportCountsOnlyForTheAttacker) {
  const int defender = Become("ash").UID;
  const int before = Await(Users().GetOrCreateArenaUserData(true))->CurrentElo;
  const UserModels attacker = Become("birch");
  const int season = Await(Users().GetOrCreateArenaUserData(true))->SeasonId();
  const auto arena = scope.Resolve<IArenaServices>();
  Await(arena->StartBattle({attacker.UID, attacker.UserId}));
  // Taken before the clock moves, so it lies within the battle's season.
  const int64_t time = DateTime::UtcNow().ToUnixSeconds();
  daysLater = 14;
  {
    // The braces end the claim before the boards are read, so that the reading is done at the
    // present date.
    const ClaimScope own("late", time);
    ASSERT_TRUE(Await(arena->ArenaEndBattleGame({.SeasonId = season,
                                                 .AttackerEloChange = 30,
                                                 .DefenderEloChange = 12,
                                                 .AttackerUID = attacker.UID,
                                                 .DefenderUID = defender,
                                                 .BattleResult = true}))
                    ->IsSuccess);
  }
  const auto pointsIn = [&](int shown, int uid) {
    const auto page = GetData<GetLeaderboardResponseModels<ArenaLeaderboardScoreModel>>(
        Await(arena->Leaderboard->GetRanksAsync(100, 0, shown, RankTier::Silver)));
    const auto entry = page->Leaderboard.EntryOf(uid);
    // An empty result means that the player is not on that board, which is different from a score
    // of 0.
    return entry ? std::optional(entry->Score) : std::nullopt;
  };
  EXPECT_EQ(pointsIn(season, attacker.UID), before + 30);
  EXPECT_EQ(pointsIn(season, defender), before) << "His place was settled";
  EXPECT_FALSE(pointsIn(season + 1, defender)) << "He would sit there at the attacker's address";
}

TEST_F(BackendTest, ABattleThatWasPaidBeforeMidnightCostsNoneOfTheNewDaysTickets) {
  const UserModels me = Become("ash");
  Await(Users().GetOrCreateArenaUserData(true));
  daysLater = 1;
  const auto ticketsAfter = [&](std::string id) {
    // DateTime::UtcNow still shows the day before, as daysLater moves the back end alone. So the
    // claim says that the battle began yesterday.
    const ClaimScope own(id, DateTime::UtcNow().ToUnixSeconds());
    return GetData<ArenaUserServerData>(Await(scope.Resolve<IArenaServices>()->StartBattle({me.UID, me.UserId})))
        ->Ticket.Ticket;
  };
  EXPECT_EQ(ticketsAfter("late"), 5);
  // The same date under another id. One battle could be paid from yesterday, the second takes a
  // ticket of today.
  EXPECT_EQ(ticketsAfter("later"), 4) << "Yesterday's are gone";
}

TEST_F(BackendTest, NobodyOpensByAnEarlierDateWhatHasEnded) {
  const std::string owner = Become("birch").UserId;
  Redeem(backend.CodeThatGrants(BackendRole::Operator));
  // The code is valid for nine days. By the time it is tried, the back end is at day 21.
  GiftCodeAPI::CreateGiftCode(owner, {"SHORT"}, DateTime::UtcNow().AddDays(9), 9, {}, "", 1).Forget();
  const UserModels me = Become("ash");
  Await(Users().GetOrCreateArenaUserData(true));
  daysLater = 21;
  int battles = 0;
  for (int day = 1; day < 21; ++day) {
    const int64_t time = DateTime::UtcNow().AddDays(day).ToUnixSeconds();
    const ClaimScope battle(fmt::format("battle {}", day), time);
    // Adds 1 for a battle that was granted. Twenty earlier dates are named, but their tickets
    // can't be collected now.
    battles += Await(scope.Resolve<IArenaServices>()->StartBattle({me.UID, me.UserId}))->IsSuccess;
    const ClaimScope gift(fmt::format("gift {}", day), time);
    // Holds for the first days too, on which the code was still valid by the date that the request
    // states.
    EXPECT_EQ(Redeem("SHORT"), ResponseCode::GiftCodeInactive);
  }
  EXPECT_EQ(battles, 5) << "Today's tickets";
}

TEST_F(BackendTest, GiftCodesPayOnceAndOnlyOperatorsMakeThem) {
  using enum ResponseCode;
  const std::string me = Become("ash").UserId;
  for (const auto& [code, answer] : {std::pair{"ABC", Success},
                                     {"ABC", GiftCodeAlreadyRedeemed},
                                     {"SLEEPING", GiftCodeInactive},
                                     {"ALLGONE", GiftCodeUsageLimitReached},
                                     {"\"' OR 1 --", GiftCodeNotFound}}) {
    EXPECT_EQ(Redeem(code), answer) << code;
  }
  const auto create = [&] {
    // The slash is part of the code. It has to survive in the address of the request that deletes
    // it.
    return CodeOf(GiftCodeAPI::CreateGiftCode(me, {"HUSH/HUSH"}, DateTime(2030, 1, 1), 1, {}, "", 1));
  };
  EXPECT_EQ(create(), YouDontHavePermission);
  EXPECT_EQ(Redeem(backend.CodeThatGrants(BackendRole::Operator)), SpecialGiftCode);
  EXPECT_EQ(create(), Success);
  // A code is as good as money until it is redeemed, so making one may not write it into the log.
  EXPECT_EQ(CountLogged(LogLevel::Info, "HUSH"), 0);
  EXPECT_EQ(CodeOf(GiftCodeAPI::DeleteGiftCode("HUSH/HUSH", me)), Success);
  Become("birch");
  EXPECT_EQ(CodeOf(GiftCodeAPI::Verify(me)), YouDontHavePermission);
}

TEST_F(BackendTest, WhoeverGuessesCodesIsNotToldOfARightGuessEither) {
  Become("ash");
  for (int guess = 0; guess < 10; ++guess) EXPECT_EQ(Redeem("NO SUCH CODE"), ResponseCode::GiftCodeNotFound);
  EXPECT_EQ(Await(GiftCodeAPI::RedeemGiftCode("ABC", Client().PlayerId(), true)), "") << "Nothing is decided yet";
  // The last request again, with another client address attached. It is refused with 429 as
  // before, so the count belongs to the player.
  HttpRequest elsewhere = sent.back();
  elsewhere.headers.emplace_back(LocalBackend::kClientHeader, "10.0.0.7");
  EXPECT_EQ(backend.Handle(elsewhere).status, 429) << "another line makes no other player";
  daysLater = 1;
  EXPECT_EQ(Redeem("ABC"), ResponseCode::Success);
}

TEST_F(BackendTest, OnlyAnOperatorBansOrReadsAnothersSave) {
  const std::string victim = Become("ash").UserId;
  Client().UpdateUserData({{"save", "mine"}}, {}, {});
  Become("birch");
  const auto liveOps = scope.Resolve<ILiveOpsService>();
  // The same two attempts before and after birch becomes an operator, so that nothing but the role
  // makes the difference.
  for (const bool isOperator : {false, true}) {
    if (isOperator) Redeem(backend.CodeThatGrants(BackendRole::Operator));
    bool read = false;
    Client().AdminGetUserData(victim, {"save"}, [&](const auto& result) { read = result.Data.contains("save"); }, {});
    EXPECT_EQ(Await(liveOps->BanUser(victim, ""))->IsSuccess, isOperator);
    EXPECT_EQ(read, isOperator);
  }
  int error = 0;
  Client().LoginWithGamesServices("ash", {}, {}, [&](const BackendError& refused) { error = refused.code; });
  Run(0.1);
  EXPECT_EQ(error, BackendError::kAccountBanned);
  Await(liveOps->UnBanUser(victim));
  Run(0.2);
  // A lifted ban stays in the list, with its Status set to false.
  const auto bans = ResponseExtensions::GetData<std::vector<BanUserRequest>>(Await(liveOps->FetchAllBan(9)));
  ASSERT_EQ(bans->size(), 1u);
  EXPECT_EQ(bans->front().Status, false);
  EXPECT_EQ(bans->front().BanReason, "No reason provided");
  EXPECT_FALSE(Become("ash").IsBanned);
}

TEST_F(BackendTest, BadRequestsAreRefusedAndChangeNothing) {
  Become("ash");
  // A request that was accepted, with its key and its session ticket in the headers. The ticket is
  // the last of them, so pop_back signs the sender out.
  const HttpRequest good = sent.back();
  const auto with = [&](auto change) {
    HttpRequest request = good;
    change(request);
    return backend.Handle(request).status;
  };
  // In this mode SQLite appends what it writes to this file first. If its bytes are the same at
  // the end, none of the refused requests has written anything.
  const std::filesystem::path journal = dataFolder / "backend.sqlite-wal";
  const std::string before = Files::Read(journal).value();
  EXPECT_EQ(with([](auto& r) { r.headers[1].second = "wrong key"; }), 403);
  EXPECT_EQ(with([](auto& r) { r.headers.pop_back(); }), 401);
  EXPECT_EQ(with([](auto& r) { r.body = R"({"UserId": "another"})"; }), 403);
  EXPECT_EQ(with([](auto& r) { r.body = "{"; }), 400);
  // 257 KiB of body is too much even for a player who has signed in.
  EXPECT_EQ(with([](auto& r) { r.body->resize(257 << 10, ' '); }), 413);
  EXPECT_EQ(with([](auto& r) {
              r.headers.pop_back();
              r.body->resize(5 << 10, ' ');
            }),
            413)
      << "Whoever has not signed in has little to say";
  EXPECT_EQ(with([](auto& r) {
              // One value is text and the other a number. The request is refused as a whole, so
              // the good entry is not stored either.
              r = {"POST", "/game/UpdateUserData", {r.headers.back()}, R"({"Data": {"a": "1", "b": 2}})"};
            }),
            400);
  // Compared inside EXPECT_TRUE, since EXPECT_EQ would print the whole file if it failed.
  EXPECT_TRUE(Files::Read(journal) == before);
}

TEST_F(BackendTest, APlayerStoresNoMoreThanTheirShareWhateverItHolds) {
  Become("ash");
  // The entry is 3 MiB and starts with a zero byte. Measured as a C string it would have no length
  // at all.
  const std::string entry = '\0' + std::string(3 << 20, 'x');
  int stored = 0;
  for (const char* key : {"a", "b"}) Client().UpdateUserData({{key, entry}}, [&](const auto&) { ++stored; }, {});
  Run(0.1);
  // The first entry fits and the second, under another key, does not: the share is counted over
  // what the player has stored in sum.
  EXPECT_EQ(stored, 1);
}

TEST_F(BackendTest, ABannedOperatorCannotLiftTheirOwnBan) {
  const std::string me = Become("ash").UserId;
  Redeem(backend.CodeThatGrants(BackendRole::Operator));
  ASSERT_TRUE(Await(Users().userServices->BanUser({-1, me, "rogue"}))->IsSuccess);
  // The role is asked for once more after the ban. Lifting the ban must fail even so.
  Redeem(backend.CodeThatGrants(BackendRole::Operator));
  EXPECT_FALSE(Await(Users().userServices->UnBanUser(-1, me))->IsSuccess);
}

TEST_F(BackendTest, TheTowersBoardShowsRivalsBeforeAnybodyHasClimbed) {
  Become("ash");
  const auto page = GetData<GetLeaderboardResponseModels<TowerLeaderboardScoreModel>>(
      Await(scope.Resolve<ILeaderboardServices<TowerLeaderboardScoreModel>>()->GetRanksAsync(100, 0, 0, {})));
  ASSERT_TRUE(page);
  // Reading the board is enough to fill it, since no score has been sent at this point.
  EXPECT_FALSE(page->Leaderboard.Members.empty());
}

TEST_F(BackendTest, NobodyWritesInAnothersName) {
  const UserModels victim = Become("ash");
  const auto tower = scope.Resolve<ILeaderboardServices<TowerLeaderboardScoreModel>>();
  ASSERT_TRUE(Await(tower->InsertScoreAsync({{victim.UserId, victim.UID, 7}}))->IsSuccess);
  Become("birch");
  const auto raid = scope.Resolve<IBossRaidServices>();
  const auto liveOps = scope.Resolve<ILiveOpsService>();
  int row = 0;
  // The attempts are all made in birch's name and naming ash, and started together when the list
  // is built. The row number tells which one a failure belongs to.
  for (const Task<ResponsePtr>& attempt :
       {tower->InsertScoreAsync({{victim.UserId, victim.UID, 9}}), tower->Register({victim, 9}),
        tower->RemoveLeaderboard(victim.UserId), Users().userServices->UpdateUser(victim),
        Users().userServices->DeleteUser(victim.UserId), raid->GetBossRaidUserData({victim.UID, victim.UserId}),
        raid->CheckAndResetRank({.UID = victim.UID}), liveOps->SendHackReport({victim.UserId, Users().UserId()}),
        liveOps->GetHackReports(), liveOps->GetTowerLeaderboards()}) {
    EXPECT_FALSE(Await(attempt)->IsSuccess) << "row " << row;
    ++row;
  }
  const auto rank = GetData<RankModelsResponse<TowerLeaderboardScoreModel>>(
      Await(tower->GetUserRankAsync(victim.UID, 0, 0, RankTier::Silver)));
  // The score that ash set herself has outlived the attempts to replace or remove it.
  EXPECT_TRUE(rank && rank->Value.Score == 7);

  const UserModels own = *Users().UserModels;
  const auto ladder = GetData<LeaderboardModels<TowerLeaderboardScoreModel>>(
      Await(tower->InsertScoreAsync({{own.UserId, own.UID, 1'000'000}})));
  // A claim of a million is brought down to what the tower allows instead of being stored as sent.
  EXPECT_TRUE(ladder && ladder->EntryOf(own.UID)->Score < 100) << "Nobody climbs higher than the tower is";
}

/// Puts something unexpected in the place of one value of a request.
std::string Twisted(const std::string& body, std::mt19937& random, const UserModels& victim) {
  // Finds a colon and the simple value behind it: a number, text, true, false, null or an empty
  // list. Objects are not matched themselves, but the values inside them are.
  static const std::regex kValue(R"(:\s*(-?[\d.]+|"[^"]*"|true|false|null|\[\]))");
  const std::array<std::string, 9> odd{fmt::to_string(victim.UID),
                                       "\"" + victim.UserId + "\"",
                                       "-1",
                                       "9223372036854775807",
                                       "1e300",
                                       "\"'; DROP TABLE players; --\"",
                                       "null",
                                       "[{}]",
                                       "{\"a\": [1]}"};
  // The matches point into body, so they may be used only as long as it exists, which the
  // reference parameter ensures here.
  std::vector<std::smatch> values(std::sregex_iterator(body.begin(), body.end(), kValue), {});
  // A body without such a value is replaced as a whole.
  if (values.empty()) return odd[random() % odd.size()];
  const std::smatch& value = values[random() % values.size()];
  return value.prefix().str() + ":" + odd[random() % odd.size()] + value.suffix().str();
}

TEST_F(BackendTest, EightHostileClientsGetNowhereAndHoldUpNobody) {
  const auto arena = scope.Resolve<IArenaServices>();
  const auto tower = scope.Resolve<ILeaderboardServices<TowerLeaderboardScoreModel>>();
  // Goes once through saving, arena, raid, tower, shop, gift codes and profile, so that sent holds
  // a real example of many kinds of request.
  const auto playADay = [&](const char* name) {
    const UserModels me = Become(name);
    Client().UpdateUserData({{"save", name}}, {}, {});
    Await(Users().GetOrCreateArenaUserData(true));
    Await(Users().FetchBossRaidUserDataFromServer(true));
    Await(tower->InsertScoreAsync({{me.UserId, me.UID, 7}}));
    Await(arena->RequestBuyExchangeShop({}));
    GiftCodeAPI::Verify(me.UserId).Forget();
    Await(Users().userServices->UpdateUser(me));
    return me;
  };
  const UserModels victim = playADay("ash");
  const HttpHeaders victimsHeaders = sent.back().headers;
  const auto state = [&](const char* address) { return backend.Handle({"GET", address, victimsHeaders}).body; };
  const std::string profile = "/user/get/" + victim.UserId;
  const std::string before = state(profile.c_str());
  playADay("birch");
  const std::string token = sent.back().headers.back().second;
  // A copy, so that the threads read a list which does not change while they run.
  const std::vector<HttpRequest> known = sent;

  // Each waits for the others, and for the machine. What counts is how long one request keeps the back end at work.
  const auto worked = [] {
    // This clock counts the processor time of the calling thread alone, so time spent waiting for
    // a lock or for another thread is left out.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  };
  std::atomic<int> failures = 0, slow = 0, running = 8;
  std::vector<std::jthread> clients;
  // Fixed seeds make each thread choose the same requests and changes in every run, though their
  // interleaving differs.
  for (unsigned seed = 0; seed < 8; ++seed) {
    clients.emplace_back([&, seed] {
      std::mt19937 random(seed);
      for (int i = 0; i < 250; ++i) {
        HttpRequest request = known[random() % known.size()];
        if (request.headers.empty()) continue;
        // About one request in eight carries a ticket that nobody has, the others birch's, even
        // where ash had sent the original.
        request.headers.back().second = random() % 8 == 0 ? "no such ticket" : token;
        if (request.body) request.body = Twisted(*request.body, random, victim);
        const double start = worked();
        // A refusal is fine. An answer of 500 or more would mean that the request upset the back
        // end itself.
        if (backend.Handle(request).status >= 500) ++failures;
        if (worked() - start > 0.5) ++slow;
      }
      --running;
    });
  }
  while (running > 0) EXPECT_EQ(state(profile.c_str()), before);
  // Destroying the threads joins them, so the counters are final when they are read.
  clients.clear();
  EXPECT_EQ(failures, 0);
  EXPECT_EQ(slow, 0);
  EXPECT_EQ(Become("ash").UID, victim.UID);
}

TEST_F(BackendTest, WhatIsAskedForEightTimesAtOnceIsPaidOnce) {
  Become("ash");
  // A wrong code is redeemed merely to record a complete request. The right one is then put in its
  // place without having been used.
  Redeem("NO SUCH CODE");
  HttpRequest redeem = sent.back();
  redeem.body = Strings::Replace(*redeem.body, "NO SUCH CODE", "ABC");
  std::atomic<int> paid = 0;
  {
    std::vector<std::jthread> clients;
    for (int i = 0; i < 8; ++i) {
      clients.emplace_back([&] {
        const auto answer = FromJson<RedeemGiftCodeResponse>(Json::Parse(backend.Handle(redeem).body));
        // Adds 1 for a success. The threads are joined at the end of the block, before the sum is
        // checked.
        paid += answer.ResponseCode() == ResponseCode::Success;
      });
    }
  }
  EXPECT_EQ(paid, 1);
}

TEST_F(BackendTest, AnAnsweredWriteIsThereForTheNextProcess) {
  Become("ash");
  // A kill leaves the files as they are now, never closed.
  const TemporaryFolder copy;
  // The second file holds writes that SQLite has not moved into the first yet, so without it the
  // latest ones could be lacking.
  for (const char* file : {"backend.sqlite", "backend.sqlite-wal"})
    std::filesystem::copy(dataFolder / file, copy.Path());
  LocalBackend next(copy.Path(), DateTime::UtcNow);
  // The headers are those of the first back end's session, so the sign-in has to be in the files
  // as well as the profile.
  EXPECT_EQ(next.Handle({"GET", "/user/get/" + Users().UserId(), sent.back().headers}).status, 200);
}

TEST_F(BackendTest, WhoeverIsDeletedWhilePlayingIsSignedInAgainWithANewProfile) {
  Become("birch");
  const HttpHeaders operators = sent.back().headers;
  Redeem(backend.CodeThatGrants(BackendRole::Operator));
  // Birch's session ends and the test's usual player signs in. Birch's headers were kept above and
  // still work for the deletion.
  Client().EndSession(std::string(Client().SessionTicket()));
  SignIn();
  const int uid = Await(Users().GetOrCreateArenaUserData(true))->UID;
  EXPECT_EQ(backend.Handle({"DELETE", "/user/delete/" + Client().PlayerId(), operators}).status, 200);
  // The first call meets the deleted account and sets off the new sign-in. Its result is not used,
  // and the Run after it gives the sign-in time to finish.
  Await(Users().GetOrCreateArenaUserData(true));
  Run(1);
  const auto record = Await(Users().GetOrCreateArenaUserData(false));
  ASSERT_TRUE(record);
  // A different UID shows that this is a new profile and not the old one come back.
  EXPECT_NE(record->UID, uid);
}

TEST_F(BackendTest, ADamagedDatabaseIsSetAsideForANewOne) {
  const std::string garbage(10'000, 'x');
  const TemporaryFolder closed;
  // Created and destroyed in one statement, which leaves a complete and properly closed database
  // to copy from.
  LocalBackend(closed.Path(), DateTime::UtcNow);
  std::string damaged = Files::Read(closed.Path() / "backend.sqlite").value();
  // Overwrites a quarter of the file from its middle on. The beginning stays intact, so the file
  // still looks like a database at first sight.
  damaged.replace(damaged.size() / 2, damaged.size() / 4, damaged.size() / 4, 'x');
  for (const std::string& content : {garbage, damaged}) {
    const TemporaryFolder folder;
    Files::WriteAtomically(folder.Path() / "backend.sqlite", content);
    ExpectError("was set aside as backend.sqlite.unreadable-1");
    EXPECT_NO_THROW(LocalBackend(folder.Path(), DateTime::UtcNow).CodeThatGrants(BackendRole::Tester));
    // The old content is kept byte for byte under the new name.
    EXPECT_TRUE(Files::Read(folder.Path() / "backend.sqlite.unreadable-1") == content);
  }
}

TEST_F(BackendTest, WhoeverWritesWaitsForAnotherProcessThatDoes) {
  Become("ash");
  const auto write = [ticket = sent.back().headers.back()](LocalBackend& writer) {
    EXPECT_EQ(writer.Handle({"POST", "/game/UpdateUserData", {ticket}, R"({"Data": {"key": "value"}})"}).status, 200);
  };
  // A second connection to the same file stands for the other process.
  Database process(dataFolder / "backend.sqlite", "");
  // Declared outside the transaction so that the threads are joined after it ends. Joining them
  // inside would wait for writers that are themselves waiting for it.
  std::vector<std::jthread> others;
  process.Transaction([&] {
    // A write, so the transaction holds SQLite's write lock from here to its end.
    process.Run("PRAGMA user_version = 2");
    others.emplace_back([&] { write(backend); });
    // One writer is the running back end, the other opens the same folder while the lock is held.
    // Both must end with 200 instead of an error.
    others.emplace_back([&] {
      LocalBackend begun(dataFolder, DateTime::UtcNow);
      write(begun);
    });
    usleep(100'000);  // by when they usually wait
  });
}

/// A connection from one of this machine's addresses, which says what it likes. It never waits for good.
class RawClient {
 public:
  explicit RawClient(const BackendServer& server, uint32_t from = 1) {
    // Sending and receiving give up after 60 seconds, so that a silent server fails the test and
    // does not hang it.
    const timeval patience{60, 0};
    for (const int direction : {SO_RCVTIMEO, SO_SNDTIMEO})
      setsockopt(connection, SOL_SOCKET, direction, &patience, sizeof patience);
    // Adding the number to the base of the loopback range gives the sender's address, so 1 and 2
    // look like two different machines. Port 0 lets the system choose.
    const sockaddr_in own{AF_INET, 0, {htonl(INADDR_LOOPBACK - 1 + from)}, {}};
    EXPECT_EQ(bind(connection, reinterpret_cast<const sockaddr*>(&own), sizeof own), 0);
    // The address has seven characters of scheme, nine of host and a colon, so the port begins at
    // 17. Leaving out 18 characters in sum also drops the slash at the end. This holds for hosts
    // of nine characters.
    const int port = Parse<int>(server.Url().substr(17, server.Url().size() - 18));
    const in_addr host{inet_addr(server.Url().substr(7, 9).c_str())};
    const sockaddr_in address{AF_INET, htons(static_cast<uint16_t>(port)), host, {}};
    EXPECT_EQ(connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
  }
  // The destructor closes the connection, so a copy would close it a second time. The containers
  // below build their clients in place.
  RawClient(const RawClient&) = delete;
  ~RawClient() { close(connection); }

  bool Say(std::string_view text) {
    // MSG_NOSIGNAL turns writing to a closed connection into a failed call, where otherwise a
    // signal would end the process. A partly sent text counts as failed too.
    return send(connection, text.data(), text.size(), MSG_NOSIGNAL) == std::ssize(text);
  }
  // One byte is enough, so this does not wait for the server to end the connection as Answer does.
  bool IsAnswered() {
    char byte = 0;
    return recv(connection, &byte, 1, 0) > 0;
  }
  std::string Answer() {
    std::string answer;
    char byte = 0;
    while (recv(connection, &byte, 1, 0) > 0) answer += byte;
    return answer;
  }

 private:
  int connection = socket(AF_INET, SOCK_STREAM, 0);
};

TEST_F(BackendTest, SlowClientsHoldUpNobodyAndMaySendNoEndlessHead) {
  // With an hour of patience the server won't drop the slow clients on its own, so the quick one
  // has to be served while they are still there.
  const BackendServer server(backend, "127.0.0.1", 0, std::chrono::hours(1));
  std::deque<RawClient> slow;
  while (slow.size() < 400) slow.emplace_back(server, /*from=*/2).Say("GET / HTTP/1.1\r\nX: ");
  // These come from another address than the 400, so that no limit on that one touches them.
  RawClient quick(server), endless(server);
  quick.Say("GET / HTTP/1.1\r\n\r\n");
  EXPECT_TRUE(quick.IsAnswered());

  endless.Say("GET / HTTP/1.1\r\n");
  int lines = 0;
  while (lines < 1'000'000 && endless.Say("a:b\r\n")) ++lines;
  EXPECT_LT(lines, 1'000'000) << "its head would fill the memory";
}

TEST_F(BackendTest, ACrowdBehindOneAddressIsAnswered) {
  const BackendServer server(backend, "127.0.0.1", 0);
  std::deque<RawClient> crowd;
  while (crowd.size() < 100) crowd.emplace_back(server, /*from=*/2).Say("GET / HTTP/1.1\r\n");
  // The heads are finished only after a hundred connections stand open, so the server must have
  // kept them all.
  for (RawClient& player : crowd) player.Say("\r\n");
  for (RawClient& player : crowd) EXPECT_TRUE(player.IsAnswered());
}

TEST_F(BackendTest, NobodyGetsAnAnswerManyTimesOverForOneLine) {
  const BackendServer server(backend, "127.0.0.1", 0);
  const auto answerTo = [&](const std::string& line) {
    RawClient client(server);
    // The body is the two characters that Content-Length announces, so the request is complete and
    // the server can answer at once.
    client.Say("POST /game/GetTime HTTP/1.1\r\n" + line + "Content-Length: 2\r\n\r\n{}");
    return client.Answer();
  };
  const std::string plain = answerTo("");
  EXPECT_THAT(plain, testing::HasSubstr("Sign in first"));
  // Three ranges ask for the whole answer three times. The server must ignore the line and send
  // the very same bytes.
  EXPECT_EQ(answerTo("Range: bytes=0-,0-,0-\r\n"), plain);
}

TEST_F(BackendTest, AProxyOnThisMachineSpeaksForManyClients) {
  for (const uint32_t own : {1, 2}) {
    const BackendServer server(backend, fmt::format("127.0.0.{}", own), 0);
    // The number lives inside the lambda and grows with each call, so each sign-up comes from a
    // new device and creates a new account.
    auto signUp = [&, number = 0](const std::string& client) mutable {
      const std::string body = fmt::format(
          R"({{"TitleId": "{}", "CreateAccount": true, "DeviceId": "{}-{}", "InfoRequestParameters": {{}}}})",
          Client().titleId, own, ++number);
      RawClient proxy(server, own);
      // The header comes twice, and the second time with a list. The last entry, which the proxy
      // has added, names the client; the ones before it are whatever the client had sent. A
      // changing port must not make it a new client.
      proxy.Say(
          fmt::format("POST /game/LoginWithDeviceId HTTP/1.1\r\nX-Forwarded-For: 10.0.0.9\r\n"
                      "X-Forwarded-For: 10.0.0.8, {}:{}\r\nContent-Length: {}\r\n\r\n{}",
                      client, number, body.size(), body));
      // The status follows the nine characters of the protocol's name, version and space.
      return proxy.Answer().substr(9, 3);
    };
    // The first round uses one IPv4 address throughout. The second changes the fourth group of an
    // IPv6 address, so the networks differ but share their first 48 bits, and these must count as
    // one line.
    const auto crowded = [own](int i) { return own == 1 ? "10.0.0.1" : fmt::format("[2001:db8:0:{}::1]", i); };
    for (int i = 0; i < 60; ++i) EXPECT_EQ(signUp(crowded(i)), "200");
    EXPECT_EQ(signUp(crowded(60)), "429") << "One line has many networks";
    // A client from elsewhere behind the same proxy is still let in, so the limit has not fallen
    // on the proxy.
    EXPECT_EQ(signUp(fmt::format("10.0.{}.2", own)), "200");
  }
}

TEST_F(BackendTest, ALongAddressLeavesNoMemoryWithTheThreads) {
  const auto memory = [] {
    int64_t all = 0, resident = 0;
    // The first two numbers there are the whole and the resident size, counted in pages, hence the
    // multiplication below.
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * getpagesize();
  };
  const BackendServer server(backend, "127.0.0.1", 0);
  const int64_t before = memory();
  for (int i = 0; i < 20; ++i) {
    RawClient client(server);
    client.Say("POST /" + std::string(8000, 'a') + " HTTP/1.1\r\n\r\n");
    EXPECT_THAT(client.Answer(), testing::HasSubstr("404"));
  }
  // 40 MiB over 20 requests is 2 MiB for one. If threads kept what a path of 8000 characters makes
  // them use, the sum would go beyond it.
  EXPECT_LT(memory() - before, 40 << 20);
}

TEST_F(BackendTest, AByteNowAndThenKeepsNoRequestAlive) {
  // The limit of one second is for the request as a whole.
  const BackendServer server(backend, "127.0.0.1", 0, std::chrono::seconds(1));
  RawClient slow(server);
  slow.Say("GET / HTTP/1.1\r\nX: ");
  int bytes = 0;
  // A byte every 20 milliseconds is far quicker than one second, so a limit on the pause between
  // bytes would not strike. 3000 bytes would take a minute, and the loop ends early once the
  // server has hung up.
  for (; bytes < 3000 && slow.Say("x"); ++bytes) usleep(20'000);
  EXPECT_LT(bytes, 3000);
}

}  // namespace
