/*
 * Drives the arena's tab and popups by script: the lines given to Play tap, wait and compare what
 * is on screen, while the code between them plants or reads state in the arena controller, the
 * player's save and the local back end. A test boots, opens the features, goes to the event screen
 * and then acts, and those steps must keep that order. Many tests end by counting tickets or
 * looking for an element that must be absent, because a refused action shows best in what did not
 * change. The first test needs no window and calls the matchmaking function directly.
 */
#include <set>

#include "arena/menu/popup_arena_challenge.h"
#include "arena/menu/popup_arena_shop.h"
#include "arena/menu/ui_menu_arena.h"
#include "arena/season/arena_mode_controller.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/modes/arena_table.h"
#include "config/setup/game_setup.h"
#include "domain/records/hero_record.h"
#include "meta/game_data/game_data.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "platform/services/remote_config_client.h"
#include "support/app_test.h"
#include "support/take_role.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

// The percentages are the upper ends of the bands, not their widths, so they are given in rising
// order: 20, 50, 100 means shares of 20, 30 and 50.
std::vector<ArenaSlotConfig> SlotsEndingAt(std::initializer_list<int> percents) {
  std::vector<ArenaSlotConfig> slots;
  for (const int percent : percents) slots.push_back({.slotProbability = percent});
  return slots;
}

/// The places from which each slot draws, over many draws from a board of so many. A place stands for its UID.
std::vector<std::set<int>> DrawnPlaces(int players, std::initializer_list<int> slotEnds) {
  std::vector<LeaderboardScoreModel> board(players);
  for (int place = 0; place < players; ++place) board[place].UID = place;
  std::vector<std::set<int>> places(slotEnds.size());
  // One draw shows one place of a band. With five equally likely places, the chance that 200 draws
  // miss a given one is 0.8 to the power 200, which is practically nothing.
  for (int draw = 0; draw < 200; ++draw) {
    const auto drawn = PopupArenaChallenge::FindMatchOpponent(board, SlotsEndingAt(slotEnds));
    // The loop goes by the number of opponents drawn, which may be less than the number of slots.
    // Sets that no draw reached stay empty and are compared as such.
    for (size_t i = 0; i < drawn.size(); ++i) places[i].insert(drawn[i].UID);
  }
  return places;
}

TEST_F(EngineTest, EachSlotDrawsFromItsBandOfTheBoardAndNobodyTwice) {
  using Places = std::vector<std::set<int>>;
  // Of ten places, 20 percent ends before place 2, 50 percent before place 5 and 100 percent
  // before place 10. Comparing whole sets catches both a stray place and one that is left out.
  EXPECT_EQ(DrawnPlaces(10, {20, 50, 100}), (Places{{0, 1}, {2, 3, 4}, {5, 6, 7, 8, 9}}));
  // An empty band still holds one place, which the first slot has taken then.
  EXPECT_EQ(DrawnPlaces(3, {0, 0}), (Places{{0}, {}}));
  // A slot that found nobody leaves its band to the next.
  EXPECT_EQ(DrawnPlaces(4, {0, 0, 100}), (Places{{0}, {1, 2, 3}, {}}));
  EXPECT_EQ(DrawnPlaces(1, {20, 50, 100}), (Places{{0}, {}, {}}));
}

/// The arena's windows, with the local back end. The season began today, a Monday, and lasts a week.
class ArenaMenuTest : public AppTest {
 protected:
  void OpenArena() {
    BootToMenu();
    EnterArena();
  }
  // Kept apart from OpenArena so that a test can act between the boot and the visit, or come back
  // to the tab after a restart.
  void EnterArena() {
    Play("open-features \n skip-tutorials");
    // The 3 is the index of the arena's tab. Tests that must arrive from a neighbouring tab go to
    // 0 and tap Duels instead.
    PopupUtility::GoTo(GotoType::Event, 3).Forget();
    Play("wait-for ScreenEvent \n wait 3");
  }
  /// Only testers may set their own record and report what was not fought.
  void BecomeTester() {
    TakeRole(*playtest, dataFolder, BackendRole::Tester);
    GameSetup::Instance()->cheatObject->SetActive(false);
  }
  static ArenaModeController& Arena() { return *Root().ArenaMode; }
  // Looks at this one moment and does not wait, so a check for absence belongs after a Play that
  // has let the screen settle.
  static bool Shows(const std::string& name) { return !Showing::Find(name).empty(); }
};

