/*
 * Runs the game's server clients against a test back end and checks sign-in, account linking,
 * config loading, profile uploads, bans and leaderboards. Entries in canned replace the back end's
 * answers by request name until they are cleared, and CountSent tells how many requests went out.
 * Exchanges take time, so a test has to Await a task or Run for a while before it looks at the
 * result. The last two tests need no server and check season and ranking arithmetic alone.
 */
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/bus.h"
#include "server/auth/authentication_view.h"
#include "server/boards/backend_leaderboards.h"
#include "support/server_test.h"

using ResponseExtensions::GetData;

namespace {

int LoadedConfigs() {
  // The member pointer itself serves as the predicate, so this counts the configs whose flag is
  // set.
  return std::ranges::count_if(ServerManager::Instance()->Configs, &BaseConfigServer::IsLoadSucced);
}

TEST_F(ServerTest, CancelledSignInFallsBackOnTheDeviceAndSeasonsRunOnAnyDay) {
  daysLater = 980;  // The hero banner rests on other days.
  SignIn();
  EXPECT_EQ(PlayFabAuthService::Instance().AuthType(), AuthType::Anonymous);
  EXPECT_EQ(Player().AccountRoamingData->userId, Client().PlayerId());
  EXPECT_EQ(TimeManager::Instance().Now().Year(), 2028);
  EXPECT_EQ(LoadedConfigs(), ServerManager::Instance()->Configs.size());
  ServerManager& server = *ServerManager::Instance();
  EXPECT_TRUE(server.HeroBanner.IsActive() && server.BossRaid.GetData()->IsActiveEvent());
  EXPECT_EQ(server.WeeklyEvent.GetWeeklyEventActive().size(), 2);
  // Signing in again while already signed in must succeed too.
  EXPECT_TRUE(Await(server.Authenticate()));
}

TEST_F(ServerTest, ABackEndThatGivesNoTimeIsAskedEverLessOften) {
  // As the main menu does.
  Bus::Subscribe<OnRefreshMainMenu>([] { ServerManager::Instance()->KeepCheckingTime(); });
  canned["GetTime"] = {500, ""};
  Await(AuthenticationView::Instance()->Authenticate());
  ServerManager::Instance()->KeepCheckingTime();
  Run(600);
  // Between 10 and 20 requests in 600 seconds mean an average gap of 30 to 60 seconds.
  EXPECT_GE(CountSent("GetTime"), 10);
  EXPECT_LE(CountSent("GetTime"), 20);

  canned.clear();
  // The waits must stop growing at about a minute, or the recovered back end would not be asked
  // within this time.
  Run(61);
  EXPECT_TRUE(TimeManager::Instance().IsSyncedTimeWithServer);
}

TEST_F(ServerTest, LateTitleDataStillLoadsAndAMissingKeyCostsOnlyItsConfig) {
  TitleData data = BackendRules::Load().TitleDataAt(DateTime::UtcNow());
  // All other keys stay, so a single config has nothing to load from.
  data.erase("EventDice");
  canned["GetTitleData"] = {200, Json::Object({{"data", ToJson(GetTitleDataResult{data})}}).Dump()};
  Await(AuthenticationView::Instance()->Authenticate());
  Network::Conditions().latency = 7;
  // The answer takes seven seconds and this waits for six at most, so no config can be loaded yet.
  // The Run below carries on past the seven, and the late answer must still be used.
  Await(ServerManager::Instance()->Preload(), 6);
  EXPECT_EQ(LoadedConfigs(), 0);
  Run(3);
  EXPECT_EQ(LoadedConfigs() + 1, ServerManager::Instance()->Configs.size());
  // Loading the config by itself has to end in a failed response and not wait for a key that will
  // not come.
  EXPECT_FALSE(Await(ServerManager::Instance()->EventDice.LoadData())->IsSuccess);
}

TEST_F(ServerTest, ALinkedAccountIsFoundAgainAndItsSignInAnswersTheCaller) {
  SignIn();
  const std::string player = Client().PlayerId();
  PlayFabAuthService& auth = PlayFabAuthService::Instance();
  // Takes the device's sign-in away once the link stands, which leaves Google Play Games as the
  // only way back to this account.
  auth.OnLinkGooglePlayGamesServicesAccount.Subscribe([&] { auth.UnlinkAnonymousAuth(); });
  auth.LinkGooglePlayGames();
  Run(1);
  Client().EndSession(std::string(Client().SessionTicket()));
  auth.SetAuthType(AuthType::GooglePlayGames);
  int passed = 0;
  auth.CheckAuthenticated([&] { ++passed; });
  Run(1);
  EXPECT_EQ(passed, 1);
  // The same id proves that the link led back to the old account and that no new one was made.
  EXPECT_EQ(Client().PlayerId(), player);
  EXPECT_TRUE(Player().AccountRoamingData->linkedGooglePlayGames);
}

TEST_F(ServerTest, AnUnlinkedAccountIsStillThePlayers) {
  SignIn();
  const std::string player = Client().PlayerId();
  PlayFabAuthService& auth = PlayFabAuthService::Instance();
  auth.OnLinkGooglePlayGamesServicesAccount.Subscribe([&] { auth.UnlinkAnonymousAuth(); });
  // The second round shows that an unlink leaves the account in a state from which it can be
  // linked again.
  for (int round = 0; round < 2; ++round) {
    auth.LinkGooglePlayGames();
    Run(1);
    auth.UnlinkGooglePlayGames();
    Run(1);
  }
  // Asks for the sign-in that has just been unlinked; the player must still reach the old account,
  // by way of the device.
  auth.Authenticate(AuthType::GooglePlayGames);  // as every start does
  Run(1);
  EXPECT_EQ(Client().PlayerId(), player);
  EXPECT_FALSE(Player().AccountRoamingData->linkedGooglePlayGames);

  // An unlink that is cut off half-way must leave a way in too.
  auth.LinkGooglePlayGames();
  Run(1);
  // Unlinking ties the account to the device again. When that step fails, the Google Play Games
  // link has to stay, or the account would have no sign-in left.
  canned["LinkDeviceId"] = HttpResponse::Failed("The line went dead");
  ExpectError("The line went dead");
  auth.UnlinkGooglePlayGames();
  Run(1);
  auth.Authenticate(AuthType::GooglePlayGames);
  Run(1);
  EXPECT_EQ(Client().PlayerId(), player);
  EXPECT_TRUE(Player().AccountRoamingData->linkedGooglePlayGames);
}

TEST_F(ServerTest, AnUnlinkWhoseAnswerWasLostIsNoticedOnTheSecondTry) {
  SignIn();
  PlayFabAuthService& auth = PlayFabAuthService::Instance();
  auth.LinkGooglePlayGames();
  Run(1);
  // Goes past the auth service, so the back end drops the link while the player's record still
  // says it is linked.
  Client().UnlinkGamesServices({}, {});
  Run(1);
  EXPECT_TRUE(Player().AccountRoamingData->linkedGooglePlayGames);
  ExpectError("No such account is linked");
  auth.UnlinkGooglePlayGames();
  Run(1);
  // The refusal shows that the link is already gone, so the record has to follow it and not stay
  // linked for good.
  EXPECT_FALSE(Player().AccountRoamingData->linkedGooglePlayGames);
}

TEST_F(ServerTest, ALinkThatIsCutOffLeadsToNoNewAccount) {
  SignIn();
  const std::string player = Client().PlayerId();
  PlayFabAuthService& auth = PlayFabAuthService::Instance();
  canned["LinkGamesServices"] = HttpResponse::Failed("The line went dead");
  ExpectError("The line went dead");
  auth.LinkGooglePlayGames();
  Run(1);
  canned.clear();
  // The link never reached the back end, so this sign-in finds no account; it must fall back on
  // the old one and not create another.
  auth.Authenticate(AuthType::GooglePlayGames);
  Run(1);
  EXPECT_EQ(Client().PlayerId(), player);

  // The back end carries out the request but its answer is lost, so the client sees a timeout
  // although the link exists.
  Network::Conditions().forgetful = true;
  ExpectError("timed out");
  auth.LinkGooglePlayGames();
  // Long enough for the request to time out.
  Run(40);
  Network::Conditions().forgetful = false;
  int linked = 0;
  auth.OnLinkGooglePlayGamesServicesAccount.Subscribe([&] { ++linked; });
  // The account is already linked on the back end, and the caller must still be told of success,
  // once.
  auth.LinkGooglePlayGames();
  Run(1);
  EXPECT_EQ(linked, 1) << "what the player missed has worked";
}

TEST_F(ServerTest, NicknamesUploadTogetherAndOneChangedMeanwhileIsKept) {
  SignIn();
  // The condition calls OnUpdate on each pass and then yields false, so the loop runs for the full
  // time.
  const auto play = [&](double seconds) { RunUntil([&] { return Users().OnUpdate(), false; }, seconds); };
  Bus::Publish(UserUpdateInventory{});
  play(1);
  // An inventory update alone causes no upload within a second.
  EXPECT_EQ(CountSent("user/update"), 0);
  Bus::Publish(ChangeNickNameMessage{"Ash"});
  Bus::Publish(ChangeNickNameMessage{"Birch"});
  play(1);
  // Two names in quick succession share one upload, which carries the later one.
  EXPECT_EQ(CountSent("user/update"), 1);
  EXPECT_EQ(sent.back().method, "PUT");
  EXPECT_EQ(Json::Parse(*sent.back().body)["Username"], Json("Birch"));

  const Task<> upload = Users().UpdateUserData();
  // The upload under way was started with Birch, so its answer must not overwrite the newer name.
  Bus::Publish(ChangeNickNameMessage{"Cedar"});
  Await(upload);
  EXPECT_EQ(Player().AccountRoamingData->userName, "Cedar");

  Users().Clear();  // The save was restored.
  Player().AccountRoamingData->SetUserName("Dahlia");
  Bus::Publish(ChangeNickNameMessage{"Dahlia"});
  Users().Inject();  // At the next start.
  Bus::Publish(UserUpdateInventory{});
  // A name still remembered from before Clear, such as Cedar, would show here by replacing Dahlia.
  EXPECT_EQ(Player().AccountRoamingData->userName, "Dahlia");
}

TEST_F(ServerTest, BadAnswersLeaveTheProfileAndTheRecordAsTheyWere) {
  SignIn();
  Await(Users().FetchBossRaidUserDataFromServer(true))->AddRecord({DateTime::UtcNow(), 60, 900});
  // A snapshot of the whole saved profile, so that a change to any saved field by a bad answer is
  // noticed.
  const Json profile = Saved(Player().AccountRoamingData);
  AllowError("Error: refused");
  AllowError("Uploading the profile");
  // The replies cover a server error with valid JSON, an empty body, a body that is no JSON, a
  // lost connection and a timeout. Each must leave both the profile and the 900 damage alone.
  for (const HttpResponse& reply :
       {HttpResponse{500, R"({"error": 1})"}, HttpResponse{200, ""}, HttpResponse{200, "<html"},
        HttpResponse::Failed("refused"), HttpResponse::TimedOut()}) {
    canned["/"] = reply;
    Await(Users().UpdateUserData());
    EXPECT_EQ(Saved(Player().AccountRoamingData), profile);
    const auto record = Await(Users().CheckAndResetRankBossRaidUserDataFromServer(true, true));
    EXPECT_TRUE(record && record->GetTotalDealDamage() == 900);
  }
}

TEST_F(ServerTest, ABanUploadsTheSaveOnceAndEndsWithTheNextSignIn) {
  SignIn();
  canned["sweep_battle"] = {200, "Ban"};
  // Both sweeps fail and both show a notice, but only the first may upload the save.
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(Await(Users().BossRaidSweepUserData(true)));
  Run(1);
  EXPECT_TRUE(Player().AccountRoamingData->isBanned);
  EXPECT_EQ(CountSent("game/UpdateUserData"), 1);
  EXPECT_EQ(banNotices, 2);
  Await(AuthenticationView::Instance()->Authenticate());
  EXPECT_FALSE(Player().AccountRoamingData->isBanned);
}

TEST_F(ServerTest, EqualDeletesShareOneExchange) {
  SignIn();
  // Left running on purpose: the second call has to join this exchange, which is why the first
  // result can be read without a wait of its own.
  const Task<ResponsePtr> first = Users().userServices->DeleteUser(Users().UserId());
  EXPECT_TRUE(Await(Users().userServices->DeleteUser(Users().UserId()))->IsRefused && first.Result()->IsRefused);
  EXPECT_EQ(CountSent("user/delete"), 1);
  EXPECT_TRUE(Await(Users().userServices->GetUserById(Users().UID(), false))->IsSuccess) << "It is the operators'";
}

TEST_F(ServerTest, TheBackEndsOwnBoardLeavesOutBannedEntries) {
  SignIn();
  TowerLeaderboardService& tower = *scope.Resolve<TowerLeaderboardService>();
  // Nothing has been fetched yet, which differs from a board fetched and found empty.
  EXPECT_FALSE(tower.GetRankings());
  for (const bool banned : {false, true}) {
    // The second round updates the same player's entry with the banned flag, so the page goes from
    // one entry to none.
    tower.UpdateLeaderboardForPlayer("TowerLeaderboard", Client().PlayerId(), 7, "", "{}", banned);
    Run(0.2);
    tower.GetLeaderboard("TowerLeaderboard", 1, 10, {}, {});
    Run(0.2);
    EXPECT_EQ(tower.GetRankings().value().size(), banned ? 0 : 1);
  }
  int rank = 0;
  tower.GetLeaderboardForPlayer("TowerLeaderboard", Client().PlayerId(),
                                [&](const auto& page) { rank = page.Rankings.at(0).Rank; }, {});
  Run(0.2);
  // The player's own page still ranks the banned entry.
  EXPECT_EQ(rank, 1);
}

TEST(Seasons, AreExactAtTheirBoundaries) {
  // Starting at the epoch makes time since the start and time since the epoch the same number.
  BaseEventSeasonConfigServer seasons{.StartDate = DateTime::UnixEpoch(), .DurationSeason = 604800};
  // Rounds down and not towards zero, so a moment before the start is not counted as season 0.
  EXPECT_EQ(seasons.SeasonAt(-1), -1);
  // A season ends just before the next multiple of its length: one unit earlier is still 2899.
  EXPECT_EQ(seasons.SeasonAt(2900LL * 604800 - 1), 2899);
  EXPECT_EQ(seasons.SeasonAt(2900LL * 604800), 2900);
  seasons.DurationSeason = 0;
  // A length of zero yields season 0 and must not be divided by.
  EXPECT_EQ(seasons.SeasonAt(5), 0);
}

TEST(BoardCopy, EvictsItsLowestAndGuessesBelowIt) {
  LeaderboardModels<LeaderboardScoreModel> board{.Max = 4};
  int uid = 0;
  for (const int score : {300, 100, 500, 300}) EXPECT_TRUE(board.Replace({.UID = ++uid, .Score = score}));
  // 64 equals the four places plus the 60 points missing to the lowest score, 100.
  EXPECT_EQ(board.PredictRankProcess(40, 9), 64);
  EXPECT_EQ(board.PredictRankProcess(100, 9), 9999);
  // The board is full, and a score that only equals the lowest does not push it out.
  EXPECT_FALSE(board.Replace({.UID = 9, .Score = 100}));
  EXPECT_TRUE(board.Replace({.UID = 9, .Score = 400}));
  // For a player on the board the given score does not matter: 400 comes second after 500, which
  // is 1 counted from zero.
  EXPECT_EQ(board.PredictRankProcess(0, 9), 1);
  // The 100 was evicted, so the lowest score has to be found anew among 300, 500, 300 and 400.
  EXPECT_EQ(board.SmallestScore, 300);
  // Members are written best first, and the 500 belongs to the third one added.
  EXPECT_EQ(ToJson(board)["Members"].At(0)["UID"], Json(3));
}

}  // namespace