TEST_F(ArenaMenuTest, TheTabShowsTheSeasonAndRestsWithIt) {
  OpenArena();
  Play("expect RankTitle common/rank_silver \n expect Rank/Score 1000 \n expect SeasonTime 06d \n expect Play x1");
  EXPECT_TRUE(Shows("RefreshTime"));

  // 590 and 15 seconds come to 605, just over ten minutes, and the countdown must then stand at
  // nine minutes and some seconds.
  Play("skip-time 590 \n wait 15 \n expect RefreshTime 09m");

  // To half a minute before the fights end on Sunday. The tab changes by itself.
  Play("restart 559155 \n wait-for MainMenu \n wait-gone TapToPlay");
  EnterArena();
  // Fights stop at 23:30 on Sunday, and from then on the time shown runs to midnight. Right after
  // the change 29 minutes and some seconds are left, which the skip of 1740 seconds below nearly
  // uses up.
  Play("expect Play \n wait-for Resting 60 \n wait 2 \n expect SeasonTime 29m");
  EXPECT_FALSE(Shows("Play") || Shows("RefreshTime"));

  // At midnight the next season begins.
  Play(
      "skip-time 1740 \n wait-for PopupConfirmYesNo 90 \n wait 1 \n tap Yes \n wait 4 \n expect Play x1 \n expect "
      "SeasonTime common/end_in 13d");
}

TEST_F(ArenaMenuTest, AClosedArenaRefusesItsTab) {
  BootToMenu([] { Global<LocalRemoteConfigClient>().served["arena_config"] = R"({"enable": false})"; });
  Play("open-features \n skip-tutorials");
  // Starting on another tab gives the refused tap something to fall back to: WeeklyEvents must
  // still be there afterwards.
  PopupUtility::GoTo(GotoType::Event, 0).Forget();
  Play(
      "wait-for ScreenEvent \n wait 2 \n tap Duels \n wait 0.3 \n expect Toasts common/server_is_maintaince \n expect "
      "WeeklyEvents");
  EXPECT_FALSE(Shows("Leaderboard"));
}

TEST_F(ArenaMenuTest, OfflineTheOpenTabStaysAsItIsAndAClosedOneStaysClosed) {
  OpenArena();
  Play("offline on \n wait 615 \n expect RankTitle common/rank_silver \n expect RefreshTime 09m");
  // As at the end of a fight.
  Play("back \n wait-gone ScreenEvent");
  // Loads the event screen directly with the same tab index that EnterArena gives to GoTo. With no
  // line the arena can't open, so the first tab has to appear in its place.
  ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenEvent", {3}).Forget();
  Play("wait-for ScreenEvent \n expect Toasts common/connect_internet \n expect WeeklyEvents");
}

TEST_F(ArenaMenuTest, WithoutABoardTheTabGivesWayToTheOneBefore) {
  BootToMenu();
  Play("open-features \n skip-tutorials");
  PopupUtility::GoTo(GotoType::Event, 0).Forget();
  Play("wait-for ScreenEvent \n wait 2");
  const auto table = ConfigUtils::GetDatabase<ArenaPvPConfig>();
  // The table is the one the running game uses. Without tiers of bots there is nothing to fill a
  // board with, and the controller fails to initialize.
  table->botRankTiers.clear();
  table->Init();
  AllowError("Error fetching data from server");
  ExpectError("Failed to initialize Arena Mode Controller.");
  Play("tap Duels \n wait 3 \n expect WeeklyEvents \n tap Mine \n wait 1 \n expect GoldMine");
}

TEST_F(ArenaMenuTest, AnArenaThatDoesNotAnswerSaysSoAndItsTabGivesWay) {
  BootToMenu();
  Play("open-features \n skip-tutorials \n wait 2");
  // The profile is loaded while the line is still good, so that the failure below comes from the
  // arena's own requests.
  ASSERT_TRUE(Await(Root().Users->CheckAndInitUserModels()));
  PopupUtility::GoTo(GotoType::Event, 0).Forget();
  Play("wait-for ScreenEvent \n wait 2 \n line lost \n allow-error Failed \n allow-error \"timed out\"");
  Play(
      "tap Duels \n wait-for toast_message 60 \n expect Toasts common/something_went_wrong \n wait 1 \n expect "
      "WeeklyEvents");
}

TEST_F(ArenaMenuTest, WhoeverGaveUpWaitingForAFightCanStartItAtOnceAndPaysOneTicket) {
  OpenArena();
  // The first request goes out on a dead line. Six seconds are enough for the loading screen to
  // offer its Close button.
  Play("tap Play \n wait-for PopupChallenge \n line lost \n tap PopupChallenge/Challenge \n wait 6");
  Play("tap ScreenMiniLoading/Close \n line good \n wait 1 \n tap PopupChallenge/Challenge");
  Play("wait-for ScreenArenaBattle 5 \n wait-gone ScreenLoading \n wait 60");
  // The 5 is the ticket's id, not an amount. The minute of waiting above gives the abandoned
  // request time to turn up, and still one ticket of five is gone.
  EXPECT_EQ(Held(ItemType::Ticket, 5), 4);
}

TEST_F(ArenaMenuTest, AnArenaThatDoesNotAnswerForAWhileKeepsItsCountdown) {
  OpenArena();
  Play("allow-error \"fetching data\" \n allow-error \"request data\"");
  Play("line lost \n wait 700 \n line good \n wait 100 \n expect RefreshTime m");
}

TEST_F(ArenaMenuTest, OnlyAKnownOpponentCanBeChallenged) {
  OpenArena();
  LeaderboardData board = Arena().LeaderboardCache->Convert();
  // Emptying the stored power makes sure that the popup shows a freshly computed one, which the
  // check of Own below compares with GetProfilePower.
  Root().Users->UserModels->Power = {};  // from before the player has grown
  Play(
      "tap Play \n wait-for PopupChallenge \n expect Own Wanderer \n expect Tickets x5 \n expect EloWin 30 \n expect "
      "EloDefeat -6");
  playtest->Expect("Own", std::to_string(Root().GetProfilePower().Health));
  EXPECT_EQ(Showing::Find("Challenge").size(), 4);
  Play("back \n wait-gone PopupChallenge");

  // The board keeps its rows but loses the profiles behind them, so the cards have opponents about
  // whom nothing is known. Clicking their buttons must neither close the popup nor cost a ticket.
  board.UserModelsCache.clear();
  OpenPopup("PopupChallenge", {board});
  for (const auto& card : Scenes::FindComponents<UIArenaChallengeItem>()) {
    if (card->DataIndex() >= 0) card->GetTransform().FindDescendant("Challenge")->GetComponent<Button>()->Click();
  }
  Play("wait 3 \n expect PopupChallenge");
  EXPECT_EQ(Held(ItemType::Ticket, 5), 5);
}

TEST_F(ArenaMenuTest, ALockedHeroIsShownButCannotFight) {
  OpenArena();
  const int hero = Player().HeroRoammingData->HeroSelected;
  Play("tap Heroes/UIHeroCard#2 \n wait 1 \n tap Play \n wait 0.3 \n expect Toasts event_game/unlock_hero_to_play");
  // The tap on the card changes what is displayed, while the hero in the save stays the one from
  // before.
  EXPECT_EQ(Player().HeroRoammingData->HeroSelected, hero);
  EXPECT_FALSE(Shows("PopupChallenge"));
}

TEST_F(ArenaMenuTest, AFightGoesOnRecordWithItsSideAndSign) {
  OpenArena();
  Play("tap Record \n wait-for PopupArenaRecords \n wait 1 \n expect Empty \n back \n wait-gone PopupArenaRecords");
  ArenaUserServerData& record = *Arena().UserServerData();
  const int bot = Arena().CreateBotList(RankTier::Silver).front().BotId;
  // EloChange is stored without a sign, and BattleResult is told from the side of the record's
  // owner. A lost defence of 8 is therefore shown as -8 and the won attack of 12 as +12.
  record.AddMatch(
      {.Attacker = bot, .Defender = record.UID, .BattleResult = false, .EloChange = 8, .AttackerBot = true});
  record.AddMatch({.Attacker = record.UID, .Defender = bot, .BattleResult = true, .EloChange = 12, .DefenseBot = true});
  Play(R"(tap Record
          wait-for PopupArenaRecords
          wait 1
          expect UIArenaRecordItem#1 arena_windows/defended
          expect UIArenaRecordItem#1 -8
          expect UIArenaRecordItem#2 arena_windows/attacked
          expect UIArenaRecordItem#2 +12
          tap UIArenaRecordItem/Information
          wait-for PopupLeaderboardCharacterInfo)");
  EXPECT_FALSE(Shows("Records/Empty"));
}

TEST_F(ArenaMenuTest, TheRewardsFollowTheChosenTierAndMarkThePlayersPlace) {
  OpenArena();
  Play("tap RankReward \n wait-for PopupArenaRankingReward \n wait 1 \n expect UIArenaRewardItem 1");
  Play("expect UIArenaRewardItem#2 2-3 \n expect UIArenaRewardItem#5 31+ \n expect UIArenaRewardItem#4/PlayerBg");
  // The player is in Silver, so the mark survives the change to the season's rewards but has to
  // vanish with the Diamond tier.
  Play("tap Season \n wait 0.5 \n expect PlayerBg \n tap Diamond \n wait 0.5");
  EXPECT_FALSE(Shows("PlayerBg"));
}

TEST_F(ArenaMenuTest, AnOfferSellsOutAtItsLimit) {
  BootToMenu();
  BecomeTester();
  EnterArena();
  Arena().UserServerData()->ExchangeShop.ExchangeShopCurrency = 1000;
  // The record is sent to the back end and also copied into the local save, because the shop's
  // purse is read from there by Held.
  Root().Users->UpdateArenaUserData(false).Forget();
  Root().Users->UpdateArenaUserDataLocal(*Arena().UserServerData());
  Play("wait 1 \n tap Shop \n wait-for PopupArenaShop \n wait 2");

  const auto& offers = Arena().ArenaConfig->exchangeShopItems;
  // A limit of exactly two lets the loop see both cases: a purchase that leaves one, and the one
  // that leaves none.
  const auto offer = std::ranges::find(offers, 2, &ArenaExchangeShopItem::buyLimit);
  // Rows on screen count from 1 and follow the table's order, so the offer at index 0 is row #1.
  const std::string row = fmt::format("UIArenaExchangeItem#{}", offer - offers.begin() + 1);
  for (const int left : {1, 0}) {
    Play("tap " + row + "/Buy \n wait-for PopupConfirmYesNo \n tap Yes \n wait-for PopupRewardItem \n wait 2 \n back");
    Play(fmt::format("wait-gone PopupRewardItem \n expect {} \"{}\"", row,
                     LocalizeUtils::GetLocalize("common/item_remaining", {left})));
  }
  EXPECT_EQ(Held(ItemType::ExchangeShop), 1000 - 2 * offer->coinCost);
  Play(fmt::format("expect PopupArenaShop/Laurels {}", 1000 - 2 * offer->coinCost));
  Play("expect " + row + "/Claimed \n tap " + row + "/Buy \n wait 1");
  EXPECT_FALSE(Shows("PopupConfirmYesNo"));
}

TEST_F(ArenaMenuTest, TheServersViewReportsAVictoryThatWasNeverFought) {
  BootToMenu();
  BecomeTester();
  EnterArena();
  OpenPopup("ArenaLeaderboard");
  Play("tap ArenaLeaderboard/Refresh \n wait 2");
  Play("expect ArenaLeaderboard/Own 1000");
  const int rival = Arena().LeaderboardCache->Leaderboard->Members.front().ScoreModel.UID;
  Play(fmt::format("tap Defender \n type {} \n tap AttackEndBattle \n wait 3", rival));
  Play("expect ArenaLeaderboard/Own 1010");
}

TEST_F(ArenaMenuTest, EveryTierThatCanBeReachedHasATitle) {
  OpenArena();
  std::vector<std::string> titles;
  for (const RankTier tier : EnumValues<RankTier>()) titles.push_back(UIMenuArena::GetRankTitle(tier));
  EXPECT_EQ(titles.back(), "...");  // Nobody gets there.
  EXPECT_EQ(titles.front(), LocalizeUtils::GetLocalize("common/rank_silver"));
  // A set drops duplicates, so equal sizes mean that no two tiers share a title.
  EXPECT_EQ(std::set(titles.begin(), titles.end()).size(), titles.size());
}

}  // namespace
